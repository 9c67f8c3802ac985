import type { NativeModules } from '../../src/platform/native/NativeModules';
import type { Phone } from '../../src/platform/phone';
import { createModules } from './modules';
import { addPanels } from './panel';
import { Simulation } from './Simulation';
import { createServices } from './services';
import { realSurroundings } from './surroundings';
import { TimeTravel } from './timeTravel';

/** Native modules for a phone on which the maker's own are not installed. */
export function simulateModules(kind: Phone['kind']): NativeModules {
  const { storage, cloud } = realSurroundings;
  const time = new TimeTravel(storage, cloud.tellTime);
  time.resume();
  const services = createServices(new Simulation(kind, realSurroundings));
  addPanels(services, time);
  return createModules(services);
}
