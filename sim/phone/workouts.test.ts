import { WATCH_MODELS, type WatchModel } from '../watch/models';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { bind, startPhone, type TestPhone } from './testing';

const [model] = WATCH_MODELS as [WatchModel];
const RUNNING = '02';

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30, 0, 600) });
});
afterEach(() => {
  jest.useRealTimers();
});

const told = ({ events }: TestPhone, name: string) =>
  events.filter((event) => event.name === name).map(({ payload }) => payload);

const pulseOf = (watch: SimulatedWatch | undefined) =>
  Number.parseInt(watch?.heartReport().slice(8, 10) ?? '', 16);

it('joins a workout of the phone, sends its figures, and lets the wearer end it', async () => {
  const phone = startPhone('android');
  await bind(phone, model);
  const devices = phone.modules.RNIotDevicesManager;
  const watch = phone.simulation.watchNamed(model.mac);
  const steps = () => Buffer.from(watch?.unsentRecords()[0]?.at(-1)?.data ?? '', 'hex').readUInt32LE(4);
  const before = steps();
  expect(pulseOf(watch)).toBeLessThan(110);
  expect(await devices.checkSportLinkage(RUNNING, '02', model.mac)).toBe('0282');
  await jest.advanceTimersByTimeAsync(60_000);
  const figures = told(phone, 'SportLinkDataEvent');
  expect(figures).toHaveLength(60);
  const { sportValue, calorie } = figures.at(-1) as { sportValue: string; calorie: string };
  expect(sportValue.match(/.{8}/g)?.map((digits) => Number.parseInt(digits, 16))).toEqual([171, 168, 357]);
  expect(Number.parseInt(calorie, 16)).toBe(11);
  // Between two seconds of the workout another one of the clock begins.
  await jest.advanceTimersByTimeAsync(500);
  expect(pulseOf(watch)).toBeGreaterThan(130);
  expect(steps()).toBeGreaterThanOrEqual(before + 164);

  await devices.checkSportLinkage(RUNNING, '03', model.mac);
  await jest.advanceTimersByTimeAsync(5000);
  expect(told(phone, 'SportLinkDataEvent')).toHaveLength(60);

  if (watch) phone.happenings.endWorkout(watch);
  expect(told(phone, 'SportLinkDataEvent').at(-1)).toEqual({ sportLinkData: 'status', sportStatus: 'end' });
  expect(await devices.checkSportLinkage(RUNNING, '05', model.mac)).toMatch(/^02/);
});

it('lets the wearer rest after the workout, though the watch has not heard of its end', async () => {
  const phone = startPhone('android');
  await bind(phone, model);
  const devices = phone.modules.RNIotDevicesManager;
  await devices.checkSportLinkage(RUNNING, '02', model.mac);
  const watch = phone.simulation.watchNamed(model.mac);
  if (watch) phone.happenings.putInReach(watch, false);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(pulseOf(watch)).toBeGreaterThan(130);
  await expect(devices.checkSportLinkage(RUNNING, '05', model.mac)).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(pulseOf(watch)).toBeLessThan(110);
});

it("is Android's clock of a workout, also without a fix", async () => {
  const phone = startPhone('android');
  const app = phone.modules.RNIotAppManager;
  await app.bindLocationService(2);
  await app.startOrStop(true, 1);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(told(phone, 'LocationEvent')).toHaveLength(10);
  expect(told(phone, 'LocationEvent').at(-1)).toMatchObject({ sportTimes: 10, steps: 27 });

  phone.simulation.phone.change({ journey: 'without a fix' });
  await jest.advanceTimersByTimeAsync(1000);
  expect(told(phone, 'LocationEvent').at(-1)).toEqual({ sportTimes: 11, steps: expect.any(Number) });

  await app.startOrStop(false, 0);
  await jest.advanceTimersByTimeAsync(5000);
  expect(told(phone, 'LocationEvent')).toHaveLength(11);
});

it('counts on after a pause on iOS', async () => {
  const phone = startPhone('ios');
  const app = phone.modules.RNIotAppManager;
  const steps = () => Number(told(phone, 'PhoneEvent').at(-1)?.steps);
  await app.openStepSensor();
  await jest.advanceTimersByTimeAsync(10_000);
  const before = steps();
  await app.closeStepSensor(0);
  await jest.advanceTimersByTimeAsync(10_000);
  await app.openStepSensor();
  await jest.advanceTimersByTimeAsync(10_000);
  expect(steps()).toBeGreaterThan(before * 1.9);
  expect(steps()).toBeLessThan(before * 2.1);
});

it('records a workout on the watch, without its pause, with a track on the phone', async () => {
  const phone = startPhone('ios');
  await bind(phone, model);
  const watch = phone.simulation.watchNamed(model.mac);
  if (!watch) throw new Error('There is no watch.');
  phone.happenings.startWorkout(watch, 'outdoor_running');
  await jest.advanceTimersByTimeAsync(600_000);
  phone.happenings.pauseOrResumeWorkout(watch);
  await jest.advanceTimersByTimeAsync(60_000);
  phone.happenings.pauseOrResumeWorkout(watch);
  await jest.advanceTimersByTimeAsync(60_000);
  phone.happenings.endWorkout(watch);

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
  const seconds = Buffer.from(workout?.datas.slice(0, 4) ?? '', 'hex').readUInt16LE();
  expect(seconds).toBe(660);
  const rates = records.filter(({ abilityId }) => abilityId === '83').map(({ datas }) => datas.slice(0, 2));
  expect(Math.min(...rates.slice(-3).map((rate) => Number.parseInt(rate, 16)))).toBeGreaterThan(130);

  const name = workout?.fileName.split('/').at(-1)?.slice(0, -4) ?? '';
  const path = await phone.modules.RNIotDevicesManager.checkSportGpsPath(name);
  expect((await phone.files.readText(path)).length % 24).toBe(0);
  await phone.modules.RNIotDevicesManager.deleteFile('', `${name}.txt`);
  await expect(phone.modules.RNIotDevicesManager.checkSportGpsPath(name)).rejects.toBeDefined();
});
