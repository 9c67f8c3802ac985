/*
 * Drives a `StatisticsModel` through loading, stepping, uploads and network failures, with the
 * test deciding when and how a request is answered. `TestStatistics` stores the resolvers of its
 * requests instead of asking a server, so a test can answer them late, out of order or not at all.
 * Requests are addressed by their index in sending order. Time is simulated, so after an answer
 * the test must let the pending promise callbacks run before it reads the state.
 */
import { createTestNavigation } from '../app/navigation/testing';
import { toastShort } from '../app/widgets/toast';
import { appEvents } from '../platform/events';
import {
  dayToYearTabs,
  StatisticsModel,
  type StatisticsParams,
  type StatisticsPeriod,
} from './StatisticsModel';
import { mockNetwork } from './testing';

// Jest moves this call above the imports, so the model gets the mock as well and its messages can
// be counted.
jest.mock('../app/widgets/toast', () => ({ toastShort: jest.fn() }));

interface SummaryRequest {
  period: StatisticsPeriod;
  respond: (summary?: string) => void;
  fail: () => void;
}

class TestStatistics extends StatisticsModel<string> {
  readonly requests: SummaryRequest[] = [];

  /**
   * Leaves the promise open until the test calls `respond` or `fail`. Calling `respond()` without
   * a value stands for a period without records.
   */
  protected requestSummary(period: StatisticsPeriod): Promise<string | undefined> {
    return new Promise((resolve, reject) => {
      this.requests.push({ period, respond: resolve, fail: reject });
    });
  }

  get requestedPeriods() {
    return this.requests.map(({ period }) => `${period.condition} ${period.date}`);
  }
}

/**
 * Months count from 0, so this is 15 May 2024 at 09:00. The simulated clock starts at noon on 16
 * May, which keeps the newest record's day apart from today.
 */
const latestDate = new Date(2024, 4, 15, 9).getTime();

/**
 * Advances the clock by nothing, but lets promise callbacks run, so that answers reach the model's
 * state.
 */
const waitForUpdates = () => jest.advanceTimersByTimeAsync(0);

function openScreen() {
  const navigation = createTestNavigation({ connectedMac: 'aa:bb', latestDate });
  const model = new TestStatistics(navigation, dayToYearTabs, {});
  model.onMount();
  // The model sends its first request 500 ms after mounting. It becomes `requests[0]`, for the
  // 15th.
  jest.advanceTimersByTime(500);
  return { model };
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2024, 4, 16, 12) });
});

it('requests the period again when the network returns after a failure', async () => {
  const returnNetwork = mockNetwork();
  const { model } = openScreen();
  model.requests[0]?.fail();
  await waitForUpdates();
  returnNetwork();
  expect(model.requestedPeriods).toEqual(['days 2024-05-15', 'days 2024-05-15']);
  model.requests[1]?.respond('of the 15th');
  await waitForUpdates();
  expect(model.state).toMatchObject({ isLoading: false, result: { summary: 'of the 15th' } });
});

it('does not wait for a request that was lost before the network returned', async () => {
  const returnNetwork = mockNetwork();
  const { model } = openScreen();
  model.showPrevious();
  // The requests for the 15th and the 14th are both unanswered here. Only the selected 14th may be
  // requested again.
  returnNetwork();
  // The user has left the first day, so nobody needs it any more.
  expect(model.requestedPeriods).toEqual(['days 2024-05-15', 'days 2024-05-14', 'days 2024-05-14']);
  model.requests[2]?.respond('of the 14th');
  await waitForUpdates();
  model.requests[1]?.fail();
  await waitForUpdates();
  expect(model.state).toMatchObject({ isLoading: false, result: { summary: 'of the 14th' } });
  expect(toastShort).not.toHaveBeenCalled();
});

it('shows no message when a period is still empty after the network has returned', async () => {
  const returnNetwork = mockNetwork();
  const { model } = openScreen();
  model.requests[0]?.respond();
  await waitForUpdates();
  expect(toastShort).toHaveBeenCalledTimes(1);
  returnNetwork();
  model.requests[1]?.respond();
  await waitForUpdates();
  expect(model.state).toMatchObject({ isLoading: false, result: { summary: undefined } });
  expect(toastShort).toHaveBeenCalledTimes(1);
});

it("sends no request until the card on the home tab has passed the watch's MAC address", async () => {
  let resolveParams = () => {};
  const paramsPromise = new Promise<Partial<StatisticsParams>>((resolve) => {
    resolveParams = () => resolve({ connectedMac: 'cc:dd', latestDate });
  });
  const navigation = createTestNavigation<StatisticsParams>({ connectedMac: '', paramsPromise });
  const model = new TestStatistics(navigation, dayToYearTabs, {});
  model.onMount();
  await jest.advanceTimersByTimeAsync(500);
  // Selecting the week tab sets the loading state, but `loadPeriod` returns before sending,
  // because the MAC address is still empty and the card's parameters are pending.
  model._dateChangeSelect(1);
  expect([model.requestedPeriods, model.state.isLoading]).toEqual([[], true]);
  resolveParams();
  await waitForUpdates();
  // No record date was known at first, so the screen stood on today, the 16th. As the user has
  // picked no other date, the arriving one moves it to the 15th, now in the week tab.
  expect(model.requestedPeriods.at(-1)).toBe('weeks 2024-05-15');
  expect(navigation.params.connectedMac).toBe('cc:dd');
});

it('shows that there is no data only after the card on the home tab has passed the date of the newest record', async () => {
  const today = Date.now();
  // Another date, the same date, and none at all. In the last two cases the screen stays on the
  // 16th, and the empty result alone makes the model ask again.
  for (const latestRecordDate of [latestDate, today, undefined]) {
    let resolveParams = () => {};
    const paramsPromise = new Promise<Partial<StatisticsParams>>((resolve) => {
      resolveParams = () => resolve({ connectedMac: 'aa:bb', latestDate: latestRecordDate });
    });
    const model = new TestStatistics(
      createTestNavigation({ connectedMac: 'aa:bb', paramsPromise }),
      dayToYearTabs,
      {},
    );
    model.onMount();
    await jest.advanceTimersByTimeAsync(500);
    model.requests[0]?.respond();
    await waitForUpdates();
    // An empty answer is not final while `paramsPromise` is pending, so the model keeps quiet.
    expect(toastShort).not.toHaveBeenCalled();
    resolveParams();
    await waitForUpdates();
    const expectedPeriod = latestRecordDate === latestDate ? 'days 2024-05-15' : 'days 2024-05-16';
    expect(model.requestedPeriods).toEqual(['days 2024-05-16', expectedPeriod]);
    expect(toastShort).not.toHaveBeenCalled();
    model.requests[1]?.respond();
    await waitForUpdates();
    expect(toastShort).toHaveBeenCalledTimes(1);
    jest.mocked(toastShort).mockClear();
  }
});

it('requests the period again after each upload, without a loading state or further messages', async () => {
  const { model } = openScreen();
  const shownSummaries: (string | undefined)[] = [];
  for (const summary of [undefined, undefined, 'of the night', 'failure', 'of the day']) {
    // The upload in each round is expected to send another request, so `at(-1)` is the one that
    // the next summary answers. The failed round must leave 'of the night' in place.
    if (summary === 'failure') model.requests.at(-1)?.fail();
    else model.requests.at(-1)?.respond(summary);
    await waitForUpdates();
    appEvents.emit('RecordsUploaded');
    expect(model.state.isLoading).toBe(false);
    shownSummaries.push(model.state.result?.summary);
  }
  expect(shownSummaries).toEqual([undefined, undefined, 'of the night', 'of the night', 'of the day']);
  expect(new Set(model.requestedPeriods)).toEqual(new Set(['days 2024-05-15']));
  // The message about missing data appears only once.
  expect(toastShort).toHaveBeenCalledTimes(1);
});

// Request 0 is the user's own. The others are repetitions after uploads. Each response starts with its request.
it.each([
  [
    'shows the first response, and then only the latest one',
    ['1 55', '0 50', '2 60', '3 70'],
    ['55', '70'],
    [],
  ],
  ['waits for the own response after a repeated request has failed', ['3 failure', '0 55'], ['55'], []],
  ['reports no failure after a repeated request has found values', ['1 55', '0 failure'], ['55'], []],
  ['keeps the values if a repeated request finds nothing', ['0 55', '3 nothing'], ['55'], []],
  ['reports only its own failure', ['0 failure', '1 failure', '3 55'], ['55'], ['Network error']],
  [
    'reports an empty result only once',
    ['0 nothing', '1 nothing', '2 failure', '3 55'],
    ['55'],
    ['There is no data for the selected time'],
  ],
])("repeats the user's request after uploads: %s", async (_, responses, expectedValues, expectedToasts) => {
  const { model } = openScreen();
  // Request 0 is still unanswered, so the three uploads leave requests 0 to 3 open at once.
  for (let upload = 0; upload < 3; upload++) appEvents.emit('RecordsUploaded');
  const shownValues = new Set<string>();
  for (const response of responses) {
    const [requestIndex, value] = response.split(' ');
    const request = model.requests[Number(requestIndex)];
    if (value === 'failure') request?.fail();
    else request?.respond(value === 'nothing' ? undefined : value);
    await waitForUpdates();
    // Reading the state after each response also catches a value that a later response replaces.
    // The set keeps the order of first appearance and drops repetitions.
    if (model.state.result?.summary) shownValues.add(model.state.result.summary);
  }
  expect([...shownValues]).toEqual(expectedValues);
  expect(model.state).toMatchObject({ isLoading: false, result: { summary: expectedValues.at(-1) } });
  expect(jest.mocked(toastShort).mock.calls.flat()).toEqual(expectedToasts);
});

it('shows the first values that arrive, even if records are uploaded while a period is loading', async () => {
  const { model } = openScreen();
  appEvents.emit('RecordsUploaded');
  appEvents.emit('RecordsUploaded');
  const [first, second, third] = model.requests;
  first?.respond('of the night');
  await waitForUpdates();
  expect(model.state).toMatchObject({ isLoading: false, result: { summary: 'of the night' } });
  third?.respond('of the day');
  second?.respond('of the morning');
  await waitForUpdates();
  expect(model.state.result?.summary).toBe('of the day');

  // The user has selected another day in the meantime.
  model.showPrevious();
  appEvents.emit('RecordsUploaded');
  model.showPrevious();
  // Request 3 is the one for the 14th, which the user has already left for the 13th. Its answer
  // must not end the loading state.
  model.requests[3]?.respond('of the 14th');
  await waitForUpdates();
  expect(model.state).toMatchObject({ isLoading: true, result: { summary: 'of the day' } });
});
