/*
 * Follows workouts through the simulation: those that the phone starts and links to a watch, those
 * that the wearer starts on the watch, and those that run on the phone alone. The tests start one,
 * advance the fake time by seconds or minutes, and compare the emitted events with the records of
 * the watch or the phone. Many values are packed as hex strings, so small helpers decode them
 * first. The exact numbers depend on the fixed start time and the durations, so change them
 * together.
 */
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { NEW_WATCHES, type WatchInfo } from '../watch/watchInfo';
import { bindWatch, createTestPhone, type TestPhone } from './testing';

const [watchInfo] = NEW_WATCHES as [WatchInfo];
const RUNNING_KEY = '02';

beforeEach(() => {
  // Starts 600 ms into a second, so that the updates of a workout do not coincide with the seconds
  // of the clock. The first test needs this gap.
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30, 0, 600) });
});

const getPayloads = ({ events }: TestPhone, name: string) =>
  events.filter((event) => event.name === name).map(({ payload }) => payload);

/**
 * Reads the fifth byte, which is written as the hex digits 8 and 9. Without a watch, the result is
 * NaN, which fails the comparisons below instead of passing unnoticed.
 */
const getHeartRate = (watch: SimulatedWatch | undefined) =>
  Number.parseInt(watch?.getHeartRateData().slice(8, 10) ?? '', 16);

it('joins a workout on the phone, sends its values, and lets the wearer end it', async () => {
  const phone = createTestPhone('android');
  await bindWatch(phone, watchInfo);
  const devices = phone.modules.RNIotDevicesManager;
  const watch = phone.simulation.findWatch(watchInfo.mac);
  // Reads four bytes, lowest first, from the last record of the first group. If there is no
  // record, the buffer is empty and the read throws.
  const getSteps = () =>
    Buffer.from(watch?.getPendingRecordGroups()[0]?.at(-1)?.data ?? '', 'hex').readUInt32LE(4);
  const stepsBefore = getSteps();
  expect(getHeartRate(watch)).toBeLessThan(110);
  expect(await devices.checkSportLinkage(RUNNING_KEY, '02', watchInfo.mac)).toBe('0282');
  // One event per second gives 60 events.
  await jest.advanceTimersByTimeAsync(60_000);
  const dataEvents = getPayloads(phone, 'SportLinkDataEvent');
  expect(dataEvents).toHaveLength(60);
  const { sportValue, calorie } = dataEvents.at(-1) as { sportValue: string; calorie: string };
  // `sportValue` joins three numbers of eight hex digits each. The first one, 171, is '000000ab'.
  expect(sportValue.match(/.{8}/g)?.map((digits) => Number.parseInt(digits, 16))).toEqual([171, 168, 357]);
  expect(Number.parseInt(calorie, 16)).toBe(11);
  // The clock's next second starts before the workout is updated again. The heart rate must not drop in between.
  await jest.advanceTimersByTimeAsync(500);
  expect(getHeartRate(watch)).toBeGreaterThan(130);
  expect(getSteps()).toBeGreaterThanOrEqual(stepsBefore + 164);

  // After '03', the workout sends no more data, so the count stays at 60 for the next five
  // seconds.
  await devices.checkSportLinkage(RUNNING_KEY, '03', watchInfo.mac);
  await jest.advanceTimersByTimeAsync(5000);
  expect(getPayloads(phone, 'SportLinkDataEvent')).toHaveLength(60);

  if (watch) phone.actions.endWorkout(watch);
  expect(getPayloads(phone, 'SportLinkDataEvent').at(-1)).toEqual({
    sportLinkData: 'status',
    sportStatus: 'end',
  });
  // The watch has already ended the workout, but the phone's own request to end it must still get
  // an answer.
  expect(await devices.checkSportLinkage(RUNNING_KEY, '05', watchInfo.mac)).toMatch(/^02/);
});

it('records the same heart rates as the phone has shown during the workout', async () => {
  const phone = createTestPhone('android');
  await bindWatch(phone, watchInfo);
  const watch = phone.simulation.findWatch(watchInfo.mac) as SimulatedWatch;
  // In seconds, like the time at the start of each record. One second less keeps a record from the
  // second in which the workout starts, and leaves out the older ones.
  const start = Date.now() / 1000 - 1;
  await phone.modules.RNIotDevicesManager.checkSportLinkage(RUNNING_KEY, '02', watchInfo.mac);
  await jest.advanceTimersByTimeAsync(7 * 60_000);
  phone.actions.endWorkout(watch);

  // Events without a heart rate add nothing to the list.
  const shownRates = getPayloads(phone, 'SportLinkDataEvent').flatMap(({ heartValue }) => heartValue ?? []);
  const recordedRates = watch
    .getPendingRecordGroups()
    .flat()
    .filter(({ functionId }) => functionId === 83)
    .map(({ data }) => Buffer.from(data, 'hex'))
    .filter((data) => data.readUInt32LE() > start)
    .map((data) => data.readUInt32LE(4).toString(16));
  // Compares the distinct rates, because the two sides need not have the same number of samples.
  // Both are hex strings, so they sort in the same way.
  expect([...new Set(recordedRates)].sort()).toEqual([...new Set(shownRates)].sort());
});

it('ends the workout on the watch when the wearer presses "End", even without the phone', async () => {
  const phone = createTestPhone('android');
  await bindWatch(phone, watchInfo);
  await phone.modules.RNIotDevicesManager.checkSportLinkage(RUNNING_KEY, '02', watchInfo.mac);
  const watch = phone.simulation.findWatch(watchInfo.mac) as SimulatedWatch;
  // The watch is out of reach from here on, so the workout has to continue and end without
  // messages between the two.
  phone.actions.setInReach(watch, false);
  await jest.advanceTimersByTimeAsync(60_000);
  // A minute later, the rate is still that of a workout, although the phone is away.
  expect(getHeartRate(watch)).toBeGreaterThan(130);
  phone.actions.endWorkout(watch);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(getHeartRate(watch)).toBeLessThan(110);
  // The watch cannot tell the phone about the end, so no status event may appear.
  expect(getPayloads(phone, 'SportLinkDataEvent')).not.toContainEqual(
    expect.objectContaining({ sportLinkData: 'status' }),
  );
});

it('lowers the heart rate after a workout, even if the watch was not told about its end', async () => {
  const phone = createTestPhone('android');
  await bindWatch(phone, watchInfo);
  const devices = phone.modules.RNIotDevicesManager;
  await devices.checkSportLinkage(RUNNING_KEY, '02', watchInfo.mac);
  const watch = phone.simulation.findWatch(watchInfo.mac);
  if (watch) phone.actions.setInReach(watch, false);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(getHeartRate(watch)).toBeGreaterThan(130);
  // The request to end the workout fails, because the watch is out of reach. The heart rate must
  // still fall within the next minute.
  await expect(devices.checkSportLinkage(RUNNING_KEY, '05', watchInfo.mac)).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(getHeartRate(watch)).toBeLessThan(110);
});

it('emits an event for each second of a workout on Android, even without a GPS position', async () => {
  const phone = createTestPhone('android');
  const appManager = phone.modules.RNIotAppManager;
  // No watch is bound in this test: the phone itself counts the time and the steps.
  await appManager.bindLocationService(2);
  await appManager.startOrStop(true, 1);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(getPayloads(phone, 'LocationEvent')).toHaveLength(10);
  expect(getPayloads(phone, 'LocationEvent').at(-1)).toMatchObject({ sportTimes: 10, steps: 27 });

  phone.simulation.phoneState.update({ journey: 'without a fix' });
  await jest.advanceTimersByTimeAsync(1000);
  // Compares the whole payload: without a position, the event has just the time and the steps. The
  // time goes on from 10 to 11.
  expect(getPayloads(phone, 'LocationEvent').at(-1)).toEqual({ sportTimes: 11, steps: expect.any(Number) });

  await appManager.startOrStop(false, 0);
  await jest.advanceTimersByTimeAsync(5000);
  // Ten events and one without a position make 11. After the stop, five more seconds add none.
  expect(getPayloads(phone, 'LocationEvent')).toHaveLength(11);
});

it('continues to count steps after a pause on iOS', async () => {
  const phone = createTestPhone('ios');
  const appManager = phone.modules.RNIotAppManager;
  // Takes the latest count, since each event carries the steps so far.
  const getSteps = () => Number(getPayloads(phone, 'PhoneEvent').at(-1)?.steps);
  await appManager.openStepSensor();
  await jest.advanceTimersByTimeAsync(10_000);
  const stepsBefore = getSteps();
  await appManager.closeStepSensor(0);
  await jest.advanceTimersByTimeAsync(10_000);
  await appManager.openStepSensor();
  await jest.advanceTimersByTimeAsync(10_000);
  // The sensor is open for 10 seconds twice, with a pause of the same length. About twice the
  // first count means that it neither started again from zero nor included the pause, which would
  // give about three times as many.
  expect(getSteps()).toBeGreaterThan(stepsBefore * 1.9);
  expect(getSteps()).toBeLessThan(stepsBefore * 2.1);
});

it('records a workout on the watch without its pause, and stores its track on the phone', async () => {
  const phone = createTestPhone('ios');
  await bindWatch(phone, watchInfo);
  const watch = phone.simulation.findWatch(watchInfo.mac);
  if (!watch) throw new Error('There is no watch.');
  phone.actions.startWorkout(watch, 'outdoor_running');
  await jest.advanceTimersByTimeAsync(600_000);
  phone.actions.toggleWorkoutPause(watch);
  await jest.advanceTimersByTimeAsync(60_000);
  phone.actions.toggleWorkoutPause(watch);
  await jest.advanceTimersByTimeAsync(60_000);
  phone.actions.endWorkout(watch);

  // The watch holds the records until the phone asks for them. They need up to three seconds to
  // arrive, and can then be read from the phone.
  await phone.modules.RNIotDevicesManager.queryDataNotUpload('');
  await jest.advanceTimersByTimeAsync(3000);
  const records = (await phone.modules.RNIotAppManager.getExeciseDatas(false)) as {
    abilityId: string;
    datas: string;
    hasGps: boolean;
    fileName: string;
  }[];
  const workout = records.filter(({ abilityId }) => abilityId === '87').at(-1);
  expect(workout).toMatchObject({ hasGps: true });
  // The first two bytes are the duration, lowest byte first. 600 seconds before the pause and 60
  // after it give 660, which is stored as '9402'. With the pause, it would be 720.
  const seconds = Buffer.from(workout?.datas.slice(0, 4) ?? '', 'hex').readUInt16LE();
  expect(seconds).toBe(660);
  const rates = records.filter(({ abilityId }) => abilityId === '83').map(({ datas }) => datas.slice(0, 2));
  // Takes the lowest of the last three rates, so that a single one at resting level fails the
  // test.
  expect(Math.min(...rates.slice(-3).map((rate) => Number.parseInt(rate, 16)))).toBeGreaterThan(130);

  // Cuts the folder and the four characters of '.txt' off, because `checkSportGpsPath` takes the
  // bare name. `deleteFile` needs the ending again.
  const trackName = workout?.fileName.split('/').at(-1)?.slice(0, -4) ?? '';
  const path = await phone.modules.RNIotDevicesManager.checkSportGpsPath(trackName);
  // The track consists of entries of 24 characters, so a remainder would mean that one was cut
  // off.
  expect((await phone.files.readText(path)).length % 24).toBe(0);
  await phone.modules.RNIotDevicesManager.deleteFile('', `${trackName}.txt`);
  await expect(phone.modules.RNIotDevicesManager.checkSportGpsPath(trackName)).rejects.toBeDefined();
});
