/** The menstrual cycle as it is stored in the user's account. */
export interface HomeCycleData {
  /** First and last day of the latest period: timestamps in milliseconds as strings, or "0" if there is none. */
  startTime: string;
  endTime: string;
  /** Lengths of the period and of the whole cycle in days. */
  femalePeriod: number | string;
  femaleCycle: number | string;
}

export const emptyCycleData: HomeCycleData = {
  startTime: '0',
  endTime: '0',
  femalePeriod: 5,
  femaleCycle: 28,
};
