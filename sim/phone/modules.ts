import type { NativeModules } from '../../src/platform/native/NativeModules';
import type { RNIotAppManager } from '../../src/platform/native/RNIotAppManager';
import type { RNIotDevicesManager } from '../../src/platform/native/RNIotDevicesManager';
import { appLogFolder } from './logFolders';
import { answering } from './operations/answering';
import { phoneAuthorisations, phoneCiphers, phoneFiles } from './operations/phoneFiles';
import { phoneIdentity, phoneListeners, phonePermissions } from './operations/phoneIdentity';
import { phoneWorkouts } from './operations/phoneWorkouts';
import { healthConnect, pushManager, router, statisticsStore } from './operations/platformModules';
import { type AppleAccount, appleAccount, googleSignIn } from './operations/signIn';
import { sparePhoneOperations, spareWatchOperations } from './operations/spareOperations';
import { watchConnection } from './operations/watchConnection';
import { watchData } from './operations/watchData';
import { watchFaces } from './operations/watchFaces';
import { watchFiles } from './operations/watchFiles';
import { watchLists } from './operations/watchLists';
import { watchNotifications } from './operations/watchNotifications';
import { watchSettings } from './operations/watchSettings';
import { watchWorkouts } from './operations/watchWorkouts';
import type { Services } from './services';

function appManager(services: Services): RNIotAppManager {
  const { simulation } = services;
  return {
    ...phoneIdentity(services),
    ...phonePermissions(services),
    ...phoneListeners(services),
    ...phoneWorkouts(services),
    ...phoneFiles(services),
    ...phoneCiphers(),
    ...phoneAuthorisations(services),
    ...sparePhoneOperations(services),
    reactLog: (tag, message) => services.log.add(tag, message),
    getLogFolder: async () => appLogFolder(simulation.kind, simulation.around.files),
  };
}

function devicesManager(services: Services): RNIotDevicesManager {
  return {
    ...watchConnection(services),
    ...watchData(services),
    ...watchSettings(services),
    ...watchNotifications(services),
    ...watchFaces(services),
    ...watchFiles(services),
    ...watchLists(services),
    ...watchWorkouts(services),
    ...spareWatchOperations(services),
  };
}

export interface SimulatedModules extends NativeModules {
  /** What the maker has as a button. */
  AppleAccount: AppleAccount;
}

/** Everything that the app asks of its native layer, by the names of the maker's own modules. */
export function createModules(services: Services): SimulatedModules {
  const { simulation } = services;
  return {
    RNIotAppManager: answering(simulation, appManager(services)),
    RNIotDevicesManager: answering(simulation, devicesManager(services)),
    RNIotMqttManager: answering(simulation, pushManager(services)),
    RNIotHealthConnect: answering(simulation, healthConnect(services)),
    DataStoreModule: answering(simulation, statisticsStore()),
    Router: answering(simulation, router(services)),
    GoogleSignIn: answering(simulation, googleSignIn(services)),
    AppleAccount: answering(simulation, appleAccount(services)),
  };
}
