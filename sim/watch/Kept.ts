/** Where simulated things keep their state; the app's own key-value storage has this form. */
export interface Storage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
}

function isRecord(value: unknown): value is object {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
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
    if (!text) return;
    const stored = JSON.parse(text) as Record<string, unknown>;
    // What an older version did not know yet starts as it would in a new state.
    for (const [name, first] of Object.entries(this.state)) {
      if (isRecord(first) && isRecord(stored[name])) stored[name] = { ...first, ...stored[name] };
    }
    Object.assign(this.state, stored);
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
