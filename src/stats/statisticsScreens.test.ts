/*
 * Renders the heart rate, blood oxygen and stress screens against a mocked statistics request and
 * checks the visible text, the chart values and the requested periods. The first test answers
 * immediately with fixed statistics. The tests for selecting a period replace that answer with
 * promises that they settle themselves, which lets them choose the order of responses and
 * failures. The clock is fake, so after an action advanceTime has to run before the screen shows
 * the outcome. Time zones are changed during some tests and restored after each one.
 */
import { act, fireEvent } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
} from '../app/navigation/screenTesting';
import type { ScreenComponent } from '../app/navigation/types';
import { mockRequest } from '../cloud/testing';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { defaultTimeZone, setTimeZone } from '../platform/testing';
import { StatisticBloodOxygenScreenView } from './bloodOxygen/StatisticBloodOxygenScreenView';
import type { DateSelectParams } from './calendar/DateSelectScreen';
import { getChartValues, tapChart } from './chart/testing';
import { StatisHeartRateScreenView } from './heartRate/StatisHeartRateScreenView';
import { DateType } from './period/DateType';
import type { StatisticsParams } from './StatisticsModel';
import { StatisticsStressScreenView } from './stress/StatisticsStressScreenView';
import { isFaded } from './testing';

// Jest moves this call above the imports, so the screens already load the mocked module.
jest.mock('../cloud/VmWatchFetchAccess');

/** A sample of 0 means that nothing was measured. */
const createSamples = (...samples: [time: string, val: number][]) => [
  { index: 1, dataList: samples.map(([time, val]) => ({ logTime: `2026-03-09 ${time}:00`, val })) },
];

/** The statistics of a day and one watch, by function ID. */
const dayStatistics: Record<string, object> = {
  83: {
    total: { totalAvg: 72, totalMax: 95, totalMin: 64 },
    heart_rate: createSamples(
      ['02:40', 64],
      ['15:10', 70],
      ['15:30', 0],
      ['15:40', 95],
      ['15:59', 80],
      ['25:00', 99],
    ),
  },
  218: { total: { totalAvg: 58 } },
  85: {
    total: { totalAvg: 96, totalMax: 99, totalMin: 88 },
    blood_oxygen: createSamples(['02:29', 91], ['02:30', 90], ['02:40', 88], ['15:10', 99], ['16:00', 0]),
  },
  157: {
    total: { totalAvg: 42, totalMax: 85, totalMin: 13 },
    watch_stress: createSamples(['02:40', 13], ['15:10', 85], ['16:00', 33], ['17:10', 37]),
  },
};

/**
 * The index counts the weekdays from Monday as 1, so 2 appears as Tuesday and 7 as Sunday in the
 * expected chart values.
 */
const weekdays = [
  { index: 2, avg: 71 },
  { index: 7, avg: 92 },
];
const weekStatistics = {
  total: { totalAvg: 81, totalMax: 99, totalMin: 65 },
  heart_rate: weekdays,
  blood_oxygen: weekdays,
  watch_stress: weekdays,
};

const requestStatistics = mockRequest(
  '_onQueryUserHeartRateStaticDatas',
  ({ functionId, deviceId, condition }) => {
    // Another device gets no data, so the expected texts also show that the screen passes on the
    // connected watch.
    if (deviceId !== 'aa:bb') return undefined;
    return condition === 'days' ? dayStatistics[functionId] : weekStatistics;
  },
);

/** Opens a screen at the newest record. By default, this is from 9 March 2026. */
async function openScreen(
  View: ScreenComponent<StatisticsParams>,
  latestDate = new Date(2026, 2, 9, 9).getTime(),
) {
  // The default date is calculated at the time of the call. A test that needs another time zone
  // must therefore set it before it opens the screen.
  const navigation = renderScreen(View, { connectedMac: 'aa:bb', latestDate });
  await advanceTime();
  return navigation;
}

// Today is one day after the newest record, which leaves one day to move forward to before the
// future begins.
beforeEach(() => {
  // Tuesday
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) });
});
afterEach(() => setTimeZone(defaultTimeZone));

// A row lists the day's text, its chart values, the label of a tapped bar, the week's chart values
// and the setting's route. Heart rates are grouped by hour: 70, 95 and 80 after 15:00 give a bar
// from 70 with a height of 25, while the 0 and the sample at 25:00 are left out. The other two
// charts use half hours, so the blood oxygen sample at 02:29 belongs to 02:00 and the one at 02:30
// starts a new point. One of the four stress samples, 85, is high, hence 25.0%.
it.each<[string, ScreenComponent<StatisticsParams>, string[]]>([
  [
    'heart rates',
    StatisHeartRateScreenView,
    [
      'HEART RATE | Day | Week | Month | Year | 72 | BPM | 0 | 50 | 100 | 150 | 200 | 00:00 | 03:00 | 06:00 | ' +
        '09:00 | 12:00 | 15:00 | 18:00 | 21:00 | Mar 09 2026 | MAXIMUM | 95 BPM | 64 | MINIMUM | 58 | RESTING',
      // The upper part of each bar is visible.
      '02:00 64 0, 15:00 70 25',
      '15:00 | 70 - 95',
      'Tue. 0 71, Sun. 0 92',
      'heartRateKeepMonitor',
    ],
  ],
  [
    'blood oxygen',
    StatisticBloodOxygenScreenView,
    [
      'BLOOD OXYGEN | Day | Week | Month | Year | 96% | AVERAGE | 60 | 70 | 80 | 90 | 100 | 00:00 | 03:00 | ' +
        '06:00 | 09:00 | 12:00 | 15:00 | 18:00 | 21:00 | < 90% | >= 90% | Mar 09 2026 | MAXIMUM | 99% | ' +
        '88% | MINIMUM | 96% | AVERAGE | Active | ≥95% | Sleep | ≥90% | Needs attention | <90%',
      '02:00 91 (>= 90%), 02:30 88 (< 90%), 15:00 99 (>= 90%)',
      'Time: 15:00 | BLOOD OXYGEN: 99',
      'Tue. 71 (< 90%), Sun. 92 (>= 90%)',
      'bloodOxyKeepMonitor',
    ],
  ],
  [
    'stress',
    StatisticsStressScreenView,
    [
      'STRESS | Day | Week | Month | Year | 42 | STRESS | 0 | 20 | 40 | 60 | 80 | 100 | 00:00 | 03:00 | ' +
        '06:00 | 09:00 | 12:00 | 15:00 | 18:00 | 21:00 | < 80% | >= 80% | Mar 09 2026 | AVERAGE | 42 NORMAL | ' +
        '85 | MAXIMUM | 13 | MINIMUM | Percentages | REFERENCE VALUE | 25.0% | HIGH 80-99 | ' +
        '0.0% | MEDIUM 60-79 | 50.0% | NORMAL 30-59 | 25.0% | RELAXED 1-29 | ' +
        'Mild stress in daily life is an expected occurrence. You are effectively regulating daily stress.',
      '02:30 13 (< 80%), 15:00 85 (>= 80%), 16:00 33 (< 80%), 17:00 37 (< 80%)',
      'Time: 15:00 | STRESS: 85',
      'Tue. 71 (< 80%), Sun. 92 (>= 80%)',
      'autoPressureDetection',
    ],
  ],
])(
  'shows the %s of a day and a week, and opens the setting for monitoring',
  async (_, View, [text, chartValues, chartLabel, weekChartValues, settingRoute]) => {
    jest.spyOn(Iot.devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
    const responses: Record<string, string[]> = {
      heartRateDetect: ['01', '01'],
      oxygenDetect: ['02', '01'],
      pressureDetect: ['04', '01'],
    };
    // A setting that isn't listed above gets an empty response.
    jest
      .spyOn(Iot.devicesManager, 'getParamSetting')
      .mockImplementation(async (type) => responses[type] ?? []);
    const { navigate } = await openScreen(View);
    expect(getScreenText()).toBe(text);
    expect(getChartValues()).toBe(chartValues);
    // The chart is tapped while the day is still shown, because the labels of the week are
    // weekdays.
    expect(tapChart('15:00')).toBe(chartLabel);
    await tap('Week');
    expect(getChartValues()).toBe(weekChartValues);
    await tap('More');
    // Comparing the complete list of calls also proves that nothing else has opened a screen.
    expect(navigate.mock.calls).toEqual([[settingRoute, { isOpen: true }]]);
  },
);

describe('when the user selects a period', () => {
  interface StatisticsRequest {
    /** The type of the period, and a day of it. */
    period: string;
    /**
     * Without an average, the response is undefined, as for a period that has no records.
     */
    respond: (average?: number) => Promise<void>;
    fail: () => Promise<void>;
  }

  // The requests are in the order in which they were sent. Index 0 is the one from opening the
  // screen, which is why many checks skip it with slice(1).
  let requests: StatisticsRequest[];
  const getRequestedPeriods = () => requests.map(({ period }) => period);
  // Reads the text between the last tab and the next separator, without a percent sign: "Year |
  // 96% |" gives "96". A screen without a value gives "_".
  const getAverage = () => /Year \| (.+?)%? \|/.exec(getScreenText())?.[1];

  beforeEach(() => {
    requests = [];
    // The promise stays pending until a test calls respond or fail, so requests can overlap and
    // finish in a different order.
    requestStatistics.mockImplementation(
      ({ condition, date }) =>
        new Promise((resolve, reject) =>
          requests.push({
            period: `${condition} ${date}`,
            respond: (totalAvg) => {
              resolve(totalAvg && { total: { totalAvg }, blood_oxygen: [] });
              // Waiting here gives the screen time to process the response before the test reads
              // the text.
              return advanceTime();
            },
            fail: () => {
              reject(new Error('offline'));
              return advanceTime();
            },
          }),
        ),
    );
  });

  it('shows only the result of the latest request', async () => {
    await openScreen(StatisticBloodOxygenScreenView);
    // The label of the neighbouring day works as a button. The week then opens at the newest
    // record, 9 March, and not at the day shown before.
    await tap('Mar 08 2026', 'Week');
    expect(getRequestedPeriods()).toEqual(['days 2026-03-09', 'days 2026-03-08', 'weeks 2026-03-09']);
    // This response is out of date, so its 91 must not appear, and the screen stays faded while it
    // waits for the week.
    await requests[0]?.respond(91);
    expect([getAverage(), isFaded()]).toEqual(['_', true]);
    // The week is answered before the older request for 8 March, whose 92 arrives last and must
    // not replace the 93.
    await requests[2]?.respond(93);
    await requests[1]?.respond(92);
    expect([getAverage(), isFaded()]).toEqual(['93', false]);
  });

  it('sends no request for a tap on the selected tab, and opens the other tabs at the newest record', async () => {
    await openScreen(StatisticBloodOxygenScreenView);
    // Four taps lead to three requests: the first tap on "Day" does nothing because that tab is
    // selected. The second one returns to 9 March, although 8 March was shown before.
    await tap('Mar 08 2026', 'Day', 'Month', 'Day');
    expect(getRequestedPeriods().slice(1)).toEqual([
      'days 2026-03-08',
      'months 2026-03-09',
      'days 2026-03-09',
    ]);
    // The second tap follows immediately.
    fireEvent.click(findElement('Week'));
    // The tap on "Year" comes too soon after the one on "Week", so it causes a message and no
    // request.
    await tap('Year');
    expect(getRequestedPeriods().slice(4)).toEqual(['weeks 2026-03-09']);
    expect(getScreenText()).toMatch(/ \| Tapping too fast$/);
  });

  it('shows a message instead of a day in the future', async () => {
    await openScreen(StatisticBloodOxygenScreenView);
    // 10 March is today and can be requested even though the newest record is from the day before.
    // 11 March is in the future, so the list of requests doesn't grow.
    await tap('Mar 10 2026', 'Mar 11 2026');
    expect(getRequestedPeriods().slice(1)).toEqual(['days 2026-03-10']);
    expect(getScreenText()).toMatch(/\| Mar 10 2026 \| .* \| No more data$/);
  });

  it('shows the period that contains the day selected in the calendar, and the periods next to it', async () => {
    const { navigate, pop } = await openScreen(StatisticBloodOxygenScreenView);
    await tap('Year', '2026');
    const [route, params] = navigate.mock.lastCall ?? [];
    const { type, dateSelectCallBack } = params as DateSelectParams;
    expect([route, type]).toEqual(['dateSelect', DateType.dateType_year]);
    // The callback is called directly and not through a user event, so act is needed to apply the
    // state changes before the checks.
    act(() => dateSelectCallBack(new Date(2025, 1, 3)));
    expect(getRequestedPeriods().at(-1)).toBe('years 2025-02-03');
    expect(getScreenText()).toContain('| 2025 |');
    expect(getSelectedOptions()).toEqual(['Year']);
    // Moving to a neighbouring year requests its first day, whereas the calendar's choice above
    // keeps the selected day, 3 February.
    await tap('2024', '2025');
    expect(getRequestedPeriods().slice(-2)).toEqual(['years 2024-01-01', 'years 2025-01-01']);
    await tap('BACK');
    expect(pop).toHaveBeenCalledTimes(1);
  });

  // The rows use flights in both directions because a period kept as a point in time could move to
  // another date. Midnight on 8 March in Berlin is 15:00 on 7 March in Los Angeles, and midnight
  // on 1 February is still 31 January in London. The requested period and the label must stay the
  // same.
  it.each([
    ['a day', ['Mar 08 2026'], 'Europe/Berlin', 'America/Los_Angeles', 'days 2026-03-08', 'Mar 08 2026'],
    ['the newest day', [], 'America/Los_Angeles', 'Asia/Tokyo', 'days 2026-03-09', 'Mar 09 2026'],
    ['a month', ['Month', 'Feb 2026'], 'Europe/Berlin', 'Europe/London', 'months 2026-02-01', 'Feb 2026'],
  ])('still shows %s after a flight, with its new values', async (_, taps, from, to, period, label) => {
    setTimeZone(from);
    await openScreen(StatisticBloodOxygenScreenView);
    await tap(...taps);
    await requests.at(-1)?.respond(91);
    setTimeZone(to);
    appEvents.emit('TimeZoneUploaded');
    // The event sends the same period again, since the records of that day can differ in the new
    // time zone.
    expect(getRequestedPeriods().slice(-2)).toEqual([period, period]);
    await requests.at(-1)?.respond(92);
    expect(getAverage()).toBe('92');
    expect(getScreenText()).toContain(`| ${label} |`);
  });

  it('moves on to today if the shown day is tomorrow after a flight', async () => {
    // This moment is 00:40 on 10 March in Tokyo, but 08:40 on 9 March in Los Angeles. After the
    // flight, the shown day would lie in the future.
    jest.setSystemTime(new Date('2026-03-09T15:40Z'));
    setTimeZone('Asia/Tokyo');
    await openScreen(StatisticBloodOxygenScreenView, Date.now());
    await requests[0]?.respond(91);
    expect(getScreenText()).toContain('| Mar 10 2026 |');
    setTimeZone('America/Los_Angeles');
    act(() => appEvents.emit('TimeZoneUploaded'));
    await requests.at(-1)?.respond(92);
    expect([getRequestedPeriods().at(-1), getAverage()]).toEqual(['days 2026-03-09', '92']);
    expect(getScreenText()).toContain('| Mar 09 2026 |');
  });

  it('removes the values of a day if its records belong to another day after a flight', async () => {
    await openScreen(StatisticBloodOxygenScreenView);
    await requests[0]?.respond(91);
    appEvents.emit('TimeZoneUploaded');
    // The repeated request finds nothing, so the 91 from before the flight must disappear instead
    // of staying as an old value.
    await requests[1]?.respond();
    expect(getAverage()).toBe('_');
    expect(getScreenText()).toContain('| No data |');
  });

  it("removes the previous period's values and shows an error if the request fails", async () => {
    await openScreen(StatisticBloodOxygenScreenView);
    await requests[0]?.respond(91);
    await tap('Mar 08 2026');
    // The old value stays visible but faded while the request is pending. It is removed when the
    // request fails, because it belongs to 9 March and not to the selected day.
    expect([getAverage(), isFaded()]).toEqual(['91', true]);
    await requests[1]?.fail();
    expect([getAverage(), isFaded()]).toEqual(['_', false]);
    expect(getScreenText()).toMatch(/\| Network error$/);
  });

  it('sends a failed request again when the user taps the selected tab', async () => {
    await openScreen(StatisticBloodOxygenScreenView);
    await tap('Mar 08 2026');
    await requests[1]?.fail();
    // A tap on the selected tab normally sends nothing. After a failure it repeats the request for
    // the shown day, 8 March, and doesn't jump to the newest record.
    await tap('Day');
    await requests[2]?.respond(92);
    expect(getRequestedPeriods().slice(1)).toEqual(['days 2026-03-08', 'days 2026-03-08']);
    expect(getAverage()).toBe('92');
  });

  it.each([
    ['heart rates', StatisHeartRateScreenView],
    ['blood oxygen', StatisticBloodOxygenScreenView],
    ['stress', StatisticsStressScreenView],
  ])('shows a message if the period has no records of %s', async (_, View) => {
    await openScreen(View);
    // A screen may send more than one request for a period, so the loop answers them one after
    // another. It also reaches requests that are added while it runs.
    for (const request of requests) await request.respond();
    expect(getScreenText()).toMatch(/\| No data \| .* \| There is no data for the selected time$/);
  });
});
