/*
 * Renders the widgets screen with simulated replies of the watch, and checks what it shows, writes
 * and reports in toasts. `openScreen` replaces the read and write operations before it renders,
 * because the screen reads the widgets as soon as it is mounted. Time is simulated, so timeouts
 * and the pause between two taps pass only when a helper advances it.
 */
import { fireEvent, screen } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen, tap } from '../../../app/navigation/screenTesting';
import { onToast } from '../../../app/widgets/testing';
import { LOGIN_INFO } from '../../../device/testing';
import { Iot } from '../../../platform/native/Iot';
import { moveRow } from '../testing';
import { WidgetsScreenView } from './WidgetsScreenView';

const toasts: string[] = [];

beforeEach(() => {
  jest.useFakeTimers();
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});

async function openScreen(readWidgets: () => Promise<string>) {
  jest.spyOn(Iot.devicesManager, 'getCardInfo').mockImplementation(readWidgets);
  const writeSpy = jest.spyOn(Iot.devicesManager, 'setCardInfo').mockResolvedValue(undefined);
  const navigation = renderScreen(WidgetsScreenView, { mac: 'c4', pid: '', loginInfo: LOGIN_INFO });
  await advanceTime();
  return { navigation, writeSpy };
}

it('saves the widgets in their new order, without unknown ones', async () => {
  // The IDs are the fourth field between colons. 0 and 9 match no known widget and are dropped,
  // and 5 is absent, so Phone Call is offered as not added.
  const { navigation, writeSpy } = await openScreen(async () => '1:0:5:0,1,9,2,3,4');
  expect(getScreenText()).toBe(
    'WIDGETS | Added | Activity | Heart Rate | Weather | Sleep | Not added | Phone Call',
  );
  for (const name of ['Heart Rate', 'Activity']) fireEvent.click(screen.getByText(name));
  // The second tap was too early, because another widget may have moved under the finger.
  expect([toasts, getScreenText()]).toEqual([
    [],
    'WIDGETS | Added | Activity | Weather | Sleep | Not added | Phone Call | Heart Rate',
  ]);
  // After the pause, taps count again. Three widgets are left, which is the minimum, so this one
  // stays and a toast appears.
  await advanceTime();
  fireEvent.click(screen.getByText('Activity'));
  expect(toasts).toEqual(['The watch needs at least 3 widgets.']);
  // Weather moves before Activity, which gives 3, 1, 4, and Phone Call adds 5. The written list
  // starts with 0, and the count of 5 includes it.
  await moveRow('Weather', -1);
  await tap('Phone Call', 'CONFIRM');
  expect(writeSpy).toHaveBeenCalledWith('c4', '0,3,1,4,5', true, 5);
  expect(navigation.pop).toHaveBeenCalled();
});

it.each([
  ['rejects it', () => Promise.reject({ code: '1', message: 'refused' })],
  ['never responds', () => new Promise(() => {})],
])('keeps the selection if the watch %s', async (_, writeWidgets) => {
  const { navigation, writeSpy } = await openScreen(async () => '1:0:4:0,1,2,3');
  writeSpy.mockImplementation(writeWidgets);
  await tap('CONFIRM');
  await advanceTime(16_000);
  expect([toasts, navigation.pop.mock.calls, getScreenText()]).toEqual([
    ['Setting failed'],
    [],
    'WIDGETS | Added | Activity | Heart Rate | Weather | Not added | Sleep | Phone Call',
  ]);
});

it('accepts a late confirmation from a slow watch', async () => {
  const { navigation, writeSpy } = await openScreen(async () => '1:0:4:0,1,2,3');
  writeSpy.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 14_000)));
  await tap('CONFIRM');
  expect(getScreenText()).toBe('(loading) | Loading...');
  await advanceTime(14_000);
  expect([toasts, navigation.pop.mock.calls]).toEqual([['Setting successful'], [[]]]);
});

// The presenter gives up reading after 10 seconds, so 11 are enough for each case. `0,1,2` has one
// field instead of four and is ignored without a toast. Both lists stay empty, which makes the
// confirm button do nothing.
it.each([
  ['returns an error', () => Promise.reject({ code: '1', message: 'refused' }), ['Syncing failed']],
  ['does not respond', () => new Promise<string>(() => {}), ['Syncing failed']],
  ['sends an invalid response', async () => '0,1,2', []],
])('does not save widgets that could not be read: the watch %s', async (_, readWidgets, messages) => {
  const { writeSpy } = await openScreen(readWidgets);
  await advanceTime(11_000);
  await tap('CONFIRM');
  expect([toasts, getScreenText(), writeSpy.mock.calls]).toEqual([messages, 'WIDGETS', []]);
});
