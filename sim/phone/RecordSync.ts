import { DeviceEvents, SportFunctionType } from '../../src/device/enumerations';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import type { RecordShelf } from './RecordShelf';
import type { Simulation } from './Simulation';

/** The uploader reads these from the shelf; no event tells of them. */
const RESTING_HEART_RATE = Number.parseInt(SportFunctionType.resting_heart_rate, 16);
const BATCH = 100;
const BATCH_TIME = 60;

/** Fetches what a watch has recorded. */
export class RecordSync {
  private readonly running = new Map<SimulatedWatch, Promise<void>>();

  constructor(
    private readonly simulation: Simulation,
    private readonly shelf: RecordShelf,
  ) {}

  /** Starts fetching; a fetch that already runs brings these records too. */
  start(watch: SimulatedWatch): void {
    if (this.running.has(watch)) return;
    const fetch = this.fetch(watch)
      // A broken link ends the fetch; the watch keeps what did not arrive.
      .catch(() => undefined)
      .then(() => void this.running.delete(watch));
    this.running.set(watch, fetch);
  }

  /** The end of the fetch that runs, if one does. */
  whenDone(watch: SimulatedWatch): Promise<void> | undefined {
    return this.running.get(watch);
  }

  private async fetch(watch: SimulatedWatch): Promise<void> {
    const link = this.simulation.links.link(watch);
    const { emit } = this.simulation.around;
    for (const group of watch.unsentRecords()) {
      for (let first = 0; first < group.length; first += BATCH) {
        const batch = group.slice(first, first + BATCH);
        await this.shelf.writeTracks(watch.mac, batch);
        await link.wait(BATCH_TIME);

        // All in one go, so that no record can be lost or come twice.
        this.shelf.add(watch.mac, batch);
        watch.forget(batch);
        const functionId = batch[0]?.functionId;
        if (functionId === RESTING_HEART_RATE) continue;
        emit(DeviceEvents.device_base_event, {
          category: String(functionId),
          value: JSON.stringify(batch.map((record) => record.data)),
        });
      }
    }
    emit(DeviceEvents.device_base_event, { category: 'endUpload' });
  }
}
