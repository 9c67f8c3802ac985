import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { logCommandFailure } from '../platform/native/commandFailures';
import { isNativeFailure } from '../platform/native/nativeResults';
import { showToast } from '../platform/showToast';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { checkWatchConnection } from './checkWatchConnection';

export interface WatchSettingOptions<Value> {
  /** If it's missing, the connected watch is used. */
  mac?: string;
  /** The current value if it's already known, e.g. from the previous screen. */
  value?: Value;
  /** Shows the value on the screen. It includes changes that haven't reached the watch yet. */
  showValue: (value: Value) => void;
  /**
   * Reads the value from the watch. Some responses contain only a part of it. Take the rest from `knownValue`, which is
   * the last known value on the watch.
   *
   * Leave this function out if you pass `value` and each change replaces the complete value.
   */
  readValue?: (knownValue: Value | undefined) => Promise<Value>;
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
}

/**
 * A setting on the watch. Changes are shown at once and sent one after the other, always as the complete value.
 *
 * The user may also have changed the setting on the watch. So the value is read again before a change is sent.
 */
export class WatchSetting<Value> {
  /** The value that the screen shows, including pending changes. Undefined until it has been read. */
  value: Value | undefined;
  /** The value that the watch has sent or accepted, without pending changes. */
  watchValue: Value | undefined;
  private readonly pendingChanges: ((value: Value) => Value)[] = [];
  private lastRequest: Promise<unknown> = Promise.resolve();
  /** The request that will send the pending changes. */
  private nextWrite: Promise<boolean> | undefined;

  constructor(private readonly options: WatchSettingOptions<Value>) {
    this.value = options.value;
    this.watchValue = options.value;
  }

  /** Reads the value from the watch. If that fails, shows the message of `errorKey`, if any, and returns false. */
  read(errorKey = this.options.readErrorKey): Promise<boolean> {
    return this.enqueue(() => this.runRequest(errorKey, () => this.readFromWatch()));
  }

  /**
   * Shows a change at once and sends it to the watch. If the watch doesn't accept it, the user sees an error message and
   * the value on the watch, and this returns false.
   *
   * `getNewValue` is called several times. If it returns the same value, nothing is sent.
   */
  change(getNewValue: (value: Value) => Value): Promise<boolean> {
    this.pendingChanges.push(getNewValue);
    this.showCurrentValue();
    this.nextWrite ??= this.enqueue(() => {
      this.nextWrite = undefined;
      return this.sendPendingChanges();
    });
    return this.nextWrite;
  }

  /** Call this when the watch reports a new value by itself. */
  handleChangeOnWatch(value: Value): void {
    this.watchValue = value;
    this.showCurrentValue();
  }

  private showCurrentValue(): void {
    if (this.watchValue === undefined) return;
    this.value = applyChanges(this.watchValue, this.pendingChanges);
    this.options.showValue(this.value);
  }

  private enqueue<Result>(request: () => Promise<Result>): Promise<Result> {
    const resultPromise = this.lastRequest.then(request, request);
    this.lastRequest = resultPromise;
    return resultPromise;
  }

  /** Sends all changes that have been made until now. */
  private async sendPendingChanges(): Promise<boolean> {
    const changes = [...this.pendingChanges];
    let newValue: Value | undefined;
    const isSaved = await this.runRequest(this.options.writeErrorKey, async () => {
      await this.readFromWatch();
      newValue = applyChanges(this.watchValue as Value, changes);
      if (newValue !== this.watchValue) await this.writeToWatch(newValue);
    });
    if (isSaved) this.watchValue = newValue;
    this.pendingChanges.splice(0, changes.length);
    this.showCurrentValue();
    return isSaved;
  }

  /** Returns whether the request was successful. If not, shows an error message. */
  private async runRequest(
    errorKey: TranslationKey | undefined,
    request: () => Promise<void>,
  ): Promise<boolean> {
    const { mac, disconnectedKey, writeErrorKey } = this.options;
    if (!(await checkWatchConnection(mac, disconnectedKey))) return false;
    try {
      await request();
      return true;
    } catch (error) {
      // If the command itself has failed, `Iot.devicesManager` has logged it.
      if (!isNativeFailure(error)) logCommandFailure(`WatchSetting (${writeErrorKey})`, error);
      if (errorKey) showToast(Strings(errorKey));
      return false;
    }
  }

  private async readFromWatch(): Promise<void> {
    const { readValue } = this.options;
    if (!readValue) return;
    this.watchValue = await withTimeout(DEFAULT_TIMEOUT_MS, readValue(this.watchValue));
    this.showCurrentValue();
  }

  private async writeToWatch(value: Value): Promise<void> {
    const { writeValue, responseCount = 1 } = this.options;
    try {
      await withTimeout(responseCount * DEFAULT_TIMEOUT_MS, writeValue(value));
    } catch (error) {
      // The watch may have accepted the value, although its response was lost.
      this.enqueue(() => this.readFromWatch()).catch(() => {});
      throw error;
    }
  }
}

const applyChanges = <Value>(initialValue: Value, changes: readonly ((value: Value) => Value)[]): Value =>
  changes.reduce((value, getNewValue) => getNewValue(value), initialValue);
