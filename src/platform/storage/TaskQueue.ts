/** Lets whatever concerns one name happen in the order in which it was asked for. */
export class TaskQueue {
  private readonly latestByName = new Map<string, Promise<void>>();

  run<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
    const result = (this.latestByName.get(name) ?? Promise.resolve()).then(task);
    const removeIfLatest = () => {
      if (this.latestByName.get(name) === finishedTask) this.latestByName.delete(name);
    };
    const finishedTask = result.then(removeIfLatest, removeIfLatest);
    this.latestByName.set(name, finishedTask);
    return result;
  }

  /** Waits for the end of everything that was asked for so far. */
  async waitForAll(): Promise<void> {
    await Promise.all(this.latestByName.values());
  }
}
