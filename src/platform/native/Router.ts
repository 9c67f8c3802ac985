import { nativeModules } from './modules';

/** Pages of the system; `launchHome` sends the app to the background. */
export const Router = nativeModules.Router;
