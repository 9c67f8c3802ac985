import { AppState } from 'react-native';
import type { SystemServices } from '../../src/platform/native/SystemServices';
import type { Phone } from '../../src/platform/PhoneApi';
import { addCloudPanel } from '../panel/cloudPanel';
import { createModules, type SimulatedModules } from './modules';
import { asksForOtherForms } from './otherForms';
import { addPanels } from './panel/panels';
import { Simulation } from './Simulation';
import { createServices } from './services';
import { realSurroundings } from './surroundings';
import { simulatedSystem } from './system';
import { TimeTravel } from './timeTravel';

export interface SimulatedLayer {
  modules: SimulatedModules;
  system: SystemServices;
}

/** Stands in for the maker's native modules, and in a browser for the phone's system, too. */
export function simulateLayer(kind: Phone['kind']): SimulatedLayer {
  const { storage, cloud } = realSurroundings;
  const time = new TimeTravel(storage, (now) => {
    realSurroundings.emit('TimeChangeEvent', { value: 'isChange' });
    return cloud.tellTime(now);
  });
  void time.resume();
  const simulation = new Simulation(kind, realSurroundings);
  simulation.usesOtherForms = asksForOtherForms();
  const services = createServices(simulation);
  const modules = createModules(services);
  const operations = Object.values(modules).flatMap((module) => Object.keys(module));
  addPanels(services, [...new Set(operations)].sort(), time);
  addCloudPanel();
  AppState.addEventListener('change', (state) => {
    if (state === 'active') realSurroundings.emit('didBecomeActive', undefined);
  });
  return { modules, system: simulatedSystem(services) };
}
