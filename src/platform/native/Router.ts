import { nativeModules } from './modules';

/** Opens system settings. `launchHome` sends the app to the background. */
export const Router = nativeModules.Router;
