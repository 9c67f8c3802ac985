/** Runs tasks with the same name one after the other, in the order in which they were added. */
export class TaskQueue {
  private readonly latestTaskByName = new Map<string, Promise<void>>();

  run<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
    const resultPromise = (this.latestTaskByName.get(name) ?? Promise.resolve()).then(task);
    const removeIfLatest = () => {
      if (this.latestTaskByName.get(name) === finishedPromise) this.latestTaskByName.delete(name);
    };
    const finishedPromise = resultPromise.then(removeIfLatest, removeIfLatest);
    this.latestTaskByName.set(name, finishedPromise);
    return resultPromise;
  }

  /** Waits until all tasks added so far have finished. */
  async waitForAll(): Promise<void> {
    await Promise.all(this.latestTaskByName.values());
  }
}
