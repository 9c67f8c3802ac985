import { DeviceEvents } from '../../src/device/enumerations';
import type { NegotiationResult } from '../../src/platform/native/nativeResults';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { CommandFailure, Refusal } from './failures';
import type { RecordSync } from './RecordSync';
import type { Simulation } from './Simulation';

const LOWEST_BATTERY = 20;
const STEP = 5;
const STEP_TIME = 250;

/** How a transfer ended, in the words of the events; a cancelled one has no event. */
export const TransferEnd = { done: 1, failed: 2, cancelled: undefined } as const;
type TransferEnd = (typeof TransferEnd)[keyof typeof TransferEnd];

type Agreement = Exclude<NegotiationResult, number>;

interface Transfer {
  what: 'face' | 'firmware' | 'GPS data';
  watch: SimulatedWatch;
  /** Bytes. */
  length: number;
  tell(progress: number): void;
}

/** Sends files to watches, one at a time. */
export class Transfers {
  private readonly agreements = new Set<SimulatedWatch>();
  private running: (Transfer & { progress: number; isStopped: boolean; end: TransferEnd }) | undefined;

  constructor(
    private readonly simulation: Simulation,
    private readonly sync: RecordSync,
  ) {}

  isBatteryLow(watch: SimulatedWatch): boolean {
    watch.live();
    const { battery, isCharging } = watch.state.value;
    return !isCharging && battery < LOWEST_BATTERY;
  }

  /** What is on its way to the watch, and how much of it has arrived, in percent. */
  arriving(watch: SimulatedWatch): { what: Transfer['what']; progress: number } | undefined {
    return this.running?.watch === watch ? this.running : undefined;
  }

  /** Asks the watch whether it would take a file. While it hands over records, the answer comes later. */
  negotiate(watch: SimulatedWatch): Agreement {
    const records = this.sync.whenDone(watch);
    if (!records || this.obstacle(watch)) return this.agree(watch);
    void records.then(() => {
      if (!this.simulation.links.isOpen(watch.mac)) return;
      const value = this.agree(watch);
      this.simulation.around.emit(DeviceEvents.update_event, { category: 'NegotiationEnd', value });
    });
    return '11';
  }

  private agree(watch: SimulatedWatch): Agreement {
    const obstacle = this.obstacle(watch);
    if (!obstacle) this.agreements.add(watch);
    return obstacle ?? '1';
  }

  private obstacle(watch: SimulatedWatch): Agreement | undefined {
    if (this.isBatteryLow(watch)) return '12';
    return this.running || watch.state.value.isOnCall ? '10' : undefined;
  }

  /** A file for which the watch did not make room is refused. */
  claimAgreement(watch: SimulatedWatch): void {
    if (this.isBatteryLow(watch)) throw new Refusal(CommandFailure.batteryLow, 'The battery is too low');
    if (!this.agreements.delete(watch)) throw new Refusal(CommandFailure.other, 'Nothing was agreed');
  }

  /** Rejects when the link breaks. */
  async run(wanted: Transfer): Promise<TransferEnd> {
    if (this.running) throw new Refusal(CommandFailure.other, 'Another file is on its way');
    const link = this.simulation.links.link(wanted.watch);
    const transfer = { ...wanted, progress: 0, isStopped: false, end: TransferEnd.done as TransferEnd };
    this.running = transfer;
    try {
      for (; transfer.progress <= 100 && !transfer.isStopped; transfer.progress += STEP) {
        if (wanted.length > 0) wanted.tell(transfer.progress);
        await link.wait(STEP_TIME);
      }
      return transfer.end;
    } finally {
      this.running = undefined;
    }
  }

  stop(end: typeof TransferEnd.failed | typeof TransferEnd.cancelled): void {
    if (this.running) Object.assign(this.running, { isStopped: true, end });
  }
}
