import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { showToast } from '../platform/showToast';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { isReachable } from './checkWatchConnection';

export interface WatchSettingOptions<Value> {
  /** Without it, whichever watch is connected. */
  mac?: string;
  /** What is known already, such as a switch that the screen before has read. */
  value?: Value;
  /** Draws what the watch has, together with the changes that are on their way there. */
  show: (value: Value) => void;
  read?: () => Promise<Value>;
  /** Gives the watch the whole value. What the phone keeps of it is kept here, too. */
  write: (value: Value) => Promise<unknown>;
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
  isShared?: boolean;
}

interface Change<Value> {
  edit: (value: Value) => Value;
  done: (isTaken: boolean) => void;
  /** The user has heard of its failure already. */
  isOldNews?: true;
}

const asItIs = <Value>(value: Value) => value;

/**
 * A value that lives on the watch: read there, changed here, written back whole, one write after the other.
 * As long as the watch has not told its value, a change waits for it, so that nothing is overwritten unseen.
 */
export class WatchSetting<Value> {
  /** As it was drawn last. */
  protected shown: Value | undefined;
  private onWatch: Value | undefined;
  private needsReading: boolean;
  private changes: Change<Value>[] = [];
  private isBusy = false;

  constructor(private readonly options: WatchSettingOptions<Value>) {
    this.onWatch = options.value;
    this.needsReading = options.value === undefined;
  }

  /** As it is shown. Undefined while nothing is known of it. */
  get value(): Value | undefined {
    if (this.onWatch === undefined) return undefined;
    return this.changes.reduce<Value>((value, { edit }) => edit(value), this.onWatch);
  }

  /** False when the watch did not answer. */
  read(): Promise<boolean> {
    this.needsReading = true;
    return this.enqueue(asItIs);
  }

  /**
   * Shows the change at once and writes it. False when the watch did not take it, which the user is told. The
   * edit can run more than once, and may give back the value as it is: then nothing is written.
   */
  change(edit: (value: Value) => Value): Promise<boolean> {
    if (this.options.isShared) this.needsReading = true;
    return this.enqueue(edit);
  }

  /** The watch tells its value of its own accord. */
  handleReport(value: Value): void {
    this.onWatch = value;
    this.draw();
  }

  private enqueue(edit: (value: Value) => Value, isOldNews?: true): Promise<boolean> {
    return new Promise((done) => {
      this.changes.push({ edit, done, isOldNews });
      this.draw();
      void this.work();
    });
  }

  private draw(): void {
    const { value } = this;
    if (value === undefined) return;
    this.shown = value;
    this.options.show(value);
  }

  private async work(): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    while (this.changes.length > 0) await this.bringOver();
    this.isBusy = false;
  }

  private async bringOver(): Promise<void> {
    const {
      mac,
      disconnectedKey = 'connect_device_tip',
      writeErrorKey,
      readErrorKey,
      keepsFailedChanges,
    } = this.options;
    if (!(await isReachable(mac))) return this.giveUp(disconnectedKey);
    // Somebody may ask anew during the answer.
    while (this.needsReading) {
      if (await this.ask()) continue;
      return this.giveUp(this.changes.every(({ edit }) => edit === asItIs) ? readErrorKey : writeErrorKey);
    }
    if (await this.send()) return;
    this.giveUp(writeErrorKey);
    // Nobody knows how much of it has arrived.
    if (!keepsFailedChanges) await this.ask();
  }

  private async ask(): Promise<boolean> {
    const { read } = this.options;
    this.needsReading = false;
    let isAnswered = true;
    try {
      if (read) this.onWatch = await withTimeout(DEFAULT_TIMEOUT_MS, read());
    } catch {
      this.needsReading = true;
      isAnswered = false;
    }
    this.draw();
    return isAnswered;
  }

  private async send(): Promise<boolean> {
    const sent = [...this.changes];
    const value = this.value as Value;
    try {
      if (value !== this.onWatch) await this.write(value);
    } catch {
      return false;
    }
    this.onWatch = value;
    this.changes = this.changes.slice(sent.length);
    for (const { done } of sent) done(true);
    return true;
  }

  /** Who answers when nobody waits any more may have taken the value all the same. */
  private async write(value: Value): Promise<void> {
    let isGivenUp = false;
    const written = this.options.write(value).finally(() => {
      if (!isGivenUp) return;
      this.needsReading = true;
      void this.enqueue(asItIs, true);
    });
    await withTimeout((this.options.responseCount ?? 1) * DEFAULT_TIMEOUT_MS, written).finally(() => {
      isGivenUp = true;
    });
  }

  /** Also what was changed in the meantime: it was made on a value that the watch never had. */
  private giveUp(reason?: TranslationKey): void {
    if (reason && this.changes.some(({ isOldNews }) => !isOldNews)) showToast(Strings(reason));
    if (this.options.keepsFailedChanges) this.onWatch = this.value;
    const lost = this.changes;
    this.changes = [];
    this.draw();
    for (const { done } of lost) done(false);
  }
}
