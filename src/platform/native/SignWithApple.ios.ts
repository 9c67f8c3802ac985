import { UIManager } from 'react-native';
import { checkSimulationIsAllowed } from './modules';
import NativeButton from './SignWithAppleNativeComponent';

const isInstalled = UIManager.hasViewManagerConfig('SignWithApple');
if (!isInstalled) checkSimulationIsAllowed('SignWithApple');

/** Undefined if the button isn't installed. The sign-in is simulated then. */
export const SignWithApple = isInstalled ? NativeButton : undefined;
