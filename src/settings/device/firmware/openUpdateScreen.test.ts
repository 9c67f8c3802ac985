/*
 * Checks the two conditions that guard the update screen: the watch must be connected, and its
 * battery must not be known to be low.
 */
import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import { Iot } from '../../../platform/native/Iot';
import { openUpdateIfConnected } from './openUpdateScreen';

// The disconnected row has 80 percent, so only the connection can stop it. Rows 19 and 20 sit on
// either side of the limit, and -1 passes although it is below 20.
it.each([
  ['disconnected watch', false, 80, 'Please connect the device first'],
  ['low battery', true, 19, 'Battery is too low'],
  ['just enough battery', true, 20, undefined],
  ['unknown battery level', true, -1, undefined],
])(
  'opens the update screen only if an update is possible: %s',
  async (_, isConnected, battery, expectedToast) => {
    const showToast = jest.fn();
    onToast(showToast);
    jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(isConnected);
    const navigation = createTestNavigation();
    await openUpdateIfConnected(navigation, { mac: 'aa11', pid: '1', swVersion: '1.0.0.0', battery });
    expect(navigation.navigate).toHaveBeenCalledTimes(expectedToast ? 0 : 1);
    if (expectedToast) expect(showToast).toHaveBeenCalledWith(expect.stringContaining(expectedToast));
  },
);
