import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import { LOGIN } from '../../../device/testing';
import { Iot } from '../../../platform/native/Iot';
import { type WidgetEntry, type WidgetsParams, WidgetsScreen } from './WidgetsScreen';

const told: string[] = [];
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const names = (widgets: readonly WidgetEntry[]) => widgets.map(({ name }) => name).join(', ');

beforeEach(() => {
  jest.useFakeTimers();
  told.length = 0;
  onToast((text) => told.push(text));
});
afterEach(() => jest.restoreAllMocks());

function open(answer: () => Promise<string>) {
  jest.spyOn(Iot.devicesManager, 'getCardInfo').mockImplementation(answer);
  const navigation = createTestNavigation<WidgetsParams>({ mac: 'c4', pid: '', loginInfo: LOGIN });
  const screen = new WidgetsScreen(navigation as never);
  screen.onMount();
  const set = jest.spyOn(Iot.devicesManager, 'setCardInfo').mockResolvedValue(undefined);
  return { screen, navigation, set, save: () => navigation.params.sureSettingClick?.() };
}

it('writes the widgets in their new order, and leaves out what it does not know', async () => {
  const { screen, navigation, set, save } = open(async () => '1:0:5:0,1,9,2,3,4');
  await wait(0);
  const [activity, heart, weather, sleep] = screen.state.addedWidgets as WidgetEntry[];
  expect([names(screen.state.addedWidgets), names(screen.state.normalWidgets)]).toEqual([
    'Activity, Heart Rate, Weather, Sleep',
    'Phone Call',
  ]);
  screen.remove(heart as WidgetEntry);
  // The second touch of a double tap.
  screen.remove(activity as WidgetEntry);
  expect(told).toEqual([]);
  await wait(500);
  screen.remove(activity as WidgetEntry);
  expect(told).toEqual(['The watch needs at least 3 widgets.']);
  screen.reorder([weather, activity, sleep] as WidgetEntry[]);
  await wait(500);
  screen.add(screen.state.normalWidgets[0] as WidgetEntry);
  save();
  await wait(0);
  expect(set).toHaveBeenCalledWith('c4', '0,3,1,4,5', true, 5);
  expect(navigation.pop).toHaveBeenCalled();
});

it.each([
  ['refuses it', () => Promise.reject({ code: '1', message: 'refused' })],
  ['never answers', () => new Promise(() => {})],
])('keeps the choice when the watch %s', async (_, answer) => {
  const { screen, navigation, set, save } = open(async () => '1:0:4:0,1,2,3');
  await wait(0);
  set.mockImplementation(answer);
  save();
  await wait(16_000);
  expect(screen.state.showLoadingDialog).toBe(false);
  expect([told, navigation.pop.mock.calls, names(screen.state.addedWidgets)]).toEqual([
    ['Setting failed'],
    [],
    'Activity, Heart Rate, Weather',
  ]);
});

it('takes the late yes of a slow watch for one', async () => {
  const { navigation, set, save } = open(async () => '1:0:4:0,1,2,3');
  await wait(0);
  set.mockImplementation(() => new Promise((taken) => setTimeout(taken, 14_000)));
  save();
  await wait(14_000);
  expect([told, navigation.pop.mock.calls]).toEqual([['Setting successful'], [[]]]);
});

it.each([
  ['refuses', () => Promise.reject({ code: '1', message: 'refused' }), ['Syncing failed']],
  ['is silent', () => new Promise<string>(() => {}), ['Syncing failed']],
  ['talks nonsense', async () => '0,1,2', []],
])('writes nothing to a watch that %s', async (_, answer, messages) => {
  const { screen, set, save } = open(answer);
  await wait(11_000);
  save();
  expect([told, screen.state.showLoadingDialog, set.mock.calls]).toEqual([messages, false, []]);
});
