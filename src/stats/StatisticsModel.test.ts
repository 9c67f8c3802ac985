import { createTestNavigation } from '../app/navigation/testing';
import { toastShort } from '../app/widgets/toast';
import { appEvents } from '../platform/events';
import { systemServices } from '../platform/systemServices';
import { functionStatistics } from './functionLog';
import { StatisHeartRateScreen } from './heartRate/StatisHeartRateScreen';
import { DateType } from './period/DateType';
import { dayToYear, StatisticsModel, type StatisticsParams, type StatisticsPeriod } from './StatisticsModel';

jest.mock('../app/widgets/toast', () => ({ toastShort: jest.fn() }));
jest.mock('./functionLog', () => ({ functionStatistics: jest.fn() }));

interface Question {
  period: StatisticsPeriod;
  answer: (figures?: string) => void;
  fail: () => void;
}

class TestStatistics extends StatisticsModel<string> {
  readonly questions: Question[] = [];

  protected query(period: StatisticsPeriod): Promise<string | undefined> {
    return new Promise((resolve, reject) => {
      this.questions.push({ period, answer: resolve, fail: reject });
    });
  }

  get asked() {
    return this.questions.map(({ period }) => `${period.condition} ${period.date}`);
  }
}

const latestDate = new Date(2024, 4, 15, 9).getTime();

const settled = () => jest.advanceTimersByTimeAsync(0);

function openPage() {
  const navigation = createTestNavigation({ connectedMac: 'aa:bb', latestDate });
  const page = new TestStatistics(navigation, dayToYear, {});
  page.onMount();
  jest.advanceTimersByTime(500);
  return { page, navigation };
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2024, 4, 16, 12) });
  jest.mocked(toastShort).mockClear();
});
afterEach(() => jest.useRealTimers());

it('draws the answer to the newest question only', async () => {
  const { page } = openPage();
  page.showPrevious();
  page._dateChangeSelect(1);
  expect(page.asked).toEqual(['days 2024-05-15', 'days 2024-05-14', 'weeks 2024-05-15']);
  const [first, second, third] = page.questions;
  first?.answer('first');
  await settled();
  expect(page.state.answer).toBeUndefined();
  third?.answer('third');
  second?.answer('second');
  await settled();
  expect(page.state).toMatchObject({
    isWaiting: false,
    answer: { figures: 'third', period: { type: DateType.dateType_week } },
  });
});

it('asks nothing for a tap on the chosen tab, and opens each other on the newest record', () => {
  const { page } = openPage();
  page.showPrevious();
  page._dateChangeSelect(0);
  page._dateChangeSelect(2);
  page._dateChangeSelect(0);
  expect(page.asked.slice(1)).toEqual(['days 2024-05-14', 'months 2024-05-15', 'days 2024-05-15']);
});

it('stops at today', () => {
  const { page } = openPage();
  page.showNext();
  page.showNext();
  expect(page.asked.slice(1)).toEqual(['days 2024-05-16']);
  expect(toastShort).toHaveBeenCalledWith('No more data');
});

it('shows the period that holds a picked day', () => {
  const { page, navigation } = openPage();
  page._dateChangeSelect(3);
  page.pickDate();
  const [route, params] = navigation.navigate.mock.lastCall ?? [];
  expect(route).toBe('dateSelect');
  (params as { dateSelectCallBack(date: Date): void }).dateSelectCallBack(new Date(2023, 1, 3));
  expect(page.asked.at(-1)).toBe('years 2023-02-03');
});

it('takes the figures of another period away when the cloud does not answer, and says so', async () => {
  const { page } = openPage();
  page.questions[0]?.answer('of the 15th');
  await settled();
  page.showPrevious();
  expect(page.state).toMatchObject({ isWaiting: true, answer: { figures: 'of the 15th' } });
  page.questions[1]?.fail();
  await settled();
  expect(page.state).toMatchObject({ isWaiting: false, answer: undefined });
  expect(toastShort).toHaveBeenCalledWith('Network error');
});

it('requests the period again when the network returns, if it has no data and no request is running', async () => {
  const onNetworkReturn = jest.spyOn(systemServices, 'onBackOnline');
  const { page } = openPage();
  const returnNetwork = () => onNetworkReturn.mock.lastCall?.[0]();
  returnNetwork();
  expect(page.questions).toHaveLength(1);
  page.questions[0]?.fail();
  await settled();
  returnNetwork();
  expect(page.asked).toEqual(['days 2024-05-15', 'days 2024-05-15']);
  page.questions[1]?.answer('of the 15th');
  await settled();
  expect(page.state).toMatchObject({ isWaiting: false, answer: { figures: 'of the 15th' } });
  returnNetwork();
  expect(page.questions).toHaveLength(2);
});

it('shows no message when a period is still empty after the network has returned', async () => {
  const onNetworkReturn = jest.spyOn(systemServices, 'onBackOnline');
  const { page } = openPage();
  page.questions[0]?.answer();
  await settled();
  expect(toastShort).toHaveBeenCalledTimes(1);
  onNetworkReturn.mock.lastCall?.[0]();
  page.questions[1]?.answer();
  await settled();
  expect(page.state).toMatchObject({ isWaiting: false, answer: { figures: undefined } });
  expect(toastShort).toHaveBeenCalledTimes(1);
});

it('asks for nothing before its card knows the watch', async () => {
  let tellCard = () => {};
  const paramsPromise = new Promise<Partial<StatisticsParams>>((resolve) => {
    tellCard = () => resolve({ connectedMac: 'cc:dd', latestDate });
  });
  const navigation = createTestNavigation<StatisticsParams>({ connectedMac: '', paramsPromise });
  const page = new TestStatistics(navigation, dayToYear, {});
  page.onMount();
  await jest.advanceTimersByTimeAsync(500);
  page._dateChangeSelect(1);
  expect([page.asked, page.state.isWaiting]).toEqual([[], true]);
  tellCard();
  await settled();
  expect(page.asked.at(-1)).toBe('weeks 2024-05-15');
  expect(navigation.params.connectedMac).toBe('cc:dd');
});

it('follows its card to the newest record, and says only then that there is none', async () => {
  const today = Date.now();
  for (const newest of [latestDate, today, undefined]) {
    let tellCard = () => {};
    const paramsPromise = new Promise<Partial<StatisticsParams>>((resolve) => {
      tellCard = () => resolve({ connectedMac: 'aa:bb', latestDate: newest });
    });
    const page = new TestStatistics(
      createTestNavigation({ connectedMac: 'aa:bb', paramsPromise }),
      dayToYear,
      {},
    );
    page.onMount();
    await jest.advanceTimersByTimeAsync(500);
    page.questions[0]?.answer();
    await settled();
    expect(toastShort).not.toHaveBeenCalled();
    tellCard();
    await settled();
    const askedAnew = newest ? [newest === today ? 'days 2024-05-16' : 'days 2024-05-15'] : [];
    expect(page.asked).toEqual(['days 2024-05-16', ...askedAnew]);
    expect(toastShort).toHaveBeenCalledTimes(newest ? 0 : 1);
  }
});

it('asks again for figures that it lacks when the cloud has got records', async () => {
  const { page } = openPage();
  for (const figures of [undefined, undefined, 'of the night']) {
    page.questions.at(-1)?.answer(figures);
    await settled();
    appEvents.emit('RecordsUploaded');
  }
  expect(page.state).toMatchObject({ isWaiting: false, answer: { figures: 'of the night' } });
  expect(page.questions).toHaveLength(3);
  // Once is enough.
  expect(toastShort).toHaveBeenCalledTimes(1);
  page.showPrevious();
  appEvents.emit('RecordsUploaded');
  page.questions.at(-1)?.answer();
  await settled();
  expect(page.asked.slice(3)).toEqual(['days 2024-05-14', 'days 2024-05-14']);
  expect(page.state.isWaiting).toBe(true);
});

it('keeps to itself that it has looked again in vain, also for the resting heart rate', async () => {
  jest.mocked(functionStatistics).mockResolvedValue(undefined);
  const page = new StatisHeartRateScreen(createTestNavigation({ connectedMac: 'aa:bb', latestDate }));
  page.onMount();
  await jest.advanceTimersByTimeAsync(700);
  expect(toastShort).toHaveBeenCalledTimes(1);
  jest.mocked(functionStatistics).mockRejectedValue(new Error('no network'));
  appEvents.emit('RecordsUploaded');
  await jest.advanceTimersByTimeAsync(200);
  expect(functionStatistics).toHaveBeenCalledTimes(4);
  expect(toastShort).toHaveBeenCalledTimes(1);
  const { isWaiting, answer, resting } = page.state;
  expect([isWaiting, answer?.period.date]).toEqual([false, '2024-05-15']);
  expect(resting?.period).toBe(answer?.period);
});

it('tells of a period without records', async () => {
  const { page } = openPage();
  page.questions[0]?.answer();
  await settled();
  expect(page.state.answer?.figures).toBeUndefined();
  expect(toastShort).toHaveBeenCalledWith('There is no data for the selected time');
});
