/*
 * Checks the age calculation, what a connecting watch is sent, the parsing of serial numbers and
 * the list of pending activation reports. Spies replace the native calls that are checked, while
 * DataCache is the real shared instance, so units and pending reports set in it outlast a single
 * call.
 */
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { settingStore } from '../../platform/storage/RecordStore';
import { ConnectDevicePresence } from '../ConnectDevicePresence';
import { _activateDevice, parseSerialNumber } from './activationReport';
import { _onGetAge } from './setUpWatch';

// The pairs of rows lie before and after a birthday. Someone born on 29 February turns a year
// older on 1 March in 2026, and a text shorter than four characters counts as unknown.
it.each([
  ['1990-03-15', '2026-03-14T23:59', 35],
  ['1990-03-15', '2026-03-15T00:01', 36],
  ['1990-12-31', '2026-12-30T12:00', 35],
  ['1990-12-31', '2026-12-31T12:00', 36],
  ['2000-02-29', '2026-02-28T12:00', 25],
  ['2000-02-29', '2026-03-01T12:00', 26],
  ['199', '2026-03-01T12:00', 255],
])('calculates the age for the birthday %s on %s: %i', (birthday, now, age) => {
  expect(_onGetAge(birthday, new Date(now))).toBe(age);
});

it("sends the user's profile and units to a watch that has connected", () => {
  // Five days before the birthday, so the expected age is 2026 - 1990 - 1 = 35.
  jest.useFakeTimers({ now: new Date(2026, 2, 10) });
  const { devicesManager } = Iot;
  const setUserInfo = jest.spyOn(devicesManager, 'setUserInfo').mockResolvedValue('');
  const unitMocks = (['setLengthUnit', 'setTemperatureUnit', 'setTimeFormat'] as const).map((name) =>
    jest.spyOn(devicesManager, name).mockResolvedValue(''),
  );
  const presence = new ConnectDevicePresence();
  presence.userInfo = { height: '171', weight: '62.5', birthday: '1990-03-15', gender: '1' };
  const { unitProps } = DataCache.getInstance();
  // Each round sets a single unit to 1, so a value sent through the wrong setter shows up.
  for (const units of [
    [1, 0, 0],
    [0, 1, 0],
    [0, 0, 1],
  ]) {
    const [lengthUnitType, tempUnitType, hourTimeUnit] = units;
    Object.assign(unitProps, { lengthUnitType, tempUnitType, hourTimeUnit });
    presence._onDeviceConnected('aa', '1');
    // Nothing is awaited, so the setters must have been called by the time the connection handler
    // returns.
    expect(unitMocks.map((mock) => mock.mock.lastCall)).toEqual(units.map((unit) => ['aa', String(unit)]));
  }
  expect(setUserInfo.mock.lastCall).toEqual(['', '171', '62.5', '35', '1']);
});

it.each([
  ['qiva03x9', { serialNumber: 'QIVA03X9', vendor: 'QIVA', color: '03' }],
  ['', { serialNumber: 'AB12', vendor: '00', color: '00' }],
  [null, { serialNumber: 'AB12', vendor: '00', color: '00' }],
])('reads the manufacturer and the colour from the serial number %j', (serialNumber, details) => {
  expect(parseSerialNumber(serialNumber, 'ab12')).toEqual(details);
});

it('keeps the latest failed report of each watch until a report of this watch has been sent', async () => {
  jest.spyOn(Iot.devicesManager, 'getSnNumber').mockResolvedValue('qiva03x9');
  jest.spyOn(Iot.devicesManager, 'getFirmwareVersion').mockResolvedValue('1.0');
  const send = jest.spyOn(Iot.appManager, 'gzipCompressUploadInfo').mockRejectedValue(new Error('offline'));
  const getPendingReports = () => DataCache.getInstance().deviceUploadArray;

  await _activateDevice('aa');
  await _activateDevice('bb');
  await _activateDevice('aa');
  // The second failure for aa replaces the first and moves behind bb.
  expect(getPendingReports().map(({ mac }) => mac)).toEqual(['bb', 'aa']);
  // Index 2 is the third attempt, whose head and body must be the saved ones.
  const [body, head] = send.mock.calls[2] ?? [];
  expect(getPendingReports()[1]).toMatchObject({ vm_device_upload_head: head, vm_device_upload_body: body });
  expect(body).toMatchObject({
    events: [{ iot_device: { sn_number: 'QIVA03X9', firmware_version: 'V1.0', device_color: '03' } }],
    items: [{ value: 'QIVA' }, { value: '03' }],
  });

  // A success removes only the report of aa; the one of bb waits for its own.
  send.mockResolvedValue(undefined);
  await _activateDevice('aa');
  expect(getPendingReports().map(({ mac }) => mac)).toEqual(['bb']);
  // The reports must still be there after a restart of the app.
  await DataCache.getInstance().whenLoaded;
  expect(await settingStore.load('addDeviceUpload')).toEqual(getPendingReports());
});
