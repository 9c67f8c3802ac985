import { activeFace } from '../watch/activeFace';
import { WATCH_MODELS, type WatchModel } from '../watch/models';
import { bind, reconnect, startPhone } from './testing';

const [first, second] = WATCH_MODELS as [WatchModel, WatchModel];
const FILE = '/cache/dial/face-220.bin';

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});
afterEach(() => {
  jest.useRealTimers();
});

async function ready(kind: 'android' | 'ios', model: WatchModel) {
  const phone = startPhone(kind);
  await bind(phone, model);
  await phone.files.write(FILE, 'a face');
  phone.events.length = 0;
  const watch = phone.simulation.watchNamed(model.mac);
  if (!watch) throw new Error('There is no watch.');
  const told = (...names: string[]) =>
    phone.events.filter(({ name }) => names.includes(name)).map(({ payload }) => payload);
  return { ...phone, watch, devices: phone.modules.RNIotDevicesManager, told };
}

const download = (newDialId: string) =>
  JSON.stringify({ oldDialId: '0', newDialId, filePath: FILE, pid: second.pid });

it.each([
  ['android', first, { battery: '6', status: '120' }],
  ['ios', first, { currentDialId: 6, dialId: 120 }],
  ['android', second, { result: 4, battery: 5, value: '201,206,211,216,120,' }],
] as const)(
  'puts a face on the watch (%s, %o), and tells its end before the change',
  async (kind, model, change) => {
    const { devices, told } = await ready(kind, model);
    const start = () =>
      model === first
        ? devices.galleryStart(model.pid, model.mac, FILE, '120', [])
        : devices.commandDialsOrder(model.mac, '3', download('120'));
    await expect(start()).rejects.toMatchObject({ code: '10' });

    expect(await devices.paramsNegotiate('', model.mac)).toBe('1');
    await start();
    await jest.advanceTimersByTimeAsync(8000);
    const events = told('DialEvent', 'ChangeDiaEvent');
    expect(events[0]).toMatchObject({ type: 'dialing', progress: 0 });
    expect(events.slice(-2)).toEqual([
      { type: 'dialed', status: 1 },
      { category: 'ChangeDiaEvent', ...change },
    ]);
  },
);

it('leaves the faces as they were when the link breaks or the watch gives up', async () => {
  const { devices, happenings, simulation, told } = await ready('android', second);
  await devices.paramsNegotiate('', second.mac);
  await devices.commandDialsOrder(second.mac, '3', download('220'));
  await jest.advanceTimersByTimeAsync(1000);
  happenings.failTransfer();
  await jest.advanceTimersByTimeAsync(1000);
  expect(told('DialEvent').at(-1)).toEqual({ type: 'dialed', status: 2 });
  expect(await devices.commandDialsOrder(second.mac, '0', '')).toMatchObject({ totalDial: 4 });

  await devices.paramsNegotiate('', second.mac);
  await devices.commandDialsOrder(second.mac, '3', download('220'));
  await jest.advanceTimersByTimeAsync(1000);
  simulation.links.lose(second.mac);
  await jest.advanceTimersByTimeAsync(8000);
  expect(told('ChangeDiaEvent')).toEqual([]);
});

it('orders and removes the faces of the watch, but never the last one', async () => {
  const { devices } = await ready('android', second);
  const command = (code: string, argument: object) =>
    devices.commandDialsOrder(second.mac, code, JSON.stringify(argument));
  expect(await command('1', { ids: ['216', '201', '206', '211'], selectDial: 1 })).toBe(1);
  expect(await command('1', { ids: ['216', '201'], selectDial: 0 })).toBe(0);
  for (const oldDialId of ['216', '206', '211'])
    expect(await command('2', { oldDialId, newDialId: '0' })).toBe(1);
  expect(await command('2', { oldDialId: '201', newDialId: '0' })).toBe(0);
  expect(await devices.commandDialsOrder(second.mac, '0', '')).toEqual({
    totalDial: 1,
    selectDial: 0,
    supportMaxDialsNum: 8,
    ids: ['201'],
  });
});

it.each([
  [first, ['2', '3', '4', '1']],
  [second, [1, 2, 3, 0]],
])('lets the wearer of %o turn through the faces that it has', async (model, places) => {
  const { happenings, watch, told } = await ready('android', model);
  for (const place of places) {
    happenings.showNextFace(watch);
    await jest.advanceTimersByTimeAsync(0);
    const { battery, result } = told('ChangeDiaEvent').at(-1) ?? {};
    expect(model === first ? battery : result).toBe(place);
  }
});

it('shows what stands in the same place after a face is gone', async () => {
  const { devices, told } = await ready('android', second);
  const command = (code: string, argument: object) =>
    devices.commandDialsOrder(second.mac, code, JSON.stringify(argument));
  await command('1', { ids: ['201', '206', '211', '216'], selectDial: 1 });
  await command('2', { oldDialId: '201', newDialId: '0' });
  await jest.advanceTimersByTimeAsync(0);
  expect(told('ChangeDiaEvent').at(-1)).toMatchObject({ result: 1, value: '206,211,216,' });
});

it('shows the picture that the wearer has made a face of', async () => {
  const { devices, watch } = await ready('android', first);
  const wish = { url: { uri: 'picture' }, positionX: '32', positionY: '76', isNet: false };
  await devices.paramsNegotiate('', first.mac);
  await devices.galleryStart(first.pid, first.mac, '', '', [{ ...wish, dialColor: '#00ff00', styleId: '2' }]);
  await jest.advanceTimersByTimeAsync(8000);
  const drawn = activeFace(watch, new Date());
  expect(drawn).toContain('data:image/jpeg');
  expect(drawn).toContain('#00ff00');
});

it('installs firmware and starts anew with it, unless the battery is low or the link breaks', async () => {
  const phone = await ready('android', first);
  const { devices, happenings, watch, simulation, told } = phone;
  const { mac, pid } = first;
  happenings.setBattery(watch, 9, false);
  expect(await devices.consultSppParams(pid, mac)).toBe('12');
  happenings.setBattery(watch, 80, false);

  await expect(devices.setOtaFilePath(mac, '/cache/none.bin', '1')).rejects.toMatchObject({ code: '10' });
  const install = async () => {
    await devices.setOtaFilePath(mac, FILE, '1');
    expect(await devices.consultSppParams(pid, mac)).toBe('1');
    await devices.startSppUpdate(pid, mac, 'V1.0.13.0');
  };
  await install();
  await jest.advanceTimersByTimeAsync(1000);
  await devices.cancelSppUpdate(pid, mac);
  await jest.advanceTimersByTimeAsync(1000);
  expect(await devices.getFirmwareVersion(mac)).toBe('1.0.12.0');

  await install();
  simulation.links.lose(mac);
  await jest.advanceTimersByTimeAsync(0);
  expect(told('UpdateEvent').at(-1)).toEqual({ category: 'disblueconnect' });
  await reconnect(phone, first);
  expect(await devices.getFirmwareVersion(mac)).toBe('1.0.12.0');

  await install();
  await jest.advanceTimersByTimeAsync(5500);
  expect(told('UpdateEvent').at(-1)).toEqual({ category: 'updated', status: 1 });
  expect(await devices.isDeviceConnect(mac)).toBe(false);
  await expect(reconnect(phone, first)).rejects.toMatchObject({ code: '1' });
  await reconnect(phone, first);
  expect(await devices.getFirmwareVersion(mac)).toBe('1.0.13.0');
});

it('lets a transfer wait until the records have arrived', async () => {
  const { devices, told, watch } = await ready('android', second);
  const negotiate = async (isOnCall: boolean) => {
    await devices.queryDataNotUpload('');
    expect(await devices.paramsNegotiate('', second.mac)).toBe('11');
    watch.state.change({ isOnCall });
    await jest.advanceTimersByTimeAsync(3000);
    return told('UpdateEvent').at(-1);
  };
  expect(await negotiate(true)).toEqual({ category: 'NegotiationEnd', value: '10' });
  watch.state.change({ isOnCall: false });
  expect(await negotiate(false)).toEqual({ category: 'NegotiationEnd', value: '1' });
  await devices.commandDialsOrder(second.mac, '3', download('220'));
});

it('takes only whole GPS assistance data', async () => {
  const { devices, told, files } = await ready('android', second);
  const whole = Uint8Array.from([...Buffer.from('EPO1'), 3, 0, 0, 0, 1, 2, 3]);
  await files.write('/cache/epo', whole.subarray(0, 9));
  await expect(devices.checkEpoDataComplete('', '/cache/epo')).rejects.toBeDefined();
  await expect(devices.startEpoFileSend('', '/cache/epo')).rejects.toMatchObject({ code: '2' });

  await files.write('/cache/epo', whole);
  await devices.checkEpoDataComplete('', '/cache/epo');
  const sent = devices.startEpoFileSend('', '/cache/epo');
  await jest.advanceTimersByTimeAsync(8000);
  await sent;
  expect(told('EpoEvent').slice(-2)).toEqual([
    { category: 'sendEpoAction', progress: 100 },
    { category: 'epoFinishAction' },
  ]);
});
