import { type CodegenTypes, codegenNativeComponent, type ViewProps } from 'react-native';

/** The maker's button for iPhones, which runs the sign-in with an Apple account by itself. */
export interface SignWithAppleProps extends ViewProps {
  /** Bubbles, as this event does on all views: a debug build refuses any other kind. */
  onClick: CodegenTypes.BubblingEventHandler<AppleSignInResult>;
}

export type AppleSignInResult = Readonly<{
  /** The text that the cloud takes as the sign-in token. */
  success?: string;
  error?: string;
}>;

export default codegenNativeComponent<SignWithAppleProps>('SignWithApple');
