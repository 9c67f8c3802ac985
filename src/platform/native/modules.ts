import { NativeModules as installedModules, Platform, UIManager } from 'react-native';
import { type SimulatedNativeLayer, startSimulation } from '../../../sim/phone';
import { createSimulatedPhone } from '../../../sim/phone/simulatedPhone';
import { buildSettings } from '../buildSettings';
import type { Phone } from '../PhoneApi';
import type { InstalledAppsModule } from './InstalledAppsModule';
import { enableModuleEvents } from './moduleEvents';
import type { NativeModules } from './NativeModules';
import { network } from './network';
import type { SystemServices } from './SystemServices';
import { systemPermissions } from './systemPermissions';
import { getSystemPhone } from './systemPhone';
import { textToSpeech } from './textToSpeech';

/** In a browser, the simulated phone provides this information. */
const phoneInfo: Phone = Platform.OS === 'web' ? createSimulatedPhone() : getSystemPhone();

export function getPhoneInfo(): Phone {
  return phoneInfo;
}

let simulation: SimulatedNativeLayer | undefined;

function getSimulation(): SimulatedNativeLayer {
  simulation ??= startSimulation(phoneInfo.os);
  return simulation;
}

/**
 * Call this before a missing native module is simulated. On a phone, throws an error unless the build uses the local
 * cloud. Otherwise, the user would see invented health records.
 */
function checkSimulationIsAllowed(missingModule: string): void {
  if (Platform.OS !== 'web' && buildSettings.cloudScheme !== 'http')
    throw new Error(`This build doesn't contain the native module ${missingModule}.`);
}

/** Modules that iPhones don't have. The app doesn't use them there. */
const androidModules: readonly (keyof NativeModules)[] = ['RNIotHealthConnect', 'Router'];

/** The manufacturer's native modules, or the simulated ones if they aren't installed. */
export const nativeModules: NativeModules = {
  RNIotAppManager: getModule('RNIotAppManager'),
  RNIotDevicesManager: getModule('RNIotDevicesManager'),
  RNIotMqttManager: getModule('RNIotMqttManager'),
  RNIotHealthConnect: getModule('RNIotHealthConnect'),
  DataStoreModule: getModule('DataStoreModule'),
  Router: getModule('Router'),
  GoogleSignIn: getModule('GoogleSignIn'),
};

// The Apple sign-in is a native view instead of a module. It's simulated, too, if it isn't installed.
if (Platform.OS === 'ios' && !UIManager.hasViewManagerConfig('SignWithApple'))
  checkSimulationIsAllowed('SignWithApple');

/** Undefined if the phone project doesn't contain this module. The list of apps is empty then. */
const installedAppsModule: InstalledAppsModule | undefined = installedModules.InstalledApps;

/** Simulates the sign-in with an Apple account. Returns the token for the cloud. */
export function simulateAppleSignIn(): Promise<string> {
  return getSimulation().modules.AppleAccount.signIn();
}

export const systemServices: SystemServices =
  Platform.OS === 'web'
    ? getSimulation().systemServices
    : {
        ...systemPermissions,
        ...network,
        textToSpeech,
        getInstalledApps: async () => (await installedAppsModule?.installedApps()) ?? [],
        onSimulatedQrCode: () => ({ remove: () => undefined }),
      };

function getModule<Name extends keyof NativeModules>(name: Name): NativeModules[Name] {
  const installedModule = installedModules[name];
  if (installedModule && Platform.OS === 'ios') enableModuleEvents(name, installedModule);
  if (installedModule || (Platform.OS === 'ios' && androidModules.includes(name))) return installedModule;
  checkSimulationIsAllowed(name);
  return getSimulation().modules[name];
}
