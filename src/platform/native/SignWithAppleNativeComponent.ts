import { type CodegenTypes, codegenNativeComponent, type ViewProps } from 'react-native';

/** The manufacturer's button for iPhones. It performs the sign-in with an Apple account itself. */
export interface SignWithAppleProps extends ViewProps {
  /**
   * This has to be a bubbling event, because `onClick` is one on all other views. Debug builds reject anything else.
   */
  onClick: CodegenTypes.BubblingEventHandler<AppleSignInResult>;
}

export type AppleSignInResult = Readonly<{
  /** The token that the cloud accepts for the login. */
  success?: string;
  error?: string;
}>;

export default codegenNativeComponent<SignWithAppleProps>('SignWithApple');
