import { stressBand, stressShares } from './stressBands';

it.each([
  [2, 'relax', 'Relax'],
  [29, 'relax', 'Relax'],
  [29.5, 'normal', 'Normal'],
  [59, 'normal', 'Normal'],
  [60, 'medium', 'Medium'],
  [80, 'high', 'High'],
  [99, 'high', 'High'],
])('calls a stress of %s "%s"', (value, name, picture) => {
  expect(stressBand(value)).toMatchObject({ name, icon: `homeCardStress${picture}Icon` });
});

it.each([undefined, 0, 1, 100])('says nothing about a stress of %s', (value) => {
  expect(stressBand(value)).toBeUndefined();
});

it('shares the values out among the bands', () => {
  const shares = (...values: (number | undefined)[]) =>
    stressShares(values)
      .map((share) => share.toFixed(1))
      .join(' ');
  expect(shares(20, 35, 45, 65, 85, 95, 100)).toBe('28.6 14.3 28.6 14.3');
  expect(shares(2, 1, 29.5, undefined)).toBe('0.0 0.0 0.0 25.0');
  expect(shares()).toBe('0.0 0.0 0.0 0.0');
});
