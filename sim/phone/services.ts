import { AppLog } from './AppLog';
import { Binder } from './Binder';
import { LinkedWorkout } from './LinkedWorkout';
import { Person } from './Person';
import { PhoneMotion } from './PhoneMotion';
import { PushConnection } from './PushConnection';
import { Radio } from './Radio';
import { RecordShelf } from './RecordShelf';
import { RecordSync } from './RecordSync';
import { Scanner } from './Scanner';
import type { Simulation } from './Simulation';
import { Transfers } from './Transfers';
import { WorkoutReports } from './WorkoutReports';

/** What the phone's operations and the panel work with. */
export function createServices(simulation: Simulation) {
  const shelf = new RecordShelf(simulation);
  const sync = new RecordSync(simulation, shelf);
  const binder = new Binder(simulation);
  return {
    simulation,
    shelf,
    sync,
    binder,
    scanner: new Scanner(simulation),
    transfers: new Transfers(simulation, sync),
    linkedWorkout: new LinkedWorkout(simulation),
    motion: new PhoneMotion(simulation),
    reports: new WorkoutReports(simulation.around.voice),
    push: new PushConnection(simulation),
    radio: new Radio(simulation, binder),
    person: new Person(simulation),
    log: new AppLog(simulation),
    /** Who looks through the camera. */
    camera: new Set<(code: string) => void>(),
  };
}

export type Services = ReturnType<typeof createServices>;
