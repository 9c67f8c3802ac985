import { Binder } from './Binder';
import { RecordShelf } from './RecordShelf';
import { RecordSync } from './RecordSync';
import { Scanner } from './Scanner';
import type { Simulation } from './Simulation';

/** What the phone's operations work with. */
export function createServices(simulation: Simulation) {
  const shelf = new RecordShelf(simulation);
  return {
    simulation,
    shelf,
    scanner: new Scanner(simulation),
    binder: new Binder(simulation),
    sync: new RecordSync(simulation, shelf),
  };
}

export type Services = ReturnType<typeof createServices>;
