/** The cycle as the account knows it. */
export interface HomeCycleData {
  /** Milliseconds as a text, "0" for none. */
  startTime: string;
  endTime: string;
  /** Days. */
  femalePeriod: number | string;
  femaleCycle: number | string;
}

export const emptyCycleData: HomeCycleData = {
  startTime: '0',
  endTime: '0',
  femalePeriod: 5,
  femaleCycle: 28,
};
