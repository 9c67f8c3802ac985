/*
 * Tests how the heart rate screen combines two independent requests, one for the heart rates and
 * one for the resting heart rate. The cloud is mocked, and each answer has its own delay or fails.
 * Fake timers decide which answer arrives first, and the checks read the values from the text of
 * the rendered screen.
 */
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { mockRequest } from '../../cloud/testing';
import { appEvents } from '../../platform/events';
import '../chart/testing';
import type { StatisticsParams } from '../StatisticsModel';
import { StatisHeartRateScreenView } from './StatisHeartRateScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');

/**
 * 15 May 2024, as months count from 0. This is the day before the faked current date.
 */
const latestDate = new Date(2024, 4, 15, 9).getTime();
/**
 * Until a test calls `respondWith`, the cloud answers without data, and the screen shows "_" for
 * both values.
 */
const requestStatistics = mockRequest('_onQueryUserHeartRateStaticDatas', () => undefined);

beforeEach(() => jest.useFakeTimers({ now: new Date(2024, 4, 16, 12) }));

async function openScreen(params: Partial<StatisticsParams> = {}) {
  renderScreen(StatisHeartRateScreenView, { connectedMac: 'aa:bb', latestDate, ...params });
  await advanceTime();
}

/** Returns the average and the resting heart rate that the screen shows, and the toast. */
const getShownTexts = () => {
  // The toast is optional in the pattern. If the text doesn't match at all, the result is an empty
  // string, so a changed layout fails the checks.
  const [, average, restingRate, toast] =
    /Year \| (\S+) \| BPM \| .* \| (\S+) \| RESTING(?: \| (.*))?$/.exec(getScreenText()) ?? [];
  return [average, restingRate, toast].filter(Boolean).join(' | ');
};

interface RateResponse {
  /** The average heart rate in the response. If it's missing, the request fails. */
  rate?: number;
  delayMs?: number;
}

function respondWith(heartRate: RateResponse, restingRate: RateResponse): void {
  requestStatistics.mockImplementation(async ({ functionId }) => {
    // The function ID tells the two requests apart, because both use the same cloud method.
    const { rate: totalAvg, delayMs = 0 } = functionId === '218' ? restingRate : heartRate;
    await new Promise((resolve) => setTimeout(resolve, delayMs));
    // The error comes after the delay, so a failure can also arrive late.
    if (totalAvg === undefined) throw new Error('no network');
    // The empty list is needed: without `heart_rate`, the summary would be undefined, and the
    // average would be missing despite the total.
    return { total: { totalAvg }, heart_rate: [] };
  });
}

it('shows the heart rates and the resting heart rate as soon as each has loaded', async () => {
  respondWith({ rate: 70 }, { rate: 60, delayMs: 14_000 });
  await openScreen();
  expect(getShownTexts()).toBe('70 | _');
  await advanceTime(14_000);
  expect(getShownTexts()).toBe('70 | 60');
  // On the previous day, the resting heart rate arrives first.
  respondWith({ rate: 75, delayMs: 3000 }, { rate: 65 });
  await tap('May 14 2024');
  // The new resting heart rate of 65 is already there, but the screen keeps both values of the old
  // day until the heart rates of the new day arrive.
  expect(getShownTexts()).toBe('70 | 60');
  await advanceTime(3000);
  expect(getShownTexts()).toBe('75 | 65');
});

it('loads both again if there were none before the card on the home tab has received the first record', async () => {
  let resolveParams = () => {};
  const paramsPromise = new Promise<Partial<StatisticsParams>>((resolve) => {
    resolveParams = () => resolve({ latestDate });
  });
  await openScreen({ paramsPromise });
  expect(getShownTexts()).toBe('_ | _');
  // The answers must change before the parameters resolve, so that only the second loading finds
  // values.
  respondWith({ rate: 70 }, { rate: 60 });
  resolveParams();
  await advanceTime();
  expect(getShownTexts()).toBe('70 | 60');
});

it('keeps each value without a message if its automatic reload fails', async () => {
  respondWith({ rate: 70 }, { rate: 60 });
  await openScreen();
  // In the first round, only the resting heart rate fails. In the second, both fail, and the 71
  // from the first round must stay.
  for (const heartRate of [{ rate: 71 }, {}]) {
    respondWith(heartRate, {});
    appEvents.emit('RecordsUploaded');
    await advanceTime();
    expect(getShownTexts()).toBe('71 | 60');
  }
});

it('shows the heart rates without a message if only the resting heart rate cannot be loaded', async () => {
  respondWith({ rate: 70 }, {});
  await openScreen();
  expect(getShownTexts()).toBe('70 | _');
});

it('shows the first resting heart rate that arrives, even if records are uploaded in the meantime', async () => {
  respondWith({ rate: 70, delayMs: 3000 }, { rate: 60, delayMs: 3000 });
  await openScreen();
  await advanceTime(1500);
  appEvents.emit('RecordsUploaded');
  // Now 3000 ms have passed, so the first answers are due. A request sent at the upload could not
  // answer before 4500 ms.
  await advanceTime(1500);
  expect(getShownTexts()).toBe('70 | 60');
});
