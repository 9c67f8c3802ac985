import { DeviceEvents } from '../../src/device/enumerations';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { CancellableTask } from './CancellableTask';
import { createBluetoothOffFailure } from './failures';
import type { Simulation } from './Simulation';

const SCAN_DURATION_MS = 6000;
const RESULT_INTERVAL_MS = 600;

/** Finds the watches in range. A connected watch doesn't advertise itself. */
export class Scanner {
  private runningScan: CancellableTask | undefined;

  constructor(private readonly simulation: Simulation) {}

  /**
   * Searches for one watch until it is found, or for all watches until the time is up. Returns the watches as a JSON
   * string.
   */
  async findWatches(mac: string): Promise<string> {
    if (!this.simulation.phoneState.value.isBluetoothOn) throw createBluetoothOffFailure();
    this.cancel();
    const { clock, emit } = this.simulation.environment;
    const scan = new CancellableTask(clock);
    this.runningScan = scan;

    const results: object[] = [];
    const reportedWatches = new Set<SimulatedWatch>();
    for (let elapsedMs = 0; elapsedMs < SCAN_DURATION_MS; elapsedMs += RESULT_INTERVAL_MS) {
      await scan.wait(RESULT_INTERVAL_MS).catch(() => undefined);
      if (scan.isCancelled) break;
      const watch = this.getAdvertisingWatches(mac).find((candidate) => !reportedWatches.has(candidate));
      if (!watch) continue;
      const { color, pid, name } = watch.info;
      const result = { mac: watch.mac, color, pid, name };
      reportedWatches.add(watch);
      results.push(result);
      emit(DeviceEvents.scan_event, result);
      if (mac) break;
    }
    return JSON.stringify(results);
  }

  cancel(): void {
    this.runningScan?.cancel(undefined);
  }

  private getAdvertisingWatches(mac: string): SimulatedWatch[] {
    const { watches, connections, phoneState } = this.simulation;
    return watches.filter((watch) => {
      const { boundTo } = watch.state.value;
      // Leave out the watches of other users, which are connected to other phones.
      const matchesSearch = mac
        ? watch.mac === mac.toLowerCase()
        : !boundTo || boundTo === phoneState.value.userId;
      return watch.isReachable && !connections.isConnected(watch.mac) && matchesSearch;
    });
  }
}
