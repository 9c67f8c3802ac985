/*
 * Exercises face transfers, face commands, firmware updates and GPS assistance data through the
 * modules of a test phone. Each test connects a watch, calls the modules, advances the fake time
 * where something takes a while, and checks results, emitted events or the watch's state. A face
 * transfer has to be negotiated first, and its end arrives as an event, not as the result of the
 * call. The two watch models take different calls and report a face change in different fields, so
 * some tests run for both.
 */
import { renderActiveFace } from '../watch/renderActiveFace';
import { NEW_WATCHES, type WatchInfo } from '../watch/watchInfo';
import { bindWatch, createTestPhone, reconnectWatch } from './testing';

const [firstWatchInfo, secondWatchInfo] = NEW_WATCHES as [WatchInfo, WatchInfo];
const FILE = '/cache/dial/face-220.bin';

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});

/**
 * Binds a watch and stores the file that the transfers send.
 */
async function connectPhone(os: 'android' | 'ios', watchInfo: WatchInfo) {
  const phone = createTestPhone(os);
  await bindWatch(phone, watchInfo);
  await phone.files.write(FILE, 'a face');
  // Binding may emit events, too. Without this, they would mix with those of the test.
  phone.events.length = 0;
  const watch = phone.simulation.findWatch(watchInfo.mac);
  if (!watch) throw new Error('There is no watch.');
  // Keeps the order in which the events were emitted, even across several names. The check that a
  // transfer ends before the face changes relies on this.
  const getPayloads = (...names: string[]) =>
    phone.events.filter(({ name }) => names.includes(name)).map(({ payload }) => payload);
  return { ...phone, watch, devices: phone.modules.RNIotDevicesManager, getPayloads };
}

const createDownloadArgs = (newDialId: string) =>
  JSON.stringify({ oldDialId: '0', newDialId, filePath: FILE, pid: secondWatchInfo.pid });

// The first model reports its active place and the new face, as strings on Android and as numbers
// on iOS. The other model reports its whole row: five ids after the installation, with the new one
// active at index 4.
it.each([
  ['android', firstWatchInfo, { battery: '6', status: '120' }],
  ['ios', firstWatchInfo, { currentDialId: 6, dialId: 120 }],
  ['android', secondWatchInfo, { result: 4, battery: 5, value: '201,206,211,216,120,' }],
] as const)(
  'installs a watch face, and reports the end of the transfer before the change (%s, %o)',
  async (os, watchInfo, expectedChange) => {
    const { devices, getPayloads } = await connectPhone(os, watchInfo);
    const startTransfer = () =>
      watchInfo === firstWatchInfo
        ? devices.galleryStart(watchInfo.pid, watchInfo.mac, FILE, '120', [])
        : devices.commandDialsOrder(watchInfo.mac, '3', createDownloadArgs('120'));
    // Without a negotiation, the transfer is refused. The same call succeeds below, once
    // `paramsNegotiate` has answered '1'.
    await expect(startTransfer()).rejects.toMatchObject({ code: '10' });

    expect(await devices.paramsNegotiate('', watchInfo.mac)).toBe('1');
    await startTransfer();
    await jest.advanceTimersByTimeAsync(8000);
    const events = getPayloads('DialEvent', 'ChangeDiaEvent');
    expect(events[0]).toMatchObject({ type: 'dialing', progress: 0 });
    // The last two events are compared in order, so a change that is reported before the end of
    // the transfer fails the test.
    expect(events.slice(-2)).toEqual([
      { type: 'dialed', status: 1 },
      { category: 'ChangeDiaEvent', ...expectedChange },
    ]);
  },
);

it('keeps the previous faces if the connection is lost or the transfer fails', async () => {
  const { devices, actions, simulation, getPayloads } = await connectPhone('android', secondWatchInfo);
  await devices.paramsNegotiate('', secondWatchInfo.mac);
  await devices.commandDialsOrder(secondWatchInfo.mac, '3', createDownloadArgs('220'));
  await jest.advanceTimersByTimeAsync(1000);
  // The transfer is still running after one second, so it fails halfway. The row keeps its four
  // faces.
  actions.failTransfer();
  await jest.advanceTimersByTimeAsync(1000);
  expect(getPayloads('DialEvent').at(-1)).toEqual({ type: 'dialed', status: 2 });
  expect(await devices.commandDialsOrder(secondWatchInfo.mac, '0', '')).toMatchObject({ totalDial: 4 });

  await devices.paramsNegotiate('', secondWatchInfo.mac);
  await devices.commandDialsOrder(secondWatchInfo.mac, '3', createDownloadArgs('220'));
  await jest.advanceTimersByTimeAsync(1000);
  simulation.connections.loseConnection(secondWatchInfo.mac);
  // Eight seconds are enough for a complete transfer in the test above, so a face that was
  // installed despite the lost connection would have been reported by now.
  await jest.advanceTimersByTimeAsync(8000);
  expect(getPayloads('ChangeDiaEvent')).toEqual([]);
});

it('reorders and removes faces, but never the last one', async () => {
  const { devices } = await connectPhone('android', secondWatchInfo);
  const sendFaceCommand = (code: string, argument: object) =>
    devices.commandDialsOrder(secondWatchInfo.mac, code, JSON.stringify(argument));
  expect(await sendFaceCommand('1', { ids: ['216', '201', '206', '211'], selectDial: 1 })).toBe(1);
  // An order that leaves out some of the installed faces is refused with 0, and the row stays as
  // it was.
  expect(await sendFaceCommand('1', { ids: ['216', '201'], selectDial: 0 })).toBe(0);
  // Three of the four faces go, which leaves '201'. Its removal is refused below.
  for (const oldDialId of ['216', '206', '211'])
    expect(await sendFaceCommand('2', { oldDialId, newDialId: '0' })).toBe(1);
  expect(await sendFaceCommand('2', { oldDialId: '201', newDialId: '0' })).toBe(0);
  // Index 1 was selected above, but with one face left, 0 is the only valid index.
  expect(await devices.commandDialsOrder(secondWatchInfo.mac, '0', '')).toEqual({
    totalDial: 1,
    selectDial: 0,
    supportMaxDialsNum: 8,
    ids: ['201'],
  });
});

// Four steps lead once around four faces and back to the start. The first model counts its places
// from 1, and the other one counts its row from 0.
it.each([
  [firstWatchInfo, ['2', '3', '4', '1']],
  [secondWatchInfo, [1, 2, 3, 0]],
])('lets the wearer switch through all faces (%o)', async (watchInfo, expectedFaces) => {
  const { actions, watch, getPayloads } = await connectPhone('android', watchInfo);
  for (const expectedFace of expectedFaces) {
    actions.showNextFace(watch);
    // Advancing by zero runs the timers that are already due. A face change is emitted from such a
    // timer.
    await jest.advanceTimersByTimeAsync(0);
    // The active face is in `battery` for the first model on Android, and in `result` for the
    // other one, where `battery` is the number of faces.
    const { battery, result } = getPayloads('ChangeDiaEvent').at(-1) ?? {};
    expect(watchInfo === firstWatchInfo ? battery : result).toBe(expectedFace);
  }
});

it('shows the next watch face if one before the active face is removed', async () => {
  const { devices, getPayloads } = await connectPhone('android', secondWatchInfo);
  const sendFaceCommand = (code: string, argument: object) =>
    devices.commandDialsOrder(secondWatchInfo.mac, code, JSON.stringify(argument));
  // Makes '206' at index 1 active. After '201' is removed, index 1 stays active but now belongs to
  // '211', the next face.
  await sendFaceCommand('1', { ids: ['201', '206', '211', '216'], selectDial: 1 });
  await sendFaceCommand('2', { oldDialId: '201', newDialId: '0' });
  await jest.advanceTimersByTimeAsync(0);
  expect(getPayloads('ChangeDiaEvent').at(-1)).toMatchObject({ result: 1, value: '206,211,216,' });
});

it("shows a custom face with the user's image", async () => {
  const { devices, watch } = await connectPhone('android', firstWatchInfo);
  const imageOptions = { url: { uri: 'picture' }, positionX: '32', positionY: '76', isNet: false };
  await devices.paramsNegotiate('', firstWatchInfo.mac);
  // A custom face has no file and no face id. It is described by the last argument instead.
  await devices.galleryStart(firstWatchInfo.pid, firstWatchInfo.mac, '', '', [
    { ...imageOptions, dialColor: '#00ff00', styleId: '2' },
  ]);
  await jest.advanceTimersByTimeAsync(8000);
  const svg = renderActiveFace(watch, new Date());
  // The test phone's `shrinkImage` returns a JPEG data URL, so this prefix shows that the image
  // has reached the drawn face.
  expect(svg).toContain('data:image/jpeg');
  expect(svg).toContain('#00ff00');
});

it('installs firmware and restarts, unless the battery is low or the connection is lost', async () => {
  const phone = await connectPhone('android', firstWatchInfo);
  const { devices, actions, watch, simulation, getPayloads } = phone;
  const { mac, pid } = firstWatchInfo;
  // At 9%, the watch answers the negotiation with '12'. At 80%, `installFirmware` gets '1' and can
  // go on.
  actions.setBattery(watch, 9, false);
  expect(await devices.consultSppParams(pid, mac)).toBe('12');
  actions.setBattery(watch, 80, false);

  await expect(devices.setOtaFilePath(mac, '/cache/none.bin', '1')).rejects.toMatchObject({ code: '10' });
  // The file has to exist, but its content is not firmware here: `FILE` holds the text from
  // `connectPhone`. The new version comes from the argument of `startSppUpdate`.
  const installFirmware = async () => {
    await devices.setOtaFilePath(mac, FILE, '1');
    expect(await devices.consultSppParams(pid, mac)).toBe('1');
    await devices.startSppUpdate(pid, mac, 'V1.0.13.0');
  };
  await installFirmware();
  await jest.advanceTimersByTimeAsync(1000);
  // Cancels in the middle of the transfer. The watch must keep its old version.
  await devices.cancelSppUpdate(pid, mac);
  await jest.advanceTimersByTimeAsync(1000);
  expect(await devices.getFirmwareVersion(mac)).toBe('1.0.12.0');

  await installFirmware();
  // Loses the connection right after the start. The watch has to be connected again before its
  // version can be read.
  simulation.connections.loseConnection(mac);
  await jest.advanceTimersByTimeAsync(0);
  expect(getPayloads('UpdateEvent').at(-1)).toEqual({ category: 'disblueconnect' });
  await reconnectWatch(phone, firstWatchInfo);
  expect(await devices.getFirmwareVersion(mac)).toBe('1.0.12.0');

  await installFirmware();
  await jest.advanceTimersByTimeAsync(5500);
  expect(getPayloads('UpdateEvent').at(-1)).toEqual({ category: 'updated', status: 1 });
  // After the update, the watch restarts and is not connected. The first attempt to reconnect
  // fails, but it advances the time by 7 seconds, after which the second one succeeds.
  expect(await devices.isDeviceConnect(mac)).toBe(false);
  await expect(reconnectWatch(phone, firstWatchInfo)).rejects.toMatchObject({ code: '1' });
  await reconnectWatch(phone, firstWatchInfo);
  expect(await devices.getFirmwareVersion(mac)).toBe('1.0.13.0');
});

it('delays a transfer until the records have arrived', async () => {
  const { devices, getPayloads, watch } = await connectPhone('android', secondWatchInfo);
  // Asks for a transfer while records are on their way. The first answer is '11', and the final
  // one follows as an event within three seconds. It depends on the call state at that later time,
  // which is why `isOnCall` is set in between.
  const negotiate = async (isOnCall: boolean) => {
    await devices.queryDataNotUpload('');
    expect(await devices.paramsNegotiate('', secondWatchInfo.mac)).toBe('11');
    watch.state.update({ isOnCall });
    await jest.advanceTimersByTimeAsync(3000);
    return getPayloads('UpdateEvent').at(-1);
  };
  expect(await negotiate(true)).toEqual({ category: 'NegotiationEnd', value: '10' });
  // `negotiate` sets the call state after its first request, so the call has to end here for the
  // next round to start without one.
  watch.state.update({ isOnCall: false });
  expect(await negotiate(false)).toEqual({ category: 'NegotiationEnd', value: '1' });
  // The delayed '1' permits the transfer, without another call of `paramsNegotiate`.
  await devices.commandDialsOrder(secondWatchInfo.mac, '3', createDownloadArgs('220'));
});

it('accepts only complete GPS assistance data', async () => {
  const { devices, getPayloads, files } = await connectPhone('android', secondWatchInfo);
  // Has 11 bytes: four for 'EPO1', four for the number 3, and three more. The first nine lack the
  // last two, which makes the file incomplete.
  const completeFile = Uint8Array.from([...Buffer.from('EPO1'), 3, 0, 0, 0, 1, 2, 3]);
  await files.write('/cache/epo', completeFile.subarray(0, 9));
  await expect(devices.checkEpoDataComplete('', '/cache/epo')).rejects.toBeDefined();
  await expect(devices.startEpoFileSend('', '/cache/epo')).rejects.toMatchObject({ code: '2' });

  await files.write('/cache/epo', completeFile);
  await devices.checkEpoDataComplete('', '/cache/epo');
  // The promise settles after the transfer, so the time has to advance before it is awaited.
  const transferPromise = devices.startEpoFileSend('', '/cache/epo');
  await jest.advanceTimersByTimeAsync(8000);
  await transferPromise;
  expect(getPayloads('EpoEvent').slice(-2)).toEqual([
    { category: 'sendEpoAction', progress: 100 },
    { category: 'epoFinishAction' },
  ]);
});
