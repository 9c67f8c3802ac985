/*
 * Renders the whole home view with an account without records and overrides single props per test.
 * The tests check which cards a watch model gets and in what order, that a failing card recovers
 * without harming the others, and that chart parts are drawn in proportion to their data. Charts
 * have no text or role, so they are found through the labels below them.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { colord } from 'colord';
import { WatchAppearanceType } from '../../device/enumerations';
import { createInitialHomeState } from '../homeState';
import { HomeMainView, type HomeMainViewProps } from './HomeMainView';

/** Creates the cards of an account without records. */
function createHomeMainView(pid: string | number, changedProps: Partial<HomeMainViewProps> = {}) {
  // Supplies the values that have no simple empty form. `changedProps` is spread last in the
  // element, so it wins over these defaults.
  const initialState = createInitialHomeState('');
  return (
    <HomeMainView
      pid={pid}
      loadingCardData={new Set()}
      todayCurrentValue={initialState.todayCurrentValue}
      todayTargetValue={initialState.todayTargetValue}
      sportHistoryData={[]}
      trainingLoad={0}
      bloodOxyData={{}}
      stressData={{}}
      heartRateData={{}}
      heartRateIlluDetail={[]}
      sleepData={{}}
      sleepIlluDetail={[]}
      vitalityScoreData={{}}
      cycleData={initialState.cycleData}
      otaNewVersion="1.2"
      otaNewDescription="Better"
      updateAnimated={1}
      {...changedProps}
    />
  );
}

/**
 * In the order in which the cards appear. The last three belong to the second watch model, so the
 * `slice(0, 8)` below leaves the cards of the first.
 */
const expectedCards = [
  /LATEST VERSION V 1.2/,
  /CANCEL/,
  /TODAY/,
  /EXERCISE0 km0 min0 Kcal/,
  /_STRESS\/_/,
  /_%BLOOD OXYGEN\/_/,
  /HEART RATENo data_ BPM/,
  /SLEEPNo data/,
  /Cycles, No data/,
  /Ridizo Rurad, No data/,
  /TRAINING LOAD, No data/,
];

// One `pid` is passed as a number and the other as the enumeration has it, as the prop accepts
// both strings and numbers.
it.each([
  ['second', Number(WatchAppearanceType.square2), expectedCards],
  ['first', WatchAppearanceType.square1, expectedCards.slice(0, 8)],
])('shows the cards of the %s watch model', (_, pid, expectedTexts) => {
  render(createHomeMainView(pid));
  const cards = screen.getAllByRole('button');
  // Cards with a chart summary have an `aria-label`; for the others the text content stands in.
  // Comparing whole arrays also catches missing, extra or reordered cards.
  expect(cards.map((card) => card.getAttribute('aria-label') ?? card.textContent)).toEqual(
    expectedTexts.map((text) => expect.stringMatching(text)),
  );
});

it('keeps the other cards if one fails to render, and renders it again after a tap or when its data changes', () => {
  // React logs errors that a boundary catches, which would fill the test output.
  jest.spyOn(console, 'error').mockImplementation();
  const createSleepView = (sleepIlluDetail: unknown) =>
    createHomeMainView(WatchAppearanceType.square1, {
      sleepData: { middleOfNight: 0, fallSleepTime: '23:10', awakeTime: '06:50' },
      sleepIlluDetail: sleepIlluDetail as HomeMainViewProps['sleepIlluDetail'],
    });
  const errorText = 'Operation failed. Please try again.';
  // Kept in a variable because the test empties this same array later. The card can then render
  // after a tap although its props have not changed.
  const invalidStages = [undefined];
  const { rerender } = render(createSleepView(invalidStages));
  expect(screen.getByText(errorText)).toBeTruthy();
  expect(screen.getByText('HEART RATE')).toBeTruthy();
  // The array is now valid, but nothing renders again until the click on the error text.
  invalidStages.pop();
  fireEvent.click(screen.getByText(errorText));
  expect(screen.getByText('06:50')).toBeTruthy();

  // A new array brings the error back, and the next one clears it without a tap, so changed data
  // alone must reset the boundary.
  rerender(createSleepView([undefined]));
  expect(screen.getByText(errorText)).toBeTruthy();
  rerender(createSleepView([]));
  expect(screen.getByText('06:50')).toBeTruthy();
  expect(screen.queryByText(errorText)).toBeNull();
});

it('draws the charts of heart rates, sleep stages, vitality score and training load in proportion to their values', () => {
  render(
    createHomeMainView(WatchAppearanceType.square2, {
      heartRateIlluDetail: [0, 6, 23].map((index) => ({ index, dateTime: '', minValue: 60, maxValue: 90 })),
      sleepData: { middleOfNight: 0, fallSleepTime: '23:10', awakeTime: '06:50' },
      // Deep sleep, light sleep, rapid eye movements, awake.
      sleepIlluDetail: ([1, 2, 3, 4] as const).map((stageSleepType) => ({
        stageStartTime: '',
        stageDuration: 100 * stageSleepType,
        stageSleepType,
      })),
      vitalityScoreData: { lastValue: 25_000, time: 0 },
      sportHistoryData: [
        { start: 0, sportType: 'yoga', exerciseValue: 0, exerciseSpendTime: 600, exerciseKcal: 40 },
      ],
      trainingLoad: 350,
    }),
  );
  /** Returns the styles of a chart's parts. The label is below the chart. */
  const getChartStyles = (label: string) => {
    // The label's parent is the row of end labels, and the element before that row is the chart.
    const chart = screen.getByText(label).parentElement?.previousElementSibling;
    return Array.from(chart?.children ?? [], (part) => (part as HTMLElement).style);
  };
  // The bars of hours 0, 6 and 23.
  const [midnight, morning, evening] = getChartStyles('24:00').map(({ left }) => Number.parseFloat(left));
  expect(midnight).toBe(0);
  // Hour 23 lies 23 / 6 ≈ 3.8 times as far right as hour 6, so a factor of 3 leaves room for
  // rounding to whole pixels.
  expect(evening).toBeGreaterThan(3 * Number(morning));
  const sleepStages = getChartStyles('23:10');
  // Durations of 100 to 400 become the flex factors directly, so each stage gets its share of the
  // width.
  expect(sleepStages.map(({ flexGrow }) => flexGrow)).toEqual(['100', '200', '300', '400']);
  expect(sleepStages.map(({ backgroundColor }) => colord(backgroundColor).toHex())).toEqual([
    '#fb471f',
    '#767579',
    '#c7c6ca',
    '#fdfbff',
  ]);
  // A `lastValue` of 25,000 fills a quarter of a scale that ends at 100, so the value is in
  // thousandths of a point.
  expect(getChartStyles('100').map(({ width }) => width)).toEqual(['25%']);
  // A load of 350 falls into the last of four segments, which must be the one that differs in
  // colour.
  const [first, second, third, last] = getChartStyles('OVER').map((style) => style.backgroundColor);
  expect([second, third]).toEqual([first, first]);
  expect(last).not.toBe(first);
});

it('removes the sleep stages of a night in which the clocks went back', () => {
  const createSleepView = (...startTimes: string[]) =>
    createHomeMainView(WatchAppearanceType.square1, {
      sleepData: { middleOfNight: 0, fallSleepTime: '23:10', awakeTime: '06:50' },
      sleepIlluDetail: startTimes.map((time) => ({
        stageStartTime: `2026-10-25 ${time}`,
        stageDuration: 20,
        stageSleepType: 1,
      })),
    });
  // Counts the drawn stages, which are the direct children of the chart.
  const countStages = () =>
    screen.getByText('23:10').parentElement?.previousElementSibling?.childElementCount;
  // When the clocks go back, local times repeat: 02:30:00 occurs twice and 02:10:00 follows
  // 02:50:00. React keys made from the time alone would be duplicates, and these can leave old
  // elements behind on the next render.
  const { rerender } = render(createSleepView('02:30:00', '02:50:00', '02:10:00', '02:30:00'));
  expect(countStages()).toBe(4);
  // A different night with a single stage must leave exactly one element.
  rerender(createSleepView('23:40:00'));
  expect(countStages()).toBe(1);
});
