/** From the highest to the lowest, with the key of each band's name. A watch says 1 while it is not sure. */
export const stressBands = [
  { name: 'high', range: 'pressure_high', above: 79, upTo: 99, icon: 'homeCardStressHighIcon' },
  { name: 'medium', range: 'pressure_medium', above: 59, upTo: 79, icon: 'homeCardStressMediumIcon' },
  { name: 'normal', range: 'pressure_normal', above: 29, upTo: 59, icon: 'homeCardStressNormalIcon' },
  { name: 'relax', range: 'pressure_relax', above: 1, upTo: 29, icon: 'homeCardStressRelaxIcon' },
] as const;

/** How a value is called and pictured; nothing without a value that is sure. */
export const findStressBand = (value = 0) =>
  stressBands.find(({ above, upTo }) => value > above && value <= upTo);

/**
 * The percentage of the values in each band, in their order. Bands are of whole numbers: 29.5 lies in none, and
 * neither does a part without a value, which counts all the same.
 */
export function getBandPercentages(values: readonly (number | undefined)[]): number[] {
  return stressBands.map(({ above, upTo }) => {
    const count = values.filter((value = 0) => value >= above + 1 && value <= upTo).length;
    return values.length > 0 ? (count / values.length) * 100 : 0;
  });
}
