/** Runs tasks with the same name one after the other, in the order in which they were added. */
export class TaskQueue {
  private readonly latestTaskByName = new Map<string, Promise<void>>();

  /** Runs a task, usually one that saves a change. */
  run<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
    const resultPromise = (this.latestTaskByName.get(name) ?? Promise.resolve()).then(task);
    const ignoreResult = () => {};
    this.latestTaskByName.set(name, resultPromise.then(ignoreResult, ignoreResult));
    return resultPromise;
  }

  /**
   * Loads data that the tasks with this name change. First waits until they have ended. If another task is added in the
   * meantime, the loaded data may be outdated, so it's loaded again.
   */
  async read<Result>(name: string, load: () => Promise<Result>): Promise<Result> {
    const latestTask = this.latestTaskByName.get(name);
    await latestTask;
    const result = await load();
    return this.latestTaskByName.get(name) === latestTask ? result : this.read(name, load);
  }

  /** Waits until all tasks added so far have finished. */
  async waitForAll(): Promise<void> {
    await Promise.all(this.latestTaskByName.values());
  }
}
