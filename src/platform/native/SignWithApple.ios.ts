/*
 * Exports the native button only if the installed build has its view; otherwise callers get
 * undefined.
 */
import { UIManager } from 'react-native';
import NativeButton from './SignWithAppleNativeComponent';

const isInstalled = UIManager.hasViewManagerConfig('SignWithApple');

export const SignWithApple = isInstalled ? NativeButton : undefined;
