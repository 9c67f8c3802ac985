/*
 * Opens settings pages while the native layer and the phone's system services never answer, and
 * checks that a page neither traps the user nor stays busy. `open` renders an entry of the `pages`
 * table with a test navigation, and `pass` moves the fake clock on. The first test leaves the
 * page, waits a minute, does the page's own action and leaves again. The second gives two native
 * operations real answers through spies, to see a failed list being asked for again.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { act, type ComponentType } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { pressBackKey } from '../../sim/phone/backKey';
import { leaveScreen, OwnScreen } from '../app/navigation/OwnScreen';
import { useScreenProps } from '../app/navigation/screenProps';
import { createTestNavigation } from '../app/navigation/testing';
import type { ScreenInput, ScreenNavigation } from '../app/navigation/types';
import { OverlayHost } from '../app/widgets/overlay/OverlayHost';
import { defaultMsgToggle } from '../device/msgToggle';
import { LOGIN, OTHER_WATCH } from '../device/testing';
import { setConfirmHandler } from '../platform/confirmDialog';
import { Iot } from '../platform/native/Iot';
import { systemServices } from '../platform/systemServices';
import { ContactsListScreenView } from './notify/ContactsListScreenView';
import { ContactsListSearchScreenView } from './notify/ContactsListSearchScreenView';
import { CreateNewQuickReplyView } from './notify/CreateNewQuickReplyView';
import { MoreNotifyMessageScreenView } from './notify/MoreNotifyMessageScreenView';
import { NoticeGuideScreenView } from './notify/NoticeGuideScreenView';
import { NotifyMessageScreenView } from './notify/NotifyMessageScreenView';
import { NotifyMsgScreenView } from './notify/NotifyMsgScreenView';
import { QuickReplyScreenView } from './notify/QuickReplyScreenView';
import { SedentaryReminderScreenView } from './notify/SedentaryReminderScreenView';
import { SwitchScreenView } from './switches/SwitchScreenView';
import { AlarmListScreenView } from './tools/alarms/AlarmListScreenView';
import { CreateNewAlarmScreenView } from './tools/alarms/CreateNewAlarmScreenView';
import { QuickCardDetailScreenView } from './tools/cards/QuickCardDetailScreenView';
import { QuickCardListEditScreenView } from './tools/cards/QuickCardListEditScreenView';
import { QuickCardScreenView } from './tools/cards/QuickCardScreenView';
import { WorldClockScreenView } from './tools/clocks/WorldClockScreenView';
import { AddNewTaskReminderScreenView } from './tools/tasks/AddNewTaskReminderScreenView';
import { TaskRemindersScreenView } from './tools/tasks/TaskRemindersScreenView';
import { WidgetsScreenView } from './tools/widgets/WidgetsScreenView';

/**
 * A promise that never settles, unlike a rejection, which a page could handle at once. Jest lifts
 * `jest.mock` above the imports and lets its factory use outer variables only if their names start
 * with "mock".
 */
const mockSilence = () => new Promise<never>(() => {});
jest.mock('../platform/native/Iot', () => {
  // A spy set with `jest.spyOn` is stored on the proxy's target, so the target is looked up first
  // and the rest falls back to silence. `mockSilence` is read only when a property is accessed,
  // because the factory itself may run before that constant has its value.
  const manager = new Proxy({}, { get: (mocked, name) => Reflect.get(mocked, name) ?? mockSilence });
  return { Iot: { appManager: manager, devicesManager: manager } };
});

/**
 * Goes to each page below its own params, so an entry of `pages` can override these values.
 */
const watch = { mac: OTHER_WATCH.mac, pid: OTHER_WATCH.pid, userId: '7', loginInfo: LOGIN };
const contact = { contactName: 'Mum', contactNumber: '1' };

/**
 * With `never` as the params type, views that take different params fit into one table.
 */
type View = ComponentType<ScreenInput<never>>;

/** What a page is opened with, and what the user then taps: a button, or what the header calls. */
const pages: Record<string, [view: View, params?: object, tap?: string]> = {
  alarms: [AlarmListScreenView, {}, 'New alarm'],
  'a new alarm': [CreateNewAlarmScreenView, { title: '', createAlarmCallback: mockSilence }, 'SAVE ALARM'],
  clocks: [WorldClockScreenView, {}, 'Add'],
  tasks: [TaskRemindersScreenView, {}, 'Add'],
  'a new task': [
    AddNewTaskReminderScreenView,
    {
      title: '',
      alarmItem: { id: '1', taskMsg: 'Milk', isOpen: false, selectDay: '', repeatType: '0' },
      updateAlarmCallback: mockSilence,
    },
    'save',
  ],
  cards: [QuickCardScreenView, {}, 'edit'],
  'pages of cards': [QuickCardListEditScreenView, { updateEditCallback: mockSilence }, 'save'],
  'one page of cards': [QuickCardDetailScreenView, { updateQuickCardCallback: mockSilence }, 'save'],
  widgets: [WidgetsScreenView, {}, 'sureSettingClick'],
  replies: [QuickReplyScreenView, {}, 'Add quick reply'],
  'a new reply': [
    CreateNewQuickReplyView,
    { isCreate: true, id: 0, replyMsg: 'Yes', title: '', createQuickReplyCallback: mockSilence },
    'CONFIRM',
  ],
  contacts: [ContactsListScreenView, {}, 'Add'],
  'the phone book': [
    ContactsListSearchScreenView,
    { addContactsList: [contact], onUpdateContactsListFun: mockSilence },
  ],
  notifications: [NotifyMsgScreenView],
  "an iPhone's notifications": [NotifyMessageScreenView, { pairInfo: { isPaired: true, ancsState: true } }],
  'other apps': [MoreNotifyMessageScreenView, { msgToggle: defaultMsgToggle }],
  'the access guide': [NoticeGuideScreenView, {}, 'Get access'],
  'the water reminder': [SedentaryReminderScreenView, { type: 'waterRemind', toggle: true, title: '' }],
  'a switch': [SwitchScreenView, { type: 'disturbMode', toggle: true }],
};

/**
 * The overlay host stands beside the page, so that what a page opens over itself is rendered here
 * too.
 */
function Shown({ view: Page, navigation }: { view: View; navigation: ScreenNavigation<never> }) {
  const screenProps = useScreenProps();
  return (
    <SafeAreaInsetsContext value={{ top: 24, left: 0, right: 0, bottom: 0 }}>
      <OwnScreen navigation={navigation}>
        <Page navigation={navigation} screenProps={screenProps} />
      </OwnScreen>
      <OverlayHost />
    </SafeAreaInsetsContext>
  );
}

function open(name: string) {
  const [view, params = {}, tap] = pages[name] as (typeof pages)[string];
  const navigation = createTestNavigation<Record<string, unknown>>({ ...watch, ...params });
  render(<Shown view={view} navigation={navigation as never} />);
  return { navigation, tap };
}

/**
 * Runs the timers that fall due and the promises between them inside `act`, so React has applied
 * the updates when it resolves. `pass(0)` lets pending promises go on without moving the clock.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
/**
 * Resolves to true at once, so a page that asks before leaving isn't held up by it. The recorded
 * calls are what gives such a page away.
 */
const questions = jest.fn(async () => true);

beforeEach(() => {
  jest.useFakeTimers();
  setConfirmHandler(questions);
  for (const name of ['installedApps', 'requestPermissions', 'checkPermissions'] as const) {
    // These calls don't go through the mocked Iot module, so they have to be silenced separately.
    jest.spyOn(systemServices, name).mockImplementation(mockSilence);
  }
});
afterEach(() => {
  // Unmounts while the fake timers are still installed, so that timers a page clears on its way
  // out belong to the same clock.
  cleanup();
  jest.useRealTimers();
});

it.each(Object.keys(pages))('can be left although neither phone nor watch answer: %s', async (name) => {
  const { navigation, tap } = open(name);
  const leave = () => {
    // `leaveScreen` runs only if the back key reports that nothing handled it. `void` keeps `act`
    // from getting a return value.
    act(() => void (pressBackKey() || leaveScreen(navigation)));
    return pass(0);
  };

  // The first attempt comes right after opening, while the requests are still pending. `pop` is
  // only recorded, so the page stays mounted for the steps that follow.
  await leave();
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  // After a minute without an answer the page must have stopped showing progress.
  await pass(60_000);
  expect(screen.queryByRole('progressbar')).toBeNull();

  // `tap` is either the name of a function that the page has put into its navigation params for
  // the header, or a text on the page. If the text occurs more than once, the last one is clicked.
  const fromHeader = tap && navigation.params[tap];
  if (typeof fromHeader === 'function') act(() => fromHeader());
  else if (tap) fireEvent.click(screen.getAllByText(tap).at(-1) as HTMLElement);
  await pass(5000);
  await leave();
  // One `pop` from before the tap and one from after it make 2, and no question may have been
  // asked either time.
  expect([navigation.pop.mock.calls.length, questions.mock.calls]).toEqual([2, []]);
});

it.each([
  ['alarms', 'getAlarmClock'],
  ['clocks', 'getWorldClock'],
  ['tasks', 'getTaskReminder'],
  ['cards', 'getQuickCardList'],
  ['replies', 'getQuickReplies'],
  ['contacts', 'getContacts'],
  ['the phone book', 'getPhoneContactList'],
] as const)('asks again at a tap, but only for a list that could not be had: %s', async (name, operation) => {
  // Without this the connection check would stay silent as well, and the list might never be
  // requested.
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const read = jest.spyOn(Iot.devicesManager, operation);
  // The first read fails and later ones give an empty list.
  read.mockRejectedValueOnce(new Error('no')).mockResolvedValue('[]');
  open(name);
  await pass(1000);
  const again = { name: 'Operation failed. Please try again.' };
  fireEvent.click(screen.getByRole('button', again));
  await pass(1000);
  // Two reads and no button left: an empty list counts as an answer, not as a failure.
  expect([read.mock.calls.length, screen.queryByRole('button', again)]).toEqual([2, null]);
});
