import AsyncStorage from '@react-native-async-storage/async-storage';
import { randomUUID } from 'expo-crypto';
import { systemClock } from '../../src/platform/clock';
import { appEvents } from '../../src/platform/events';
import { FileStore } from '../../src/platform/FileStore';
import type { NativeModules } from '../../src/platform/native/NativeModules';
import type { Phone } from '../../src/platform/phone';
import { createCloudLink } from './cloudLink';
import { createModules } from './modules';
import { addPanels } from './panel';
import { Simulation } from './Simulation';
import { createServices } from './services';
import { letTimePass, resumeTime } from './timeTravel';

/** Native modules for a phone on which the maker's own are not installed. */
export function simulateModules(kind: Phone['kind']): NativeModules {
  resumeTime(AsyncStorage);
  const simulation = new Simulation(kind, {
    storage: AsyncStorage,
    clock: systemClock,
    files: FileStore,
    cloud: createCloudLink(randomUUID),
    emit: appEvents.emit,
  });
  const services = createServices(simulation);
  addPanels(services, (ms) => letTimePass(AsyncStorage, ms));
  return createModules(services);
}
