import type { ComponentType } from 'react';
import type { SignWithAppleProps } from './SignWithAppleNativeComponent';

/** Only iPhones have this button. */
export const SignWithApple: ComponentType<SignWithAppleProps> | undefined = undefined;
