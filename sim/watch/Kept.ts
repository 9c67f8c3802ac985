/** Where simulated things keep their state; the app's own key-value storage has this form. */
export interface Storage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** What an older version did not know yet starts as it would in a new state, however deep it lies. */
function upToDate(stored: unknown, first: unknown): unknown {
  if (!isRecord(stored) || !isRecord(first)) return stored;
  const known = Object.entries(stored).map(([name, value]) => [name, upToDate(value, first[name])]);
  return { ...first, ...Object.fromEntries(known) };
}

/** A state that survives a restart. Changes made in one go are stored once. */
export class Kept<State extends object> {
  private isSaving = false;

  constructor(
    private readonly storage: Storage,
    private readonly key: string,
    private state: State,
  ) {}

  get value(): Readonly<State> {
    return this.state;
  }

  async load(): Promise<void> {
    const text = await this.storage.getItem(this.key);
    if (text) Object.assign(this.state, upToDate(JSON.parse(text), this.state));
  }

  change(changes: Partial<State>): void {
    Object.assign(this.state, changes);
    if (this.isSaving) return;
    this.isSaving = true;
    queueMicrotask(() => {
      this.isSaving = false;
      // Without room in the storage the simulation goes on until the next restart.
      this.storage.setItem(this.key, JSON.stringify(this.state)).catch(() => undefined);
    });
  }
}
