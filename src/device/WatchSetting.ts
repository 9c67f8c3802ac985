import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { logCommandFailure } from '../platform/native/commandFailures';
import { isNativeFailure } from '../platform/native/nativeResults';
import { showToast } from '../platform/showToast';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { isWatchConnected } from './checkWatchConnection';

export interface WatchSettingOptions<Value> {
  /** If it's missing, the connected watch is used. */
  mac?: string;
  /** The current value if it's already known, e.g. from the previous screen. */
  value?: Value;
  /** Shows the value on the screen. It includes changes that haven't reached the watch yet. */
  showValue: (value: Value) => void;
  readValue?: () => Promise<Value>;
  /** Sends the complete value to the watch. If the phone stores the value, too, this function also saves it there. */
  writeValue: (value: Value) => Promise<unknown>;
  /** Number of responses that `writeValue` waits for. Each one has its own timeout. */
  responseCount?: number;
  /** Key of the error message if the watch doesn't accept a change. */
  writeErrorKey: TranslationKey;
  /** Key of the error message if the value can't be read. If it's missing, no message is shown. */
  readErrorKey?: TranslationKey;
  /** Key of the error message if the watch isn't connected. */
  disconnectedKey?: TranslationKey;
  /** Whether to keep showing a change that has failed, instead of going back to the value on the watch. */
  keepsFailedChanges?: boolean;
  /** Whether the user can also change the value on the watch. It is then read again before each change. */
  canChangeOnWatch?: boolean;
}

interface PendingChange<Value> {
  getNewValue: (value: Value) => Value;
  onDone: (isSaved: boolean) => void;
}

const returnUnchanged = <Value>(value: Value) => value;

/**
 * A setting on the watch. Changes are shown at once and sent one after the other, always as the complete value.
 *
 * A change waits until the value has been read, so that it can't overwrite anything unknown.
 */
export class WatchSetting<Value> {
  /** The value that was shown last. */
  protected shownValue: Value | undefined;
  private watchValue: Value | undefined;
  private needsRead: boolean;
  /** Whether to read the value again after the pending changes. */
  private needsRefresh = false;
  private pendingChanges: PendingChange<Value>[] = [];
  private isSyncing = false;

  constructor(private readonly options: WatchSettingOptions<Value>) {
    this.watchValue = options.value;
    this.needsRead = options.value === undefined;
  }

  /** The value on the watch, including pending changes. Undefined until it has been read. */
  get value(): Value | undefined {
    if (this.watchValue === undefined) return undefined;
    return this.pendingChanges.reduce<Value>((value, { getNewValue }) => getNewValue(value), this.watchValue);
  }

  /** Reads the value from the watch. Returns false if that fails. */
  read(): Promise<boolean> {
    this.needsRead = true;
    return this.enqueueChange(returnUnchanged);
  }

  /**
   * Reads the value again when it may have changed on the watch. If that fails, the user sees no message, and the shown
   * value and the user's changes stay.
   */
  refresh(): void {
    this.needsRefresh = true;
    void this.syncUntilDone();
  }

  /**
   * Shows a change at once and sends it to the watch. Returns false if the watch doesn't accept it. The user then sees
   * an error message.
   *
   * `getNewValue` may be called several times. If it returns the same value, nothing is sent.
   */
  change(getNewValue: (value: Value) => Value): Promise<boolean> {
    if (this.options.canChangeOnWatch) this.needsRead = true;
    return this.enqueueChange(getNewValue);
  }

  /** Call this when the watch reports a new value by itself. */
  handleChangeOnWatch(value: Value): void {
    this.watchValue = value;
    this.showCurrentValue();
  }

  private enqueueChange(getNewValue: (value: Value) => Value): Promise<boolean> {
    return new Promise((onDone) => {
      this.pendingChanges.push({ getNewValue, onDone });
      this.showCurrentValue();
      void this.syncUntilDone();
    });
  }

  private showCurrentValue(): void {
    const { value } = this;
    if (value === undefined) return;
    this.shownValue = value;
    this.options.showValue(value);
  }

  private async syncUntilDone(): Promise<void> {
    if (this.isSyncing) return;
    this.isSyncing = true;
    while (this.pendingChanges.length > 0 || this.needsRefresh) {
      if (this.pendingChanges.length > 0) await this.syncPendingChanges();
      else if (await isWatchConnected(this.options.mac)) await this.readFromWatch();
      else this.needsRefresh = false;
    }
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
    // `read` may be called again during a read.
    while (this.needsRead) {
      const isRead = await this.readFromWatch();
      if (!isRead) {
        const isOnlyReading = this.pendingChanges.every(({ getNewValue }) => getNewValue === returnUnchanged);
        return this.rejectChanges(isOnlyReading ? readErrorKey : writeErrorKey);
      }
    }
    if (await this.sendPendingChanges()) return;
    this.rejectChanges(writeErrorKey);
    // The watch may have accepted a part of the changes.
    if (!keepsFailedChanges) await this.readFromWatch();
  }

  private async readFromWatch(): Promise<boolean> {
    const { readValue } = this.options;
    this.needsRead = false;
    this.needsRefresh = false;
    let isSuccessful = true;
    try {
      if (readValue) this.watchValue = await withTimeout(DEFAULT_TIMEOUT_MS, readValue());
    } catch (error) {
      this.logFailure(error);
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
    } catch (error) {
      this.logFailure(error);
      return false;
    }
    this.watchValue = value;
    this.pendingChanges = this.pendingChanges.slice(sentChanges.length);
    for (const { onDone } of sentChanges) onDone(true);
    return true;
  }

  /** Logs a timeout or an invalid response. If the command itself has failed, `Iot.devicesManager` has logged it. */
  private logFailure(error: unknown): void {
    if (!isNativeFailure(error)) logCommandFailure(`WatchSetting (${this.options.writeErrorKey})`, error);
  }

  /** If the watch responds only after the timeout, it may have accepted the value. So read it again. */
  private async writeWithTimeout(value: Value): Promise<void> {
    let hasTimedOut = false;
    const writePromise = this.options.writeValue(value).finally(() => {
      if (!hasTimedOut) return;
      this.needsRead = true;
      this.refresh();
    });
    await withTimeout((this.options.responseCount ?? 1) * DEFAULT_TIMEOUT_MS, writePromise).finally(() => {
      hasTimedOut = true;
    });
  }

  /**
   * Discards all pending changes. This includes those made during the failed attempt, because they are based on a value
   * that the watch never had.
   */
  private rejectChanges(errorKey?: TranslationKey): void {
    if (errorKey) showToast(Strings(errorKey));
    if (this.options.keepsFailedChanges) this.watchValue = this.value;
    const rejectedChanges = this.pendingChanges;
    this.pendingChanges = [];
    this.showCurrentValue();
    for (const { onDone } of rejectedChanges) onDone(false);
  }
}
