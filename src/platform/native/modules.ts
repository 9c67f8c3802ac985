import { NativeModules as installedModules, Platform } from 'react-native';
import { simulateModules } from '../../../sim/phone';
import { createSimulatedPhone } from '../../../sim/phone/simulatedPhone';
import type { Phone } from '../phone';
import type { NativeModules } from './NativeModules';
import { describeSystemPhone } from './systemPhone';

/** A browser is no phone: there the simulated one says what it is. */
const description: Phone = Platform.OS === 'web' ? createSimulatedPhone() : describeSystemPhone();

export function phoneDescription(): Phone {
  return description;
}

let simulated: NativeModules | undefined;

/** The maker's native modules where they are installed, else the simulated ones. */
export const nativeModules: NativeModules = {
  RNIotAppManager: moduleNamed('RNIotAppManager'),
  RNIotDevicesManager: moduleNamed('RNIotDevicesManager'),
  RNIotMqttManager: moduleNamed('RNIotMqttManager'),
  RNIotHealthConnect: moduleNamed('RNIotHealthConnect'),
  DataStoreModule: moduleNamed('DataStoreModule'),
  Router: moduleNamed('Router'),
};

function moduleNamed<Name extends keyof NativeModules>(name: Name): NativeModules[Name] {
  const installed = installedModules[name];
  if (installed) return installed;
  simulated ??= simulateModules(description.kind);
  return simulated[name];
}
