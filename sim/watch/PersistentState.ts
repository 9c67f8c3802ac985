/** Storage for the state of the simulation. The app's own key-value storage has this interface. */
export interface KeyValueStorage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** Adds the fields that an older version didn't have, also in nested objects. */
function addMissingFields(stored: unknown, initial: unknown): unknown {
  if (!isObject(stored) || !isObject(initial)) return stored;
  const updatedEntries = Object.entries(stored).map(([name, value]) => [
    name,
    addMissingFields(value, initial[name]),
  ]);
  return { ...initial, ...Object.fromEntries(updatedEntries) };
}

/** State that survives a restart. Changes made at the same time are saved together. */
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
      // If the storage is full, the simulation continues without saving.
      this.storage.setItem(this.key, JSON.stringify(this.state)).catch(() => undefined);
    });
  }
}
