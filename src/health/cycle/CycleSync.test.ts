/*
 * Checks that a marked period ends up the same in the calendar, the watch, the phone's storage,
 * the cloud and the phone's reminders, even when one of them is slow, fails or changes on its own.
 * The tests call the screen models directly, without rendering, and then compare the screen state
 * with what the fakes received. Delays run on a fake clock, so a test decides which answer comes
 * first by setting a delay and advancing the time in steps.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { onToast } from '../../app/widgets/testing';
import { VmMotionMonitoringAccess } from '../../cloud/access/VmMotionMonitoringAccess';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { formatDate } from '../../platform/dates/calendar';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { dayToWatchDate, defaultCycleConfig, parseWatchDays } from './cycleConfig';
import { requestCycle, uploadPendingCycle } from './cycleServices';
import { dateToEpochDay, type EpochDay, epochDayToDate, getCurrentEpochDay } from './epochDays';
import { FemaleHealthNotifyScreen, reminderEvents } from './FemaleHealthNotifyScreen';
import { loadMarks } from './storedMarks';
import { FakeEnvironment, FakeWatch, openCycleCalendar } from './testing';

/**
 * The async variant also runs promise callbacks between timers, which chains of awaited requests
 * need in order to move on.
 */
const advanceTime = (ms = 100) => jest.advanceTimersByTimeAsync(ms);
const toasts: string[] = [];

let environment: FakeEnvironment;
let watch: FakeWatch;
/** Each test uses a new user. */
let userId = 100;

// The fake clock comes first, so that everything created afterwards uses it. The cached user
// records are reset as well, since a new user ID alone would not clear them.
beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 4, 20, 12) });
  environment = new FakeEnvironment();
  watch = new FakeWatch();
  environment.watches.aa = watch;
  userId++;
  DataCache.getInstance().resetUserRecords();
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});

/**
 * Takes months from 1, unlike Date: getDay(5, 1) is 1 May.
 */
const getDay = (month: number, date: number) => dateToEpochDay(new Date(2026, month - 1, date));
/**
 * The end day is included, so + 4 gives five days: 1 May until 5 May.
 */
const createPeriod = (month: number, date: number) => ({
  startDate: getDay(month, date),
  endDate: getDay(month, date) + 4,
});

/**
 * Taps the record button for each day, which marks a period or removes the one that is there. The
 * clock stands still within the loop, so without clearing the touch filter the second day would
 * count as a double tap.
 */
async function toggleDays(screen: ReturnType<typeof openCycleCalendar>, ...days: EpochDay[]) {
  for (const selectedDay of days) {
    TouchFilter.timeMap.clear();
    screen.selectDay(selectedDay);
    screen._onRecordButtonClick();
  }
  await advanceTime();
}

it('keeps all marks when a second watch is set up, and sends the latest one to it with the next write', async () => {
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(4, 2), getDay(5, 1));
  screen.onUnmount();

  const secondWatch = new FakeWatch();
  environment.watches.bb = secondWatch;
  const secondScreen = openCycleCalendar(userId, 'bb');
  await advanceTime();
  // The second watch has never seen these marks. They belong to the user and survive the change of
  // watch.
  expect(secondScreen.state.cycle.marks).toEqual([createPeriod(4, 2), createPeriod(5, 1)]);
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(epochDayToDate(getDay(5, 1)).getTime()));

  // The reminder switch has nothing to do with periods, but its write carries the whole config and
  // so brings the latest mark to the new watch.
  new FemaleHealthNotifyScreen({ params: { mac: 'bb', userId } } as never)._onWatchSwitchChange(true);
  await advanceTime();
  expect(parseWatchDays(secondWatch.config).mark).toEqual(createPeriod(5, 1));
  secondScreen.onUnmount();
});

it('keeps periods on the same dates when the time zone changes, in the open calendar and in the cloud', async () => {
  setTimeZone('Pacific/Auckland');
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(5, 1));
  setTimeZone('America/New_York');
  expect(screen.state.cycle.marks).toEqual([createPeriod(5, 1)]);
  screen.onUnmount();
  const newScreen = openCycleCalendar(userId);
  await advanceTime();
  expect(newScreen.state.cycle.marks).toEqual([createPeriod(5, 1)]);
  // The cloud stores an instant, not a date, so it has to follow the zone. Midnight on 1 May is
  // 12:00 UTC on 30 April in Auckland but 04:00 UTC on 1 May in New York; the old value would be
  // read as 30 April there.
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(new Date(2026, 4, 1).getTime()));
  newScreen.onUnmount();
  setTimeZone(defaultTimeZone);
});

it('removes only the mark that was removed on the watch', async () => {
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(3, 5), getDay(4, 2), getDay(5, 1));
  // The watch holds a single mark, the latest, and "0" stands for none. The phone must therefore
  // drop only 1 May and not take the older marks for removed.
  watch.changeOnWatch({ cycleMarkStartDate: '0', cycleMarkEndDate: '0' });
  await advanceTime();
  expect(screen.state.cycle.marks).toEqual([createPeriod(3, 5), createPeriod(4, 2)]);
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(epochDayToDate(getDay(4, 2)).getTime()));
  screen.onUnmount();
});

it('ignores the second tap of a double tap on the button that starts a period', async () => {
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(5, 1));
  // Called directly rather than through toggleDays, so the touch filter still remembers the tap
  // 100 ms earlier.
  screen._onRecordButtonClick();
  expect(screen.state.cycle.marks).toEqual([createPeriod(5, 1)]);
  await advanceTime(500);
  // By now 600 ms have passed since the first tap, so this one counts and removes the period
  // again.
  screen._onRecordButtonClick();
  await advanceTime();
  expect(screen.state.cycle.marks).toEqual([]);
  screen.onUnmount();
});

it('keeps a new period if the app is closed before a slow watch has accepted it', async () => {
  const screen = openCycleCalendar(userId);
  await advanceTime();
  // Set after the first read has finished, so that only the requests that follow the tap are slow.
  watch.getDelayMs = () => 5000;
  await toggleDays(screen, getDay(5, 1));
  // Only 100 ms have passed and the watch needs 5000, so the mark was shown and stored before any
  // confirmation.
  expect([screen.state.cycle.marks, await loadMarks(userId)]).toEqual([
    [createPeriod(5, 1)],
    [createPeriod(5, 1)],
  ]);
  screen.onUnmount();
  // Stands for the restart: a new session begins while the watch's answer is still outstanding.
  startUserSession();
  const newScreen = openCycleCalendar(userId);
  await advanceTime(15_000);
  expect([newScreen.state.cycle.marks, await loadMarks(userId)]).toEqual([
    [createPeriod(5, 1)],
    [createPeriod(5, 1)],
  ]);
  newScreen.onUnmount();
});

it("saves a new period on the watch and in the cloud even if the phone's storage is full", async () => {
  jest.spyOn(console, 'debug').mockImplementation();
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('The disk is full.'));
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(5, 1));
  // No toast may appear, because the watch has accepted the period and only the local copy failed.
  expect([toasts, screen.state.cycle.marks]).toEqual([[], [createPeriod(5, 1)]]);
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(epochDayToDate(getDay(5, 1)).getTime()));
  screen.onUnmount();
});

it('repeats a failed upload when the network returns, and does not query the cloud before', async () => {
  environment.isCloudOffline = true;
  const getCycleSpy = jest
    .spyOn(VmMotionMonitoringAccess.prototype, '_onGetWomenHealthData')
    .mockImplementation((_, onSuccess) => onSuccess?.({ code: 2000 } as never));
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(5, 1));
  // While an upload is pending the cloud holds older data than the phone. Querying it now could
  // bring the old state back, so the request ends without a result.
  expect(await requestCycle()).toBeUndefined();
  environment.isCloudOffline = false;
  expect([environment.uploads.length, getCycleSpy.mock.calls.length]).toEqual([0, 0]);
  // The upload is awaited together with the advancing clock; awaited alone, it could wait for a
  // fake timer that nobody moves.
  await Promise.all([uploadPendingCycle(), advanceTime()]);
  expect(environment.uploads).toEqual([
    expect.objectContaining({ femaleRecentTime: String(epochDayToDate(getDay(5, 1)).getTime()) }),
  ]);
  await requestCycle();
  // With nothing left to upload, the same request now reaches the cloud.
  expect(getCycleSpy).toHaveBeenCalledTimes(1);
  screen.onUnmount();
});

it('applies the latest change last, even if the cloud and the phone are still busy with the previous one', async () => {
  let cloudDelayMs = 5000;
  // The delay is passed as a function, so changing the variable later affects the uploads that
  // start after that. The new environment replaces the one from beforeEach and needs the watch
  // registered again.
  environment = new FakeEnvironment(() => cloudDelayMs);
  environment.watches.aa = watch;
  // This cancellation removes the reminders only after 5 seconds. If a newer schedule did not wait
  // for it, the late removal would wipe that schedule out.
  jest.mocked(Iot.appManager.cancelFemaleHealthNotificationTask).mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve, 5000));
    environment.scheduledReminders = undefined;
  });
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(4, 2));
  new FemaleHealthNotifyScreen({ params: { mac: 'aa', userId } } as never)._onPhoneSwitchChange(true);
  // The second upload would now overtake the first, which takes 5 seconds, and leave 2 April as
  // the last value in the cloud unless uploads run one after the other.
  cloudDelayMs = 0;
  await toggleDays(screen, getDay(5, 1));
  await advanceTime(20_000);
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(epochDayToDate(getDay(5, 1)).getTime()));
  expect(environment.scheduledReminders).toMatchObject({
    cycleMarkStartDate: dayToWatchDate(getDay(5, 1)),
  });
  screen.onUnmount();
});

it('selects the new day at midnight if the previous day was selected', () => {
  const screen = openCycleCalendar(userId);
  // Moves the clock before sending the event, so that the screen already sees the new date. For
  // date 1, date - 1 is day 0 of June, which Date turns into 31 May.
  const startDay = (date: number) => {
    const previousDay = formatDate(new Date(2026, 5, date - 1), 'YYYY-MM-DD');
    jest.setSystemTime(new Date(2026, 5, date));
    appEvents.emit('NewDay', { previousDay });
    return screen.state;
  };
  screen.selectDay(getDay(5, 31));
  expect(startDay(1)).toMatchObject({ month: 5, selectedDay: getDay(6, 1) });
  screen.selectDay(getDay(5, 10));
  // The user chose 10 May, not the day that just ended, so midnight must leave the selection
  // alone.
  expect(startDay(2).selectedDay).toBe(getDay(5, 10));
  screen.onUnmount();
});

it("does not show a user's marks to the next user", async () => {
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(5, 1));
  screen.onUnmount();
  // Gives the watch a fresh config. Otherwise the next user could get the mark from the watch, and
  // the test would say nothing about the phone's data.
  watch.config = new FakeWatch().config;
  const nextScreen = openCycleCalendar(++userId);
  await advanceTime();
  expect(nextScreen.state.cycle.marks).toEqual([]);
  nextScreen.onUnmount();
});

it("does not upload the watch's response to the account of a user who logged in meanwhile, and keeps their reminders", async () => {
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(5, 1));
  const { length } = environment.uploads;
  watch.getDelayMs = () => 5000;
  watch.changeOnWatch({ cyclePeriod: 30 });
  await advanceTime();
  startUserSession();
  // Stands for reminders that the new user already has. The late answer belongs to the previous
  // session and must neither replace nor cancel them.
  environment.scheduledReminders = defaultCycleConfig;
  await advanceTime(5000);
  expect([environment.uploads.length, environment.scheduledReminders]).toEqual([length, defaultCycleConfig]);
  screen.onUnmount();
});

it("doesn't write a period to the watch after the user has logged out", async () => {
  const screen = openCycleCalendar(userId);
  await advanceTime();
  watch.getDelayMs = () => 1000;
  await toggleDays(screen, getDay(5, 1));
  // Ends the session 100 ms after the tap, while the watch still needs 1000 ms to answer, so the
  // change is on its way when the user logs out.
  startUserSession();
  await advanceTime(5000);
  expect(parseWatchDays(watch.config).mark).toBeUndefined();
  screen.onUnmount();
});

it('shows an error and writes nothing if the watch has not sent its data', async () => {
  watch.behaviour = 'rejects';
  const configBefore = watch.config;
  const screen = openCycleCalendar(userId);
  await advanceTime();
  expect(toasts).toEqual(['Syncing failed']);
  // Without a successful read the app doesn't know what the watch holds, and a write could
  // overwrite it. The tap therefore causes a second error and leaves no mark.
  await toggleDays(screen, getDay(5, 1));
  expect(toasts).toEqual(['Syncing failed', 'Syncing failed']);
  expect([watch.config, environment.uploads, screen.state.cycle.marks]).toEqual([configBefore, [], []]);
  screen.onUnmount();
});

it('keeps the marks when the watch sends invalid data', async () => {
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(5, 1));
  // An unreadable date must not count as "no mark", or the period would be deleted.
  watch.changeOnWatch({ cycleMarkStartDate: 'soon' });
  await advanceTime();
  expect(screen.state.cycle.marks).toEqual([createPeriod(5, 1)]);
  // The start date is valid again, but the lengths are 0. The new period still gets five days, 20
  // to 24 May, so a length of 0 is not used.
  watch.changeOnWatch({ cycleMarkStartDate: dayToWatchDate(getDay(5, 1)), period: 0, cyclePeriod: 0 });
  await toggleDays(screen, getDay(5, 20));
  expect(screen.state.cycle.marks).toEqual([createPeriod(5, 1), createPeriod(5, 20)]);
  screen.onUnmount();
});

it('keeps a period that the watch has stored without confirming it, and uploads it with the next read', async () => {
  const screen = openCycleCalendar(userId);
  await advanceTime();
  watch.behaviour = 'accepts without response';
  await toggleDays(screen, getDay(5, 1));
  // The user sees an error, yet the mark stays: a missing answer doesn't prove that the watch has
  // refused the write.
  expect([toasts, screen.state.cycle.marks]).toEqual([['Syncing failed'], [createPeriod(5, 1)]]);
  screen.onUnmount();
  // The screen closes at once, but the read it started goes on and brings the upload that was left
  // out before.
  openCycleCalendar(userId).onUnmount();
  await advanceTime();
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(epochDayToDate(getDay(5, 1)).getTime()));
});

it('keeps a period from the watch if its response arrives after the timeout', async () => {
  const screen = openCycleCalendar(userId);
  await advanceTime();
  watch.behaviour = 'responds late';
  const { startDate, endDate } = createPeriod(5, 1);
  watch.changeOnWatch({
    cycleMarkStartDate: dayToWatchDate(startDate),
    cycleMarkEndDate: dayToWatchDate(endDate),
  });
  // Long enough for both the timeout and the late answer.
  await advanceTime(30_000);
  // After a restart, the app has only the stored periods.
  expect(await loadMarks(userId)).toEqual([createPeriod(5, 1)]);
  watch.behaviour = 'accepts';
  // Changes no setting but makes the watch report again. The mark must not be lost or doubled when
  // it arrives a second time.
  watch.changeOnWatch({});
  await advanceTime();
  expect([screen.state.cycle.marks, await loadMarks(userId)]).toEqual([
    [createPeriod(5, 1)],
    [createPeriod(5, 1)],
  ]);
  screen.onUnmount();
});

it('uploads nothing when a watch without settings rejects a reminder change', async () => {
  watch.config = { ...defaultCycleConfig };
  const screen = openCycleCalendar(userId);
  await advanceTime();
  // Installed after the first read, so it hits only the write of the reminder change.
  jest.spyOn(Iot.devicesManager, 'setFemaleCycleConfig').mockRejectedValueOnce(new Error());
  new FemaleHealthNotifyScreen({ params: { mac: 'aa', userId } } as never)._onWatchSwitchChange(true);
  await advanceTime();
  expect([toasts, environment.uploads]).toEqual([['Syncing failed'], []]);
  screen.onUnmount();
});

it('undoes a change that the watch rejects, in the cloud as well', async () => {
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(4, 2));
  const setConfig = jest.spyOn(Iot.devicesManager, 'setFemaleCycleConfig').mockRejectedValueOnce(new Error());
  await toggleDays(screen, getDay(5, 1));
  expect(setConfig).toHaveBeenCalled();
  expect(toasts).toEqual(['Syncing failed']);
  expect(screen.state.cycle.marks).toEqual([createPeriod(4, 2)]);
  expect(await loadMarks(userId)).toEqual([createPeriod(4, 2)]);
  // Only the last upload counts here. Whatever was sent in between, the cloud must end with the
  // period that the watch has accepted.
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(epochDayToDate(getDay(4, 2)).getTime()));
  screen.onUnmount();
});

// The actions are functions because the table is built before beforeEach has assigned the watch.
// In the second row 5 March is saved too, but 2 April stays the latest mark, so both rows expect
// the same upload.
it.each([
  ['while the phone reads the watch', () => watch.changeOnWatch({})],
  [
    'while another one is being saved',
    (screen: ReturnType<typeof openCycleCalendar>) => toggleDays(screen, getDay(3, 5)),
  ],
])('uploads no period that the watch rejects if the user marks it %s', async (_label, startRequest) => {
  const screen = openCycleCalendar(userId);
  await toggleDays(screen, getDay(4, 2));
  watch.getDelayMs = () => 1000;
  await startRequest(screen);
  await toggleDays(screen, getDay(5, 1));
  // Lets the earlier request succeed, so that the rejection set next hits the write for 1 May and
  // not the one before it.
  await advanceTime(1000);
  watch.behaviour = 'rejects';
  await advanceTime(10_000);
  expect(toasts).toEqual(['Syncing failed']);
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(epochDayToDate(getDay(4, 2)).getTime()));
  screen.onUnmount();
});

it('sends no period as long as the user has set none', async () => {
  watch.config = { ...watch.config, notifySwitch: true, cycleStartDate: '0' };
  const screen = openCycleCalendar(userId);
  await advanceTime();
  new FemaleHealthNotifyScreen({ params: { mac: 'aa', userId } } as never)._onWatchSwitchChange(false);
  await advanceTime();
  // An unset date has to travel as "0" to the watch and the cloud alike. Converting it like a real
  // day would invent a period.
  expect(watch.config).toMatchObject({ notifySwitch: false, cycleStartDate: '0' });
  expect(environment.uploads).toEqual([
    expect.objectContaining({ femaleRecentTime: '0', femaleEndTime: '0' }),
  ]);
  screen.onUnmount();
});

it('schedules phone reminders from the latest mark, and only while reminders and prediction are on', async () => {
  const screen = openCycleCalendar(userId);
  await advanceTime();
  const reminderScreen = new FemaleHealthNotifyScreen({ params: { mac: 'aa', userId } } as never);
  reminderScreen._onPhoneSwitchChange(true);
  await toggleDays(screen, getCurrentEpochDay());
  expect(environment.scheduledReminders).toMatchObject({
    notifySwitch: true,
    cycleMarkStartDate: dayToWatchDate(getDay(5, 20)),
    cycleStartNotifyBefore: 3,
  });
  // Phone and watch reminders have separate switches, so turning on the phone's must not touch the
  // watch's.
  expect(watch.config.notifySwitch).toBe(false);

  // Reminders are calculated from the prediction, so without it they are cancelled. They return by
  // themselves with the prediction, as the phone's own switch has stayed on.
  watch.changeOnWatch({ isPredictionOpen: false });
  await advanceTime();
  expect(environment.scheduledReminders).toBeUndefined();
  watch.changeOnWatch({ isPredictionOpen: true });
  await advanceTime();
  expect(environment.scheduledReminders).toBeDefined();
  reminderScreen._onPhoneSwitchChange(false);
  await advanceTime();
  expect(environment.scheduledReminders).toBeUndefined();
  expect(DataCache.getInstance().femaleHealthPhoneNotifyConfig.isPhoneNotifyOpen).toBe(false);
  // The user logs out while the phone cancels the previous reminders.
  jest
    .spyOn(Iot.appManager, 'cancelFemaleHealthNotificationTask')
    .mockImplementationOnce(async () => startUserSession());
  reminderScreen._onPhoneSwitchChange(true);
  await advanceTime();
  // Cancelling takes time, and the session has changed by the time it is done. Scheduling
  // afterwards would give the next user the reminders of the previous one.
  expect(environment.scheduledReminders).toBeUndefined();
  screen.onUnmount();
});

it('cancels phone reminders at once, but reschedules them only when the watch has responded', async () => {
  const screen = openCycleCalendar(userId);
  await advanceTime();
  const createReminderScreen = (mac: string) =>
    new FemaleHealthNotifyScreen({ params: { mac, userId } } as never);
  createReminderScreen('aa')._onPhoneSwitchChange(true);
  await advanceTime();
  screen.onUnmount();
  const reminderScreen = createReminderScreen('bb');
  reminderScreen._onSettingItemClick('phone', reminderEvents[0]);
  reminderScreen._onChangeValue('5');
  // The watch doesn't respond, so this change isn't saved.
  jest.spyOn(Iot.devicesManager, 'getFemaleCycleConfig').mockRejectedValueOnce(new Error());
  reminderScreen._onWatchSwitchChange(true);
  await advanceTime();
  // Still 3 days rather than the 5 just selected: the new value waits until the watch has
  // delivered the data that the schedule is based on.
  expect(environment.scheduledReminders).toMatchObject({ cycleStartNotifyBefore: 3 });
  reminderScreen._onPhoneSwitchChange(false);
  await advanceTime();
  // Cancelling needs no data from the watch and so doesn't wait for it.
  expect(environment.scheduledReminders).toBeUndefined();
  reminderScreen._onPhoneSwitchChange(true);
  // Opening the calendar, even briefly, reads the watch. With that answer the waiting schedule is
  // created, now with the 5 days.
  openCycleCalendar(userId, 'bb').onUnmount();
  await advanceTime();
  expect(environment.scheduledReminders).toMatchObject({ cycleStartNotifyBefore: 5 });
  reminderScreen._onPhoneSwitchChange(false);
});
