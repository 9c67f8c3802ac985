/*
 * Tests opening the rows behind "More" and the ringing of FindDeviceScreen without rendering
 * anything. The native calls are replaced by spies, navigation by a test double, and messages are
 * collected in one shared mock. Most checks compare the routes that were opened, in order. Some
 * tests wait briefly in real time, while those about slow or silent watches move a fake clock, so
 * each has to leave real timers behind.
 */
import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import { WatchAppearanceType } from '../../../device/enumerations';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { openRow, rowTap } from '../settingRow';
import { FindDeviceScreen } from './FindDeviceScreen';
import { moreRowsOf } from './moreRows';

const { devicesManager } = Iot;
const told = jest.fn();
/**
 * Waits 5 ms of real time so that pending promises can finish. Under fake timers it would hang
 * until the clock is advanced.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

const { square1, square2 } = WatchAppearanceType;
/**
 * Only the user id is filled in; the cast stands in for the rest of the login data.
 */
const login = { userVO: { userId: 7 } } as Parameters<typeof rowTap>[2];

beforeEach(() => {
  // The mock is shared by the whole file, so messages from an earlier test must not count in the
  // next.
  told.mockReset();
  onToast(told);
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
});
afterEach(() => jest.restoreAllMocks());

// Each case names the model, the row, the native call to fake, its answer and the routes expected.
// An empty list means that no screen opens. Note that "07" blocks brightScreen but still opens the
// workout page.
it.each([
  ['the first model rings at once', square1, 'find_device', 'findDevice', '1', []],
  ['the second has a page for it', square2, 'find_device', 'findDevice', '1', ['findDeviceScreen']],
  ['a value that nobody knows is not shown as off', square2, 'brightScreen', 'getParamSetting', '["07"]', []],
  ['what was never set is off', square2, 'brightScreen', 'getParamSetting', 'null', ['brightScreen']],
  [
    'workouts are noticed only where the watch says so',
    square2,
    'workout_detect',
    'queryWorkoutDetect',
    '["07"]',
    ['workoutDetectScreen'],
  ],
] as const)('opens what lies behind "More": %s', async (_, pid, type, operation, answer, routes) => {
  // The listed calls have different result types, so the cast lets one line fake them all.
  jest.spyOn(devicesManager, operation).mockResolvedValue(answer as never);
  const navigation = createTestNavigation();
  const row = moreRowsOf(pid).find((each) => each.type === type);
  if (row) await openRow(row, rowTap(navigation, { mac: 'aa11', pid }, login));
  expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(routes);
});

it('opens only the row that was tapped last while the watch takes its time', async () => {
  jest.spyOn(devicesManager, 'getParamSetting').mockImplementation(async () => {
    await settle();
    return '["01"]';
  });
  const navigation = createTestNavigation();
  const tap = (type: string) => {
    const row = moreRowsOf(square2).find((each) => each.type === type);
    return row && openRow(row, rowTap(navigation, { mac: 'aa11', pid: square2 }, login));
  };
  // Both taps start before either is awaited. The first still waits 5 ms for its value when the
  // second is made, and its late answer must no longer open a screen.
  await Promise.all([tap('brightScreen'), tap('find_device')]);
  expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(['findDeviceScreen']);
});

describe('with a watch that takes 14 s for each answer', () => {
  const navigation = createTestNavigation();
  // setTimeout hands its third argument to the callback, so the promise resolves with the answer.
  const slow = <Answer>(answer: Answer) => new Promise<Answer>((done) => setTimeout(done, 14_000, answer));
  const tap = () => {
    const row = moreRowsOf(square2).find(({ type }) => type === 'brightScreen');
    if (row) void openRow(row, rowTap(navigation, { mac: 'aa11', pid: square2 }, login));
  };

  // Runs after the outer beforeEach, so isDeviceConnect is already a spy and only needs a slower
  // answer. The navigation is shared by this group, hence the clearing.
  beforeEach(() => {
    jest.useFakeTimers();
    navigation.navigate.mockClear();
    jest.mocked(devicesManager.isDeviceConnect).mockImplementation(() => slow(true));
    jest.spyOn(devicesManager, 'getParamSetting').mockImplementation(() => slow('["01"]'));
  });
  afterEach(() => jest.useRealTimers());

  it('opens a row after one wait, however often it is tapped', async () => {
    for (let taps = 0; taps < 10; taps++) {
      tap();
      await jest.advanceTimersByTimeAsync(1000);
    }
    // The connection check and the read take 14 s each, 28 s together. The ten taps used up 10 s,
    // so 18 s more reach exactly the end of the first tap's wait.
    await jest.advanceTimersByTimeAsync(18_000);
    expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(['brightScreen']);
  });

  it.each(['opens', 'says'])('%s nothing once the user has gone on to another page', async (what) => {
    // This read never settles, so a message about the failure is all that could still appear.
    if (what === 'says') jest.mocked(devicesManager.getParamSetting).mockReturnValue(new Promise(() => {}));
    tap();
    // At 20 s the connection check has answered (14 s) and the read is still open (due at 28 s).
    // The user leaves in between, and the second 20 s go past the read's answer.
    await jest.advanceTimersByTimeAsync(20_000);
    navigation.emit('didBlur');
    await jest.advanceTimersByTimeAsync(20_000);
    expect([navigation.navigate.mock.calls, told.mock.calls]).toEqual([[], []]);
  });
});

it('stops the ringing when the user leaves, also when the watch had yet to begin', async () => {
  jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
  const stop = jest.spyOn(devicesManager, 'stopFindDevice').mockResolvedValue(1);
  // The first round lets the watch answer before the screen closes; the second closes it almost at
  // once, while the start may still be under way.
  for (const wait of [settle, async () => {}]) {
    const screen = new FindDeviceScreen('aa11');
    screen.onMount();
    screen.toggle();
    await wait();
    screen.onUnmount();
    // Leaves time for a stop that is sent only after the screen has closed.
    await settle();
  }
  expect(stop).toHaveBeenCalledTimes(2);
});

it.each([
  ['findDevice', []],
  ['stopFindDevice', [[Strings('device_gallery_error')]]],
] as const)('tells who has left only that the watch rings on: no answer to %s', async (silent, texts) => {
  jest.useFakeTimers();
  jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
  // Has to follow the line above: when findDevice is the silent call, this replaces the answer
  // just set.
  jest.spyOn(devicesManager, silent).mockReturnValue(new Promise(() => {}));
  const screen = new FindDeviceScreen('aa11');
  screen.onMount();
  screen.toggle();
  await jest.advanceTimersByTimeAsync(1000);
  // Drops what was said while the screen was open, so only messages after leaving are compared.
  told.mockReset();
  screen.onUnmount();
  await jest.advanceTimersByTimeAsync(20_000);
  // Comes before the check, so a failed expectation can't leave the fake clock to later tests.
  jest.useRealTimers();
  expect(told.mock.calls).toEqual(texts);
});
