import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import { LOGIN_INFO } from '../../../device/testing';
import { Iot } from '../../../platform/native/Iot';
import { type WidgetEntry, type WidgetsParams, WidgetsScreen } from './WidgetsScreen';

const toasts: string[] = [];
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const getNames = (widgets: readonly WidgetEntry[]) => widgets.map(({ name }) => name).join(', ');

beforeEach(() => {
  jest.useFakeTimers();
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});
afterEach(() => jest.restoreAllMocks());

function openScreen(readWidgets: () => Promise<string>) {
  jest.spyOn(Iot.devicesManager, 'getCardInfo').mockImplementation(readWidgets);
  const navigation = createTestNavigation<WidgetsParams>({ mac: 'c4', pid: '', loginInfo: LOGIN_INFO });
  const screen = new WidgetsScreen(navigation as never);
  screen.onMount();
  const writeSpy = jest.spyOn(Iot.devicesManager, 'setCardInfo').mockResolvedValue(undefined);
  return { screen, navigation, writeSpy, save: () => navigation.params.sureSettingClick?.() };
}

it('saves the widgets in their new order, without unknown ones', async () => {
  const { screen, navigation, writeSpy, save } = openScreen(async () => '1:0:5:0,1,9,2,3,4');
  await advanceTime(0);
  const [activity, heart, weather, sleep] = screen.state.addedWidgets as WidgetEntry[];
  expect([getNames(screen.state.addedWidgets), getNames(screen.state.normalWidgets)]).toEqual([
    'Activity, Heart Rate, Weather, Sleep',
    'Phone Call',
  ]);
  screen.removeWidget(heart as WidgetEntry);
  // The second tap of a double tap.
  screen.removeWidget(activity as WidgetEntry);
  expect(toasts).toEqual([]);
  await advanceTime(500);
  screen.removeWidget(activity as WidgetEntry);
  expect(toasts).toEqual(['The watch needs at least 3 widgets.']);
  screen.reorderWidgets([weather, activity, sleep] as WidgetEntry[]);
  await advanceTime(500);
  screen.addWidget(screen.state.normalWidgets[0] as WidgetEntry);
  save();
  await advanceTime(0);
  expect(writeSpy).toHaveBeenCalledWith('c4', '0,3,1,4,5', true, 5);
  expect(navigation.pop).toHaveBeenCalled();
});

it.each([
  ['rejects it', () => Promise.reject({ code: '1', message: 'refused' })],
  ['never responds', () => new Promise(() => {})],
])('keeps the selection if the watch %s', async (_, writeWidgets) => {
  const { screen, navigation, writeSpy, save } = openScreen(async () => '1:0:4:0,1,2,3');
  await advanceTime(0);
  writeSpy.mockImplementation(writeWidgets);
  save();
  await advanceTime(16_000);
  expect(screen.state.showLoadingDialog).toBe(false);
  expect([toasts, navigation.pop.mock.calls, getNames(screen.state.addedWidgets)]).toEqual([
    ['Setting failed'],
    [],
    'Activity, Heart Rate, Weather',
  ]);
});

it('accepts a late confirmation from a slow watch', async () => {
  const { navigation, writeSpy, save } = openScreen(async () => '1:0:4:0,1,2,3');
  await advanceTime(0);
  writeSpy.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 14_000)));
  save();
  await advanceTime(14_000);
  expect([toasts, navigation.pop.mock.calls]).toEqual([['Setting successful'], [[]]]);
});

it.each([
  ['returns an error', () => Promise.reject({ code: '1', message: 'refused' }), ['Syncing failed']],
  ['does not respond', () => new Promise<string>(() => {}), ['Syncing failed']],
  ['sends an invalid response', async () => '0,1,2', []],
])('does not save widgets that could not be read: the watch %s', async (_, readWidgets, messages) => {
  const { screen, writeSpy, save } = openScreen(readWidgets);
  await advanceTime(11_000);
  save();
  expect([toasts, screen.state.showLoadingDialog, writeSpy.mock.calls]).toEqual([messages, false, []]);
});
