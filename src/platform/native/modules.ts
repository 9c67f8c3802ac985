import { NativeModules as installedModules, Platform } from 'react-native';
import { type SimulatedNativeLayer, startSimulation } from '../../../sim/phone';
import { createSimulatedPhone } from '../../../sim/phone/simulatedPhone';
import type { Phone } from '../PhoneApi';
import type { InstalledAppsModule } from './InstalledAppsModule';
import { registerListeners } from './moduleEvents';
import type { NativeModules } from './NativeModules';
import { network } from './network';
import type { SystemServices } from './SystemServices';
import { systemPermissions } from './systemPermissions';
import { getSystemPhone } from './systemPhone';
import { textToSpeech } from './textToSpeech';

/** A browser is no phone: there the simulated one says what it is. */
const phoneInfo: Phone = Platform.OS === 'web' ? createSimulatedPhone() : getSystemPhone();

export function getPhoneInfo(): Phone {
  return phoneInfo;
}

let simulation: SimulatedNativeLayer | undefined;

function getSimulation(): SimulatedNativeLayer {
  simulation ??= startSimulation(phoneInfo.os);
  return simulation;
}

/** The maker's native modules where they are installed, else the simulated ones. */
export const nativeModules: NativeModules = {
  RNIotAppManager: getModule('RNIotAppManager'),
  RNIotDevicesManager: getModule('RNIotDevicesManager'),
  RNIotMqttManager: getModule('RNIotMqttManager'),
  RNIotHealthConnect: getModule('RNIotHealthConnect'),
  DataStoreModule: getModule('DataStoreModule'),
  Router: getModule('Router'),
  GoogleSignIn: getModule('GoogleSignIn'),
};

/** Where no phone project has linked it, apps have no names. */
const installedAppsModule: InstalledAppsModule | undefined = installedModules.InstalledApps;

/** The sign-in of a phone without the native button, which gives the token for the cloud. */
export function simulateAppleSignIn(): Promise<string> {
  return getSimulation().modules.AppleAccount.signIn();
}

export const systemServices: SystemServices =
  Platform.OS === 'web'
    ? getSimulation().system
    : {
        ...systemPermissions,
        ...network,
        textToSpeech,
        installedApps: async () => (await installedAppsModule?.installedApps()) ?? [],
        onSimulatedQrCode: () => ({ remove: () => undefined }),
      };

function getModule<Name extends keyof NativeModules>(name: Name): NativeModules[Name] {
  const installedModule = installedModules[name];
  if (installedModule && Platform.OS === 'ios') registerListeners(name, installedModule);
  return installedModule ?? getSimulation().modules[name];
}
