/** One goal as it is shown. */
export interface DailyTargetRow {
  title: string;
  /** With thousands separators. */
  value: string;
  unit: string;
}
