import { NativeModules as installedModules, Platform } from 'react-native';
import { type SimulatedLayer, simulateLayer } from '../../../sim/phone';
import { createSimulatedPhone } from '../../../sim/phone/simulatedPhone';
import type { Phone } from '../PhoneApi';
import type { InstalledAppsModule } from './InstalledAppsModule';
import { announceListeners } from './moduleEvents';
import type { NativeModules } from './NativeModules';
import { network } from './network';
import type { SystemServices } from './SystemServices';
import { systemPermissions } from './systemPermissions';
import { describeSystemPhone } from './systemPhone';
import { textToSpeech } from './textToSpeech';

/** A browser is no phone: there the simulated one says what it is. */
const description: Phone = Platform.OS === 'web' ? createSimulatedPhone() : describeSystemPhone();

export function phoneDescription(): Phone {
  return description;
}

let simulatedLayer: SimulatedLayer | undefined;

function simulated(): SimulatedLayer {
  simulatedLayer ??= simulateLayer(description.kind);
  return simulatedLayer;
}

/** The maker's native modules where they are installed, else the simulated ones. */
export const nativeModules: NativeModules = {
  RNIotAppManager: moduleNamed('RNIotAppManager'),
  RNIotDevicesManager: moduleNamed('RNIotDevicesManager'),
  RNIotMqttManager: moduleNamed('RNIotMqttManager'),
  RNIotHealthConnect: moduleNamed('RNIotHealthConnect'),
  DataStoreModule: moduleNamed('DataStoreModule'),
  Router: moduleNamed('Router'),
  GoogleSignIn: moduleNamed('GoogleSignIn'),
};

/** Where no phone project has linked it, apps have no names. */
const appNames: InstalledAppsModule | undefined = installedModules.InstalledApps;

/** The sign-in of a phone without the native button, which gives the token for the cloud. */
export function simulateAppleSignIn(): Promise<string> {
  return simulated().modules.AppleAccount.signIn();
}

export const systemServices: SystemServices =
  Platform.OS === 'web'
    ? simulated().system
    : {
        ...systemPermissions,
        ...network,
        textToSpeech,
        installedApps: async () => (await appNames?.installedApps()) ?? [],
        onSimulatedQrCode: () => ({ remove: () => undefined }),
      };

function moduleNamed<Name extends keyof NativeModules>(name: Name): NativeModules[Name] {
  const installed = installedModules[name];
  if (installed && Platform.OS === 'ios') announceListeners(name, installed);
  return installed ?? simulated().modules[name];
}
