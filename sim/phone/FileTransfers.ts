import { DeviceEvents } from '../../src/device/enumerations';
import type { NegotiationResult } from '../../src/platform/native/nativeResults';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { CommandFailureCode, OperationFailure } from './failures';
import type { RecordSync } from './RecordSync';
import type { Simulation } from './Simulation';

const MIN_BATTERY_PERCENT = 20;
const PROGRESS_STEP_PERCENT = 5;
const STEP_DURATION_MS = 250;

/** How a transfer has ended. The numbers are used in its last event. A cancelled transfer has no such event. */
export const TransferEnd = { done: 1, failed: 2, cancelled: undefined } as const;
type TransferEnd = (typeof TransferEnd)[keyof typeof TransferEnd];

type NegotiationCode = Exclude<NegotiationResult, number>;

interface FileTransfer {
  fileType: 'face' | 'firmware' | 'GPS data';
  watch: SimulatedWatch;
  byteCount: number;
  onProgress(progress: number): void;
}

/** Sends files to watches, one at a time. */
export class FileTransfers {
  private readonly readyWatches = new Set<SimulatedWatch>();
  private runningTransfer:
    | (FileTransfer & { progress: number; isStopped: boolean; result: TransferEnd })
    | undefined;

  constructor(
    private readonly simulation: Simulation,
    private readonly recordSync: RecordSync,
  ) {}

  isBatteryLow(watch: SimulatedWatch): boolean {
    // This also updates the battery level.
    watch.createRecordsUntilNow();
    const { battery, isCharging } = watch.state.value;
    return !isCharging && battery < MIN_BATTERY_PERCENT;
  }

  /** Returns the file that is being sent to the watch, if there is one, and its progress in percent. */
  getTransferTo(watch: SimulatedWatch): { fileType: FileTransfer['fileType']; progress: number } | undefined {
    return this.runningTransfer?.watch === watch ? this.runningTransfer : undefined;
  }

  /**
   * Asks the watch whether it accepts a file. While it is still sending records, the final result follows as an event.
   */
  negotiate(watch: SimulatedWatch): NegotiationCode {
    const syncPromise = this.recordSync.getRunningSync(watch);
    if (!syncPromise || this.findBlockerCode(watch)) return this.completeNegotiation(watch);
    void syncPromise.then(() => {
      if (!this.simulation.connections.isConnected(watch.mac)) return;
      const value = this.completeNegotiation(watch);
      this.simulation.environment.emit(DeviceEvents.update_event, { category: 'NegotiationEnd', value });
    });
    return '11';
  }

  private completeNegotiation(watch: SimulatedWatch): NegotiationCode {
    const blockerCode = this.findBlockerCode(watch);
    if (!blockerCode) this.readyWatches.add(watch);
    return blockerCode ?? '1';
  }

  private findBlockerCode(watch: SimulatedWatch): NegotiationCode | undefined {
    if (this.isBatteryLow(watch)) return '12';
    return this.runningTransfer || watch.state.value.isOnCall ? '10' : undefined;
  }

  /** Fails if the battery is low, or if the watch hasn't agreed to accept a file. Each agreement is for one file. */
  consumeTransferAgreement(watch: SimulatedWatch): void {
    if (this.isBatteryLow(watch))
      throw new OperationFailure(CommandFailureCode.batteryLow, 'The battery is too low');
    if (!this.readyWatches.delete(watch))
      throw new OperationFailure(CommandFailureCode.other, 'The watch has not agreed to a transfer');
  }

  /** Sends a file. Fails if the connection is lost. */
  async sendFile(options: FileTransfer): Promise<TransferEnd> {
    if (this.runningTransfer)
      throw new OperationFailure(CommandFailureCode.other, 'Another file is being sent');
    const connectionTask = this.simulation.connections.getConnectionTask(options.watch);
    const transfer = { ...options, progress: 0, isStopped: false, result: TransferEnd.done as TransferEnd };
    this.runningTransfer = transfer;
    try {
      for (; transfer.progress <= 100 && !transfer.isStopped; transfer.progress += PROGRESS_STEP_PERCENT) {
        if (options.byteCount > 0) options.onProgress(transfer.progress);
        await connectionTask.wait(STEP_DURATION_MS);
      }
      return transfer.result;
    } finally {
      this.runningTransfer = undefined;
    }
  }

  stopTransfer(result: typeof TransferEnd.failed | typeof TransferEnd.cancelled): void {
    if (this.runningTransfer) Object.assign(this.runningTransfer, { isStopped: true, result });
  }
}
