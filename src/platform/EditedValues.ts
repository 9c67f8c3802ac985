/** Values that the user edits on a screen. The screen also shows changes that are still being saved. */
export class EditedValues<Values extends object> {
  private readonly pendingChanges = new Set<Partial<Values>>();

  constructor(
    /** The values without pending changes. */
    public saved: Values,
    private readonly showValues: (values: Values) => void,
  ) {}

  /** The values with all pending changes. */
  get current(): Values {
    return Object.assign({}, this.saved, ...this.pendingChanges);
  }

  /** Call this with the values that have been loaded or saved. */
  updateSaved(savedValues: Partial<Values>): void {
    this.saved = { ...this.saved, ...savedValues };
    this.showValues(this.current);
  }

  /** Shows a change until `save` has ended. If the change has been saved, `save` must call `updateSaved`. */
  async change<Result>(change: Partial<Values>, save: () => Promise<Result>): Promise<Result> {
    this.pendingChanges.add(change);
    this.showValues(this.current);
    try {
      return await save();
    } finally {
      this.pendingChanges.delete(change);
      this.showValues(this.current);
    }
  }
}
