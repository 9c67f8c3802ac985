import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { showToast } from '../platform/showToast';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { isWatchConnected } from './checkWatchConnection';

export interface WatchSettingOptions<Value> {
  /** Without it, whichever watch is connected. */
  mac?: string;
  /** What is known already, such as a switch that the screen before has read. */
  value?: Value;
  /** Draws what the watch has, together with the changes that are on their way there. */
  showValue: (value: Value) => void;
  readValue?: () => Promise<Value>;
  /** Gives the watch the whole value. What the phone keeps of it is kept here, too. */
  writeValue: (value: Value) => Promise<unknown>;
  /** How many answers that waits for, one after the other: each has its own time. */
  responseCount?: number;
  /** Key of the text that tells of a change that the watch did not take. */
  writeErrorKey: TranslationKey;
  /** Key of the text for a watch that does not tell its value; without it, that passes in silence. */
  readErrorKey?: TranslationKey;
  /** Key of the text for a watch that is not connected. */
  disconnectedKey?: TranslationKey;
  /** Leaves a refused change where the user put it, instead of showing again what the watch has. */
  keepsFailedChanges?: boolean;
  /** The wearer changes it, too: it is read anew before each change, which is then made on what he has left. */
  canChangeOnWatch?: boolean;
}

interface PendingChange<Value> {
  getNewValue: (value: Value) => Value;
  onDone: (isSaved: boolean) => void;
  /** The user has heard of its failure already. */
  isFailureReported?: true;
}

const returnUnchanged = <Value>(value: Value) => value;

/**
 * A value that lives on the watch: read there, changed here, written back whole, one write after the other.
 * As long as the watch has not told its value, a change waits for it, so that nothing is overwritten unseen.
 */
export class WatchSetting<Value> {
  /** As it was drawn last. */
  protected shownValue: Value | undefined;
  private watchValue: Value | undefined;
  private needsRead: boolean;
  private pendingChanges: PendingChange<Value>[] = [];
  private isSyncing = false;

  constructor(private readonly options: WatchSettingOptions<Value>) {
    this.watchValue = options.value;
    this.needsRead = options.value === undefined;
  }

  /** As it is shown. Undefined while nothing is known of it. */
  get value(): Value | undefined {
    if (this.watchValue === undefined) return undefined;
    return this.pendingChanges.reduce<Value>((value, { getNewValue }) => getNewValue(value), this.watchValue);
  }

  /** False when the watch did not answer. */
  read(): Promise<boolean> {
    this.needsRead = true;
    return this.enqueue(returnUnchanged);
  }

  /**
   * Shows the change at once and writes it. False when the watch did not take it, which the user is told. The
   * edit can run more than once, and may give back the value as it is: then nothing is written.
   */
  change(getNewValue: (value: Value) => Value): Promise<boolean> {
    if (this.options.canChangeOnWatch) this.needsRead = true;
    return this.enqueue(getNewValue);
  }

  /** The watch tells its value of its own accord. */
  handleReport(value: Value): void {
    this.watchValue = value;
    this.showCurrentValue();
  }

  private enqueue(getNewValue: (value: Value) => Value, isFailureReported?: true): Promise<boolean> {
    return new Promise((onDone) => {
      this.pendingChanges.push({ getNewValue, onDone, isFailureReported });
      this.showCurrentValue();
      void this.syncAllChanges();
    });
  }

  private showCurrentValue(): void {
    const { value } = this;
    if (value === undefined) return;
    this.shownValue = value;
    this.options.showValue(value);
  }

  private async syncAllChanges(): Promise<void> {
    if (this.isSyncing) return;
    this.isSyncing = true;
    while (this.pendingChanges.length > 0) await this.syncPendingChanges();
    this.isSyncing = false;
  }

  private async syncPendingChanges(): Promise<void> {
    const {
      mac,
      disconnectedKey = 'connect_device_tip',
      writeErrorKey,
      readErrorKey,
      keepsFailedChanges,
    } = this.options;
    if (!(await isWatchConnected(mac))) return this.rejectChanges(disconnectedKey);
    // Somebody may ask anew during the answer.
    while (this.needsRead) {
      if (await this.readFromWatch()) continue;
      return this.rejectChanges(
        this.pendingChanges.every(({ getNewValue }) => getNewValue === returnUnchanged)
          ? readErrorKey
          : writeErrorKey,
      );
    }
    if (await this.sendPendingChanges()) return;
    this.rejectChanges(writeErrorKey);
    // Nobody knows how much of it has arrived.
    if (!keepsFailedChanges) await this.readFromWatch();
  }

  private async readFromWatch(): Promise<boolean> {
    const { readValue } = this.options;
    this.needsRead = false;
    let isSuccessful = true;
    try {
      if (readValue) this.watchValue = await withTimeout(DEFAULT_TIMEOUT_MS, readValue());
    } catch {
      this.needsRead = true;
      isSuccessful = false;
    }
    this.showCurrentValue();
    return isSuccessful;
  }

  private async sendPendingChanges(): Promise<boolean> {
    const sentChanges = [...this.pendingChanges];
    const value = this.value as Value;
    try {
      if (value !== this.watchValue) await this.writeWithTimeout(value);
    } catch {
      return false;
    }
    this.watchValue = value;
    this.pendingChanges = this.pendingChanges.slice(sentChanges.length);
    for (const { onDone } of sentChanges) onDone(true);
    return true;
  }

  /** Who answers when nobody waits any more may have taken the value all the same. */
  private async writeWithTimeout(value: Value): Promise<void> {
    let hasTimedOut = false;
    const writePromise = this.options.writeValue(value).finally(() => {
      if (!hasTimedOut) return;
      this.needsRead = true;
      void this.enqueue(returnUnchanged, true);
    });
    await withTimeout((this.options.responseCount ?? 1) * DEFAULT_TIMEOUT_MS, writePromise).finally(() => {
      hasTimedOut = true;
    });
  }

  /** Also what was changed in the meantime: it was made on a value that the watch never had. */
  private rejectChanges(errorKey?: TranslationKey): void {
    if (errorKey && this.pendingChanges.some(({ isFailureReported }) => !isFailureReported))
      showToast(Strings(errorKey));
    if (this.options.keepsFailedChanges) this.watchValue = this.value;
    const rejectedChanges = this.pendingChanges;
    this.pendingChanges = [];
    this.showCurrentValue();
    for (const { onDone } of rejectedChanges) onDone(false);
  }
}
