import { DeviceEvents, SportFunctionType } from '../../src/device/enumerations';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import type { PendingRecords } from './PendingRecords';
import type { Simulation } from './Simulation';

/** The uploader reads these from the shelf; no event tells of them. */
const RESTING_HEART_RATE_ID = Number.parseInt(SportFunctionType.resting_heart_rate, 16);
const BATCH_SIZE = 100;
const BATCH_DURATION_MS = 60;

/** Fetches what a watch has recorded. */
export class RecordSync {
  private readonly runningSyncs = new Map<SimulatedWatch, Promise<void>>();

  constructor(
    private readonly simulation: Simulation,
    private readonly pendingRecords: PendingRecords,
  ) {}

  /** Starts fetching; a fetch that already runs brings these records too. */
  startSync(watch: SimulatedWatch): void {
    if (this.runningSyncs.has(watch)) return;
    const syncPromise = this.fetchRecords(watch)
      // A broken link ends the fetch; the watch keeps what did not arrive.
      .catch(() => undefined)
      .then(() => void this.runningSyncs.delete(watch));
    this.runningSyncs.set(watch, syncPromise);
  }

  /** The end of the fetch that runs, if one does. */
  getRunningSync(watch: SimulatedWatch): Promise<void> | undefined {
    return this.runningSyncs.get(watch);
  }

  private async fetchRecords(watch: SimulatedWatch): Promise<void> {
    const connectionTask = this.simulation.connections.getConnectionTask(watch);
    const { emit } = this.simulation.environment;
    for (const group of watch.getUnsentRecords()) {
      for (let startIndex = 0; startIndex < group.length; startIndex += BATCH_SIZE) {
        const batch = group.slice(startIndex, startIndex + BATCH_SIZE);
        await this.pendingRecords.writeTracks(watch.mac, batch);
        await connectionTask.wait(BATCH_DURATION_MS);

        // All in one go, so that no record can be lost or come twice.
        this.pendingRecords.addRecords(watch.mac, batch);
        watch.deleteRecords(batch);
        const functionId = batch[0]?.functionId;
        if (functionId === RESTING_HEART_RATE_ID) continue;
        emit(DeviceEvents.device_base_event, {
          category: String(functionId),
          value: JSON.stringify(batch.map((record) => record.data)),
        });
      }
    }
    emit(DeviceEvents.device_base_event, { category: 'endUpload' });
  }
}
