import { DeviceEvents } from '../../src/device/enumerations';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { bluetoothOff } from './failures';
import type { Simulation } from './Simulation';
import { Task } from './Task';

const SCAN_TIME = 6000;
const TIME_BETWEEN_HITS = 600;

/** Finds the watches in reach. A connected watch does not advertise itself. */
export class Scanner {
  private scan: Task | undefined;

  constructor(private readonly simulation: Simulation) {}

  /** Looks for one watch until it is found, or for all of them until time is up. */
  async find(mac: string): Promise<string> {
    if (!this.simulation.phone.value.isBluetoothOn) throw bluetoothOff();
    this.cancel();
    const { clock, emit } = this.simulation.around;
    const scan = new Task(clock);
    this.scan = scan;

    const found: object[] = [];
    const seen = new Set<SimulatedWatch>();
    for (let passed = 0; passed < SCAN_TIME && !scan.isOver; passed += TIME_BETWEEN_HITS) {
      await scan.wait(TIME_BETWEEN_HITS).catch(() => undefined);
      const watch = scan.isOver ? undefined : this.advertising(mac).find((one) => !seen.has(one));
      if (!watch) continue;
      const { color, pid, name } = watch.model;
      const hit = { mac: watch.mac, color, pid, name };
      seen.add(watch);
      found.push(hit);
      emit(DeviceEvents.scan_event, hit);
      if (mac) break;
    }
    return JSON.stringify(found);
  }

  cancel(): void {
    this.scan?.breakOff(undefined);
  }

  private advertising(mac: string): SimulatedWatch[] {
    const { watches, links, phone } = this.simulation;
    return watches.filter((watch) => {
      const { boundTo } = watch.state.value;
      // What somebody else wears is busy with their phone.
      const isWanted = mac ? watch.mac === mac.toLowerCase() : !boundTo || boundTo === phone.value.userId;
      return watch.isThere && !links.isOpen(watch.mac) && isWanted;
    });
  }
}
