/** Where simulated things keep their state; the app's own key-value storage has this form. */
export interface KeyValueStorage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** What an older version did not know yet starts as it would in a new state, however deep it lies. */
function addMissingFields(stored: unknown, initial: unknown): unknown {
  if (!isObject(stored) || !isObject(initial)) return stored;
  const updatedEntries = Object.entries(stored).map(([name, value]) => [
    name,
    addMissingFields(value, initial[name]),
  ]);
  return { ...initial, ...Object.fromEntries(updatedEntries) };
}

/** A state that survives a restart. Changes made in one go are stored once. */
export class PersistentState<State extends object> {
  private isSaveScheduled = false;

  constructor(
    private readonly storage: KeyValueStorage,
    private readonly key: string,
    private state: State,
  ) {}

  get value(): Readonly<State> {
    return this.state;
  }

  async load(): Promise<void> {
    const json = await this.storage.getItem(this.key);
    if (json) Object.assign(this.state, addMissingFields(JSON.parse(json), this.state));
  }

  update(changes: Partial<State>): void {
    Object.assign(this.state, changes);
    if (this.isSaveScheduled) return;
    this.isSaveScheduled = true;
    queueMicrotask(() => {
      this.isSaveScheduled = false;
      // Without room in the storage the simulation goes on until the next restart.
      this.storage.setItem(this.key, JSON.stringify(this.state)).catch(() => undefined);
    });
  }
}
