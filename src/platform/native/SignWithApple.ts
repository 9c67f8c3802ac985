import type { ComponentType } from 'react';
import type { SignWithAppleProps } from './SignWithAppleNativeComponent';

/** Only iPhones can have it. */
export const SignWithApple: ComponentType<SignWithAppleProps> | undefined = undefined;
