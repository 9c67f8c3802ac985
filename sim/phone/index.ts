/*
 * Assembles the simulated phone in one go: time travel, the simulation, its services, the native
 * modules, the panels and the system services. Modules and system services are built on the same
 * services, so a change made through one is visible to the other.
 */
import { AppState } from 'react-native';
import type { SystemServices } from '../../src/platform/native/SystemServices';
import type { Phone } from '../../src/platform/PhoneApi';
import { addCloudPanel } from '../panel/cloudPanel';
import { areAlternativeFormatsRequested } from './alternativeFormats';
import { createSystemServices } from './createSystemServices';
import { realEnvironment } from './environment';
import { createModules, type SimulatedModules } from './modules';
import { addPhonePanels } from './panel/addPhonePanels';
import { Simulation } from './Simulation';
import { createServices } from './services';
import { TimeTravel } from './timeTravel';

export interface SimulatedNativeLayer {
  modules: SimulatedModules;
  systemServices: SystemServices;
}

/** Starts the simulation. It replaces the manufacturer's native modules, and in a browser also the phone's system. */
export function startSimulation(os: Phone['os']): SimulatedNativeLayer {
  const { storage, cloud } = realEnvironment;
  // Runs with the new time: the app is told of a change of the clock, and the cloud is sent the
  // same moment.
  const timeTravel = new TimeTravel(storage, (now) => {
    realEnvironment.emit('TimeChangeEvent', { value: 'isChange' });
    return cloud.sendTime(now);
  });
  // Not awaited, so the start stays synchronous and goes on while the promise is pending.
  void timeTravel.restore();
  const simulation = new Simulation(os, realEnvironment);
  simulation.usesAlternativeFormats = areAlternativeFormatsRequested();
  const services = createServices(simulation);
  const modules = createModules(services);
  const operationNames = Object.values(modules).flatMap((module) => Object.keys(module));
  // A name that several modules share is listed once, and sorting makes the list independent of
  // the order of the modules.
  addPhonePanels(services, [...new Set(operationNames)].sort(), timeTravel);
  addCloudPanel();
  AppState.addEventListener('change', (state) => {
    if (state === 'active') realEnvironment.emit('didBecomeActive', undefined);
  });
  return { modules, systemServices: createSystemServices(services) };
}
