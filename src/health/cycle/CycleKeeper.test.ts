/*
 * Checks that the watch, the cloud, the phone's reminders and its stored marks agree after changes
 * from any side, including late, refused and lost answers. The tests drive the real calendar and
 * reminder pages against a fake watch, and then compare the page's state, the watch's config, the
 * uploads and the messages to the user. Time is faked, so answers, retries and delays proceed only
 * while a test advances the clock. What a page changes passes through the keeper that pages of the
 * same user and watch share.
 */
import { VmMotionMonitoringAccess } from '../../cloud/access/VmMotionMonitoringAccess';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { setToastHandler } from '../../platform/showToast';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { datesOf, unsetCycle, watchDate } from './cycleConfig';
import { fetchCycle } from './cycleServices';
import { type Day, dateToDay, dayToDate, today } from './days';
import { events, FemaleHealthNotifyScreen } from './FemaleHealthNotifyScreen';
import { loadMarks } from './storedMarks';
import { FakeWatch, openCalendar, Surroundings } from './testing';

/**
 * Also lets pending promises continue between timers, so a chain of reads and writes without long
 * delays completes within one call.
 */
const wait = (ms = 100) => jest.advanceTimersByTimeAsync(ms);
const told: string[] = [];
setToastHandler((text) => told.push(text));

let around: Surroundings;
let watch: FakeWatch;
/** Each test has a user of its own. */
let userId = 100;

// A new user ID makes `cycleKeeper` create a new keeper, since the latest one outlives a test, and
// keeps stored marks apart. `told` is emptied in place because the toast handler holds on to this
// array.
beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 4, 20, 12) });
  around = new Surroundings();
  watch = new FakeWatch();
  around.watches.aa = watch;
  userId++;
  told.length = 0;
});

const day = (month: number, date: number) => dateToDay(new Date(2026, month - 1, date));
/**
 * A newly marked period lasts five days, both ends included: one that starts on 1 May ends on 5
 * May.
 */
const period = (month: number, date: number) => ({
  startDate: day(month, date),
  endDate: day(month, date) + 4,
});

/**
 * The clicks follow each other without a pause, so a later day is marked while the write of an
 * earlier one may still be under way.
 */
async function mark(screen: ReturnType<typeof openCalendar>, ...days: Day[]) {
  for (const each of days) {
    screen.selectDay(each);
    screen._onRecordButtonClick();
  }
  await wait();
}

it('keeps the whole history when a second watch is set up, and tells it the latest mark with the next write', async () => {
  const screen = openCalendar(userId);
  await mark(screen, day(4, 2), day(5, 1));
  screen.onUnmount();

  const second = new FakeWatch();
  around.watches.bb = second;
  const other = openCalendar(userId, 'bb');
  await wait();
  expect(other.state.cycle.marks).toEqual([period(4, 2), period(5, 1)]);
  expect(around.uploads.at(-1)?.femaleRecentTime).toBe(String(dayToDate(day(5, 1)).getTime()));

  // The switch itself changes no mark, but a write sends the whole config, and the latest mark
  // goes along with it.
  new FemaleHealthNotifyScreen({ params: { mac: 'bb', userId } } as never)._onWatchSwitchChange(true);
  await wait();
  expect(datesOf(second.config).mark).toEqual(period(5, 1));
  other.onUnmount();
});

it('keeps periods on their days when the phone travels, in the open calendar and in the cloud', async () => {
  setTimeZone('Pacific/Auckland');
  const screen = openCalendar(userId);
  await mark(screen, day(5, 1));
  // Midnight of 1 May in Auckland is 8:00 on 30 April in New York. A mark kept as a mere timestamp
  // would move to the day before.
  setTimeZone('America/New_York');
  expect(screen.state.cycle.marks).toEqual([period(5, 1)]);
  screen.onUnmount();
  const there = openCalendar(userId);
  await wait();
  expect(there.state.cycle.marks).toEqual([period(5, 1)]);
  expect(around.uploads.at(-1)?.femaleRecentTime).toBe(String(new Date(2026, 4, 1).getTime()));
  there.onUnmount();
  setTimeZone(defaultTimeZone);
});

it('takes back on the phone what is taken back on the watch, and nothing else', async () => {
  const screen = openCalendar(userId);
  await mark(screen, day(3, 5), day(4, 2), day(5, 1));
  // Zero dates mean that the watch has no mark now. The mark last exchanged with it was 1 May, so
  // that one goes, while the older ones, which the watch no longer holds, stay.
  watch.change({ cycleMarkStartDate: '0', cycleMarkEndDate: '0' });
  await wait();
  expect(screen.state.cycle.marks).toEqual([period(3, 5), period(4, 2)]);
  expect(around.uploads.at(-1)?.femaleRecentTime).toBe(String(dayToDate(day(4, 2)).getTime()));
  screen.onUnmount();
});

it('has stored a period before the watch has answered', async () => {
  const screen = openCalendar(userId);
  await wait();
  watch.delay = () => 5000;
  await mark(screen, day(5, 1));
  expect(await loadMarks(userId)).toEqual([period(5, 1)]);
  await wait(5000);
  // The earlier period is added last, but the stored list stays in order of date. Code that takes
  // the last mark as the latest relies on this.
  await mark(screen, day(4, 2));
  expect(await loadMarks(userId)).toEqual([period(4, 2), period(5, 1)]);
  watch.mood = 'refuses';
  await wait(30_000);
  screen.onUnmount();
});

it('tells the cloud again what it has not taken, and asks it nothing before', async () => {
  around.isCloudDown = true;
  const ask = jest
    .spyOn(VmMotionMonitoringAccess.prototype, '_onGetWomenHealthData')
    .mockImplementation((_, onSuccess) => onSuccess?.({ code: 2000 } as never));
  const screen = openCalendar(userId);
  await mark(screen, day(5, 1));
  // Both have to run together: if `fetchCycle` waits for a timer, awaiting it alone would never
  // end, because nothing would advance the clock.
  await Promise.all([fetchCycle(), wait(1000)]);
  around.isCloudDown = false;
  expect([around.uploads.length, ask.mock.calls.length]).toEqual([0, 0]);
  await wait(60_000);
  expect(around.uploads).toEqual([
    expect.objectContaining({ femaleRecentTime: String(dayToDate(day(5, 1)).getTime()) }),
  ]);
  await fetchCycle();
  expect(ask).toHaveBeenCalledTimes(1);
  screen.onUnmount();
});

it('turns to the new day, unless another one is being looked at', () => {
  const screen = openCalendar(userId);
  // Months count from zero here, so 5 is June, and `turn(1)` moves from 31 May to 1 June. The
  // selection follows only if it was on the day that has ended, which 10 May isn't in the second
  // call.
  const turn = (date: number) => {
    jest.setSystemTime(new Date(2026, 5, date));
    appEvents.emit('NewDay', { before: new Date(2026, 5, date - 1).getTime() });
    return screen.state;
  };
  screen.selectDay(day(5, 31));
  expect(turn(1)).toMatchObject({ month: 5, selectedDay: day(6, 1) });
  screen.selectDay(day(5, 10));
  expect(turn(2).selectedDay).toBe(day(5, 10));
  screen.onUnmount();
});

it('never shows the marks to the next user', async () => {
  const screen = openCalendar(userId);
  await mark(screen, day(5, 1));
  screen.onUnmount();
  // Without a fresh config, the watch itself would tell the first user's mark, and the test
  // couldn't show whether the phone had leaked it.
  watch.config = new FakeWatch().config;
  const next = openCalendar(++userId);
  await wait();
  expect(next.state.cycle.marks).toEqual([]);
  next.onUnmount();
});

it('tells the cloud nothing in the name of who has signed in before the watch has answered', async () => {
  const screen = openCalendar(userId);
  await mark(screen, day(5, 1));
  const { length } = around.uploads;
  watch.delay = () => 5000;
  watch.change({ cyclePeriod: 30 });
  await wait();
  // The read is still waiting for the watch when the session changes. The keeper passes on the
  // session it was created with, so its late upload can be told apart from the new user's.
  startUserSession();
  await wait(5000);
  expect(around.uploads).toHaveLength(length);
  screen.onUnmount();
});

it('writes nothing anywhere before the watch has told its part', async () => {
  watch.mood = 'refuses';
  const before = watch.config;
  const screen = openCalendar(userId);
  await wait();
  await mark(screen, day(5, 1));
  // One message covers both failures: the user hears of the mark that wasn't taken, but not of the
  // failed read on opening.
  expect(told).toEqual(['Syncing failed']);
  expect([watch.config, around.uploads, screen.state.cycle.marks]).toEqual([before, [], []]);
  screen.onUnmount();
});

it('keeps the marks when the watch tells nonsense', async () => {
  const screen = openCalendar(userId);
  await mark(screen, day(5, 1));
  watch.change({ cycleMarkStartDate: 'soon' });
  await wait();
  expect(screen.state.cycle.marks).toEqual([period(5, 1)]);
  // Lengths of zero are replaced by the usual ones. Otherwise the period marked next wouldn't get
  // its five days.
  watch.change({ cycleMarkStartDate: watchDate(day(5, 1)), period: 0, cyclePeriod: 0 });
  await mark(screen, day(5, 20));
  expect(screen.state.cycle.marks).toEqual([period(5, 1), period(5, 20)]);
  screen.onUnmount();
});

it('tells the cloud of a period that a new watch has taken without saying so', async () => {
  watch.config = { ...unsetCycle };
  const screen = openCalendar(userId);
  await wait();
  // The write fails although the config has changed. The keeper still remembers what it sent, and
  // a read that finds the same latest mark on the watch counts it as arrived.
  watch.mood = 'takes, but fails to say so';
  await mark(screen, day(5, 1));
  expect(screen.state.cycle.marks).toEqual([period(5, 1)]);
  expect(around.uploads.at(-1)?.femaleRecentTime).toBe(String(dayToDate(day(5, 1)).getTime()));
  screen.onUnmount();
});

it('tells the cloud nothing of a reminder that a watch without settings refuses', async () => {
  watch.config = { ...unsetCycle };
  const screen = openCalendar(userId);
  await wait();
  // A change to the watch's reminders doesn't reach the cloud, so there is nothing to correct
  // there after the refusal either.
  jest.spyOn(Iot.devicesManager, 'setFemaleCycleConfig').mockRejectedValueOnce(new Error());
  new FemaleHealthNotifyScreen({ params: { mac: 'aa', userId } } as never)._onWatchSwitchChange(true);
  await wait();
  expect([told, around.uploads]).toEqual([['Syncing failed'], []]);
  screen.onUnmount();
});

it('takes back what the watch refuses, in the cloud as well', async () => {
  const screen = openCalendar(userId);
  await mark(screen, day(4, 2));
  // The cloud hears of 1 May before the watch refuses it. Taking it back therefore needs another
  // upload, which names 2 April again.
  const write = jest.spyOn(Iot.devicesManager, 'setFemaleCycleConfig').mockRejectedValueOnce(new Error());
  await mark(screen, day(5, 1));
  expect(write).toHaveBeenCalled();
  expect(told).toEqual(['Syncing failed']);
  expect(screen.state.cycle.marks).toEqual([period(4, 2)]);
  expect(await loadMarks(userId)).toEqual([period(4, 2)]);
  expect(around.uploads.at(-1)?.femaleRecentTime).toBe(String(dayToDate(day(4, 2)).getTime()));
  screen.onUnmount();
});

it('invents no period as long as the user has set none', async () => {
  watch.config = { ...watch.config, notifySwitch: true, cycleStartDate: '0' };
  const screen = openCalendar(userId);
  await wait();
  new FemaleHealthNotifyScreen({ params: { mac: 'aa', userId } } as never)._onWatchSwitchChange(false);
  await wait();
  expect(watch.config).toMatchObject({ notifySwitch: false, cycleStartDate: '0' });
  // The single upload comes from the first read. Zero stands for no period, and must not turn into
  // a date on the way.
  expect(around.uploads).toEqual([expect.objectContaining({ femaleRecentTime: '0', femaleEndTime: '0' })]);
  screen.onUnmount();
});

it('reminds on the phone only while both switches are on, of what is predicted by then', async () => {
  const screen = openCalendar(userId);
  await wait();
  const reminders = new FemaleHealthNotifyScreen({ params: { mac: 'aa', userId } } as never);
  reminders._onPhoneSwitchChange(true);
  await mark(screen, today());
  expect(around.reminders).toMatchObject({
    notifySwitch: true,
    cycleMarkStartDate: watchDate(day(5, 20)),
    cycleStartNotifyBefore: 3,
  });
  // The phone's reminders carry a switch of their own, so turning them on must leave the watch's
  // switch off.
  expect(watch.config.notifySwitch).toBe(false);

  watch.change({ isPredictionOpen: false });
  await wait();
  expect(around.reminders).toBeUndefined();
  watch.change({ isPredictionOpen: true });
  await wait();
  expect(around.reminders).toBeDefined();
  reminders._onPhoneSwitchChange(false);
  await wait();
  expect(around.reminders).toBeUndefined();
  expect(DataCache.getInstance().femaleHealthPhoneNotifyConfig.isPhoneNotifyOpen).toBe(false);
  screen.onUnmount();
});

it('keeps what the phone has planned when a day is changed before the watch has answered', async () => {
  const screen = openCalendar(userId);
  await wait();
  const change = (mac: string) => new FemaleHealthNotifyScreen({ params: { mac, userId } } as never);
  change('aa')._onPhoneSwitchChange(true);
  await wait();
  screen.onUnmount();
  const reminders = change('bb');
  // No calendar has read this watch yet, so its keeper has no answer to plan with. The plan with 3
  // days stays until the calendar opens and the watch answers, and only then changes to 5.
  reminders._onSettingItemClick('phone', events[0]);
  reminders._onChangeValue('5');
  await wait();
  expect(around.reminders).toMatchObject({ cycleStartNotifyBefore: 3 });
  openCalendar(userId, 'bb').onUnmount();
  await wait();
  expect(around.reminders).toMatchObject({ cycleStartNotifyBefore: 5 });
  reminders._onPhoneSwitchChange(false);
});
