/** Runs tasks with the same name one after the other, in the order in which they were added. */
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

  /** Waits until all tasks added so far have finished. */
  async waitForAll(): Promise<void> {
    await Promise.all(this.latestByName.values());
  }
}
