/*
 * Renders the cycle card with a period that began 13 days ago and reads the pill colours back from
 * inline styles, to check which days around today are marked.
 */
import { render } from '@testing-library/react';
import { addDays, startOfDay } from '../../platform/dates/calendar';
import { CyclesCard } from './CyclesCard';

it('shows the fertile days around today, including ovulation', () => {
  // Ovulation is expected on day offset 28 - 14 = 14 from this start, which is tomorrow, the fifth
  // of the seven pills.
  const start = startOfDay(addDays(new Date(), -13));
  const cycle = {
    startTime: String(start.getTime()),
    endTime: String(addDays(start, 4).getTime()),
    femalePeriod: '5',
    femaleCycle: '28',
  };
  const { container } = render(<CyclesCard isLoading={false} cycle={cycle} onPress={() => {}} />);
  const backgroundColors = [...container.querySelectorAll<HTMLElement>('[style]')].map(
    ({ style }) => style.backgroundColor,
  );
  // Both kinds of day share this yellow: a translucent `rgba` pill is fertile, an opaque `rgb` one
  // is ovulation.
  const coloredDays = backgroundColors.filter((backgroundColor) => backgroundColor.includes('255, 199, 0'));
  expect(
    coloredDays.map((backgroundColor) => (backgroundColor.startsWith('rgba') ? 'fertile' : 'ovulation')),
  ).toEqual([...Array(4).fill('fertile'), 'ovulation', ...Array(2).fill('fertile')]);
});
