import type { ComponentType } from 'react';
import type { SignWithAppleProps } from './SignWithAppleNativeComponent';

/** Undefined except on iOS, because only iPhones have this button. */
export const SignWithApple: ComponentType<SignWithAppleProps> | undefined = undefined;
