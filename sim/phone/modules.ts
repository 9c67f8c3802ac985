/*
 * Builds the objects that the app calls as its native modules. Groups of operations, each made
 * from the shared services, are merged into two large managers, while the smaller modules come
 * from one factory each. Every module then passes through `withSimulatedFaults` with the same
 * simulation, so delays and failures set there concern them all. Since the groups hold no copies
 * of the services, an operation in one group sees what another has changed in them.
 */
import type { NativeModules } from '../../src/platform/native/NativeModules';
import type { RNIotAppManager } from '../../src/platform/native/RNIotAppManager';
import type { RNIotDevicesManager } from '../../src/platform/native/RNIotDevicesManager';
import { getAppLogFolder } from './logFolders';
import {
  createAuthorizationOperations,
  createCipherOperations,
  createFileOperations,
} from './operations/phoneFiles';
import {
  createIdentityOperations,
  createListenerOperations,
  createPermissionOperations,
} from './operations/phoneIdentity';
import { createPhoneWorkoutOperations } from './operations/phoneWorkouts';
import {
  createHealthConnect,
  createPushManager,
  createRouter,
  createStatisticsStore,
} from './operations/platformModules';
import { type AppleAccount, createAppleAccount, createGoogleSignIn } from './operations/signIn';
import { createUnusedPhoneOperations, createUnusedWatchOperations } from './operations/unusedOperations';
import { createConnectionOperations } from './operations/watchConnection';
import { createWatchDataOperations } from './operations/watchData';
import { createWatchFaceOperations } from './operations/watchFaces';
import { createWatchFileOperations } from './operations/watchFiles';
import { createWatchListOperations } from './operations/watchLists';
import { createNotificationOperations } from './operations/watchNotifications';
import { createWatchSettingOperations } from './operations/watchSettings';
import { createWatchWorkoutOperations } from './operations/watchWorkouts';
import { withSimulatedFaults } from './operations/withSimulatedFaults';
import type { Services } from './services';

/**
 * In a merge by spreading, a later group replaces an operation of the same name from an earlier
 * one, so the order counts if names ever overlap. The two operations written out at the end take
 * precedence over all groups.
 */
function createAppManager(services: Services): RNIotAppManager {
  const { simulation } = services;
  return {
    ...createIdentityOperations(services),
    ...createPermissionOperations(services),
    ...createListenerOperations(services),
    ...createPhoneWorkoutOperations(services),
    ...createFileOperations(services),
    ...createCipherOperations(),
    ...createAuthorizationOperations(services),
    ...createUnusedPhoneOperations(services),
    reactLog: (tag, message) => services.appLog.addLine(tag, message),
    // Works out the folder at each call: `watchband` in the shared folder on Android, `logg` in
    // the documents folder on iOS.
    getLogFolder: async () => getAppLogFolder(simulation.os, simulation.environment.files),
  };
}

/**
 * Covers everything that is addressed to a watch, from connecting to workouts. The declared return
 * type makes the compiler report an operation that no group provides.
 */
function createDevicesManager(services: Services): RNIotDevicesManager {
  return {
    ...createConnectionOperations(services),
    ...createWatchDataOperations(services),
    ...createWatchSettingOperations(services),
    ...createNotificationOperations(services),
    ...createWatchFaceOperations(services),
    ...createWatchFileOperations(services),
    ...createWatchListOperations(services),
    ...createWatchWorkoutOperations(services),
    ...createUnusedWatchOperations(services),
  };
}

/**
 * Adds to the app's own module list, so the result can be used wherever `NativeModules` is
 * expected.
 */
export interface SimulatedModules extends NativeModules {
  /** Signs in with Apple. The manufacturer's native layer provides a button instead. */
  AppleAccount: AppleAccount;
}

/** Creates the native modules that the app uses. They have the same names as the manufacturer's. */
export function createModules(services: Services): SimulatedModules {
  // Taken from the services rather than passed separately, so that faults and operations can't
  // refer to different simulations.
  const { simulation } = services;
  return {
    RNIotAppManager: withSimulatedFaults(simulation, createAppManager(services)),
    RNIotDevicesManager: withSimulatedFaults(simulation, createDevicesManager(services)),
    RNIotMqttManager: withSimulatedFaults(simulation, createPushManager(services)),
    RNIotHealthConnect: withSimulatedFaults(simulation, createHealthConnect(services)),
    DataStoreModule: withSimulatedFaults(simulation, createStatisticsStore()),
    Router: withSimulatedFaults(simulation, createRouter(services)),
    GoogleSignIn: withSimulatedFaults(simulation, createGoogleSignIn(services)),
    AppleAccount: withSimulatedFaults(simulation, createAppleAccount(services)),
  };
}
