import type { BackgroundTimerModule } from './BackgroundTimerModule';
import type { DataStoreModule } from './DataStoreModule';
import type { RNIotAppManager } from './RNIotAppManager';
import type { RNIotDevicesManager } from './RNIotDevicesManager';
import type { RNIotHealthConnect } from './RNIotHealthConnect';
import type { RNIotMqttManager } from './RNIotMqttManager';
import type { RouterModule } from './RouterModule';
import type { GoogleSignInModule } from './signInModules';

/** The app's native modules, by the names under which they are installed. */
export interface NativeModules {
  RNIotAppManager: RNIotAppManager;
  RNIotDevicesManager: RNIotDevicesManager;
  RNIotMqttManager: RNIotMqttManager;
  RNIotHealthConnect: RNIotHealthConnect;
  DataStoreModule: DataStoreModule;
  Router: RouterModule;
  GoogleSignIn: GoogleSignInModule;
  /** React Native's timers are used if it isn't installed. */
  BackgroundTimer?: BackgroundTimerModule;
}
