import { DeviceEvents, SportFunctionType } from '../../src/device/enumerations';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import type { PendingRecords } from './PendingRecords';
import type { Simulation } from './Simulation';

/** The phone emits no event for resting heart rates. The app finds them when it uploads the stored records. */
const RESTING_HEART_RATE_FUNCTION_ID = Number.parseInt(SportFunctionType.resting_heart_rate, 16);
const BATCH_SIZE = 100;
const BATCH_DURATION_MS = 60;

/** Fetches the records of the watches. */
export class RecordSync {
  private readonly runningSyncs = new Map<SimulatedWatch, Promise<void>>();

  constructor(
    private readonly simulation: Simulation,
    private readonly pendingRecords: PendingRecords,
  ) {}

  /**
   * Starts to fetch the records that are on the watch now. Does nothing if a sync is already running. Records that were
   * created since its start are fetched by the next sync.
   */
  startSync(watch: SimulatedWatch): void {
    if (this.runningSyncs.has(watch)) return;
    const syncPromise = this.fetchRecords(watch)
      // If the connection is lost, the sync ends. The watch keeps the records that haven't arrived.
      .catch(() => undefined)
      .then(() => void this.runningSyncs.delete(watch));
    this.runningSyncs.set(watch, syncPromise);
  }

  /** Returns the promise of the running sync, if there is one. */
  getRunningSync(watch: SimulatedWatch): Promise<void> | undefined {
    return this.runningSyncs.get(watch);
  }

  private async fetchRecords(watch: SimulatedWatch): Promise<void> {
    const connectionTask = this.simulation.connections.getConnectionTask(watch);
    const { emit } = this.simulation.environment;
    for (const recordGroup of watch.getPendingRecordGroups()) {
      for (let startIndex = 0; startIndex < recordGroup.length; startIndex += BATCH_SIZE) {
        const batch = recordGroup.slice(startIndex, startIndex + BATCH_SIZE);
        await this.pendingRecords.writeTracks(watch.mac, batch);
        await connectionTask.wait(BATCH_DURATION_MS);

        // Store the records on the phone and delete them on the watch without waiting in between. Otherwise, records
        // could get lost or arrive twice.
        this.pendingRecords.addRecords(watch.mac, batch);
        watch.deleteRecords(batch);
        const functionId = batch[0]?.functionId;
        if (functionId === RESTING_HEART_RATE_FUNCTION_ID) continue;
        emit(DeviceEvents.device_base_event, {
          category: String(functionId),
          value: JSON.stringify(batch.map((record) => record.data)),
        });
      }
    }
    emit(DeviceEvents.device_base_event, { category: 'endUpload' });
  }
}
