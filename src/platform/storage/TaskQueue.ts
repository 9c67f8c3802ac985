/** Lets whatever concerns one name happen in the order in which it was asked for. */
export class TaskQueue {
  private readonly last = new Map<string, Promise<void>>();

  run<Result>(name: string, action: () => Promise<Result>): Promise<Result> {
    const result = (this.last.get(name) ?? Promise.resolve()).then(action);
    const end = () => {
      if (this.last.get(name) === ended) this.last.delete(name);
    };
    const ended = result.then(end, end);
    this.last.set(name, ended);
    return result;
  }

  /** Waits for the end of everything that was asked for so far. */
  async ended(): Promise<void> {
    await Promise.all(this.last.values());
  }
}
