/** The menstrual cycle as it is stored in the user's account. */
export interface HomeCycleData {
  /** First day of the latest period: its timestamp in milliseconds as a string, or "0" if there is none. */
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
