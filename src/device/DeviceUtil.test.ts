/*
 * Checks how DeviceUtil derives a watch's name and icon from its product ID, builds an upload form
 * and sends the notification settings to a watch. The settings tests run against the shared
 * StorageUtils instance, so each one first puts MSGTOGGLE into the state it needs. Native calls
 * and storage failures are simulated with spies, and the results are read from what those spies
 * receive or from storage afterwards.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { FileStore } from '../platform/FileStore';
import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { setToastHandler } from '../platform/showToast';
import { MSGTOGGLE } from '../platform/storageKeys';
import { DeviceUtil } from './DeviceUtil';
import { loadNotificationSettings } from './notificationSettings';

// The same ID appears as a number and as a string, because both forms must lead to the same model.
test.each([
  [888612945, 'Watch Kesto 2_', 'second'],
  ['888612945', 'Watch Kesto 2_', 'second'],
  ['2195045234', 'QIV Watch Kesto_', 'first'],
  ['', 'QIV Watch Kesto_', 'first'],
])('the watch with the product ID %p has the name %p and the icon of the %s model', (pid, name, icon) => {
  expect(DeviceUtil.getWatchName(pid)).toBe(name);
  const icons = { scanDeviceItemIcon: 'first', scanDeviceItemIcon2: 'second' };
  expect(DeviceUtil.getWatchIcon(pid, icons)).toBe(icon);
});

test('a form contains only images with a URI and fields with a value', async () => {
  const onToast = jest.fn();
  setToastHandler(onToast);
  jest
    .spyOn(FileStore, 'createFilePart')
    .mockImplementation(async (_, name, type) => new File([], name, { type }));

  // The skipped image still counts for the numbering: the URI at index 1 becomes image2.jpg, not
  // image1.jpg. The number 999 arrives as the string '999'.
  const form = await new DeviceUtil()._onCreateFormData([{ imageUrl: '' }, { imageUrl: 'file://a' }], {
    pid: '1',
    name: 'n',
    customIndex: 999,
    tag: '',
  });

  expect([...form].map(([name, part]) => [name, part instanceof File ? part.name : part])).toEqual([
    ['image', 'image2.jpg'],
    ['pid', '1'],
    ['name', 'n'],
    ['customIndex', '999'],
  ]);
  expect(onToast).toHaveBeenCalledTimes(1);
});

test.each([
  ['the stored settings', { totalToggle: false }],
  ['the default settings, which are then saved', undefined],
])('sends %s to a connected watch', async (_, stored) => {
  const storage = StorageUtils.getInstance();
  // Without the removal, the settings stored by the first row would still be there for the second.
  if (stored) await storage._sava3(MSGTOGGLE, stored, null);
  else storage._remove(MSGTOGGLE);
  // Resolves as soon as the settings reach the native call. If nothing is sent, the test fails by
  // timing out.
  const sentSettings = await new Promise<unknown>((resolve) => {
    jest.spyOn(Iot.devicesManager, 'setMessageSwitch').mockImplementation(async (_mac, switches) => {
      resolve(JSON.parse(switches));
    });
    void new DeviceUtil()._onSetMsgSwitch('aabbccddeeff');
  });
  const storedSettings = await new Promise<unknown>((resolve, reject) =>
    storage._load(MSGTOGGLE, resolve, reject),
  );
  expect(sentSettings).toEqual(storedSettings);
  expect(sentSettings).toMatchObject(stored ?? { totalToggle: true, screenOnOff: false });
});

test('sends the default settings even if they cannot be saved', async () => {
  StorageUtils.getInstance()._remove(MSGTOGGLE);
  jest.spyOn(console, 'debug').mockImplementation();
  // Only the next write fails; later ones work again.
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
  const sent = jest.spyOn(Iot.devicesManager, 'setMessageSwitch');
  await new DeviceUtil()._onSetMsgSwitch('aabbccddeeff');
  expect(sent).toHaveBeenCalledTimes(1);
});

test('sends and saves nothing if the settings cannot be read', async () => {
  await StorageUtils.getInstance()._sava3(MSGTOGGLE, { totalToggle: false }, null);
  // The rejection applies to one read, which _onSetMsgSwitch uses up, so the final load sees the
  // real storage. It would reveal defaults written over the user's settings.
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('busy'));
  const sent = jest.spyOn(Iot.devicesManager, 'setMessageSwitch');
  await new DeviceUtil()._onSetMsgSwitch('aabbccddeeff');
  expect(sent).not.toHaveBeenCalled();
  expect(await loadNotificationSettings()).toEqual({ totalToggle: false });
});
