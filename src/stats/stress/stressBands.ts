/**
 * Ranges of stress values, from the highest to the lowest. A watch reports 1 if it couldn't measure the stress
 * reliably.
 */
export const stressBands = [
  { nameKey: 'high', rangeKey: 'pressure_high', above: 79, upTo: 99, iconKey: 'homeCardStressHighIcon' },
  {
    nameKey: 'medium',
    rangeKey: 'pressure_medium',
    above: 59,
    upTo: 79,
    iconKey: 'homeCardStressMediumIcon',
  },
  {
    nameKey: 'normal',
    rangeKey: 'pressure_normal',
    above: 29,
    upTo: 59,
    iconKey: 'homeCardStressNormalIcon',
  },
  { nameKey: 'relax', rangeKey: 'pressure_relax', above: 1, upTo: 29, iconKey: 'homeCardStressRelaxIcon' },
] as const;

/** Returns the band of a value, or undefined if the value is missing or unreliable. */
export const findStressBand = (value = 0) =>
  stressBands.find(({ above, upTo }) => value > above && value <= upTo);

/** Returns the percentage of values in each band. Values that belong to no band don't count. */
export function getBandPercentages(values: readonly (number | undefined)[]): number[] {
  const bands = values.map((value) => findStressBand(value)).filter((band) => band !== undefined);
  return stressBands.map((band) => {
    const count = bands.filter((other) => other === band).length;
    return bands.length > 0 ? (count / bands.length) * 100 : 0;
  });
}
