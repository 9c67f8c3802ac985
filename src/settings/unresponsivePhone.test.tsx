/*
 * Opens settings screens while calls to the phone and the watch stay unanswered, and checks that
 * the user can still leave them. Each screen is closed twice: while it loads, and again after its
 * buttons were tapped, when a request may be pending. The `screens` table says how to open and
 * operate each one. A second test lets the first read fail instead, and expects a retry button
 * that works.
 */
import { fireEvent, screen } from '@testing-library/react';
import { act } from 'react';
import { pressBackKey } from '../../sim/phone/backKey';
import { leaveScreen } from '../app/navigation/CurrentScreenProvider';
import { advanceTime, enterText, renderScreen, tap } from '../app/navigation/screenTesting';
import type { ScreenComponent } from '../app/navigation/types';
import { defaultMsgToggle } from '../device/notificationSettings';
import { LOGIN_INFO, OTHER_WATCH } from '../device/testing';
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
 * Returns a promise that stays pending. Jest moves `jest.mock` above the imports and lets its
 * factory use outer variables only if their names start with `mock`, so the prefix has to stay.
 */
const mockNoResponse = () => new Promise<never>(() => {});
jest.mock('../platform/native/Iot', () => {
  // An operation that a test has replaced is found in the target object; any other name gives a
  // function that doesn't respond. The lookup happens at access time, when `mockNoResponse` has
  // been initialized. Both managers are the same proxy, so a spy on one also applies to the other.
  const manager = new Proxy({}, { get: (mocked, name) => Reflect.get(mocked, name) ?? mockNoResponse });
  return { Iot: { appManager: manager, devicesManager: manager } };
});

/**
 * Params for all screens. Those of a single screen are spread after them and win if a name occurs
 * in both.
 */
const commonParams = { mac: OTHER_WATCH.mac, pid: OTHER_WATCH.pid, userId: '7', loginInfo: LOGIN_INFO };
const contact = { contactName: 'Mum', contactNumber: '1' };

/**
 * Screens with their params, the texts or labels of the buttons that the user taps after opening them, and a text that
 * the user enters before that. In the editors that ask whether to discard changes, the user changes something, because
 * they must not ask while they save.
 */
const screens: Record<
  string,
  [view: ScreenComponent<never>, params?: object, taps?: string[], enteredText?: string]
> = {
  alarms: [AlarmListScreenView, {}, ['New alarm']],
  'a new alarm': [
    CreateNewAlarmScreenView,
    { title: '', createAlarmCallback: mockNoResponse },
    ['SAVE ALARM'],
  ],
  clocks: [WorldClockScreenView, {}, ['Add']],
  tasks: [TaskRemindersScreenView, {}, ['Add']],
  'a new task': [
    AddNewTaskReminderScreenView,
    {
      title: '',
      alarmItem: { id: '1', taskMsg: 'Milk', isOpen: false, selectDay: '', repeatType: '0' },
      updateAlarmCallback: mockNoResponse,
    },
    ['CONFIRM'],
    'Bread',
  ],
  cards: [QuickCardScreenView, {}, ['Edit']],
  'pages of cards': [
    QuickCardListEditScreenView,
    {
      editDataList: ['0', '1'].map((key) => ({ id: Number(key), key, imageList: [] })),
      updateEditCallback: mockNoResponse,
    },
    ['Delete: Widget 1', 'YES', 'CONFIRM'],
  ],
  'one page of cards': [
    QuickCardDetailScreenView,
    { updateQuickCardCallback: mockNoResponse },
    ['Steps 1/6', 'CONFIRM'],
  ],
  widgets: [WidgetsScreenView, {}, ['CONFIRM']],
  replies: [QuickReplyScreenView, {}, ['Add quick reply']],
  'a new reply': [
    CreateNewQuickReplyView,
    { isCreate: true, id: 0, replyMsg: 'Yes', title: '', createQuickReplyCallback: mockNoResponse },
    ['CONFIRM'],
    'No',
  ],
  contacts: [ContactsListScreenView, {}, ['Add']],
  'the phone book': [
    ContactsListSearchScreenView,
    { addContactsList: [contact], onUpdateContactsListFun: mockNoResponse },
  ],
  notifications: [NotifyMsgScreenView],
  "an iPhone's notifications": [NotifyMessageScreenView, { pairInfo: { isPaired: true, ancsState: true } }],
  'other apps': [MoreNotifyMessageScreenView, { msgToggle: defaultMsgToggle }],
  'the access guide': [NoticeGuideScreenView, {}, ['Get access']],
  'the water reminder': [SedentaryReminderScreenView, { type: 'waterRemind', toggle: true, title: '' }],
  'a switch': [SwitchScreenView, { type: 'disturbMode', toggle: true }],
};

function openScreen(name: string) {
  // Entries may end early, such as the one for notifications, which is only a view. The defaults
  // then mean no extra params and no taps.
  const [view, params = {}, taps = [], enteredText] = screens[name] as (typeof screens)[string];
  const navigation = renderScreen(view as ScreenComponent<Record<string, unknown>>, {
    ...commonParams,
    ...params,
  });
  return { navigation, taps, enteredText };
}

/**
 * Resolves to true, so a question could be confirmed without anyone noticing that it was asked.
 * That's why the test looks at the calls of this function, too, and not only at whether the screen
 * closes.
 */
const showDialog = jest.fn(async () => true);

beforeEach(() => {
  jest.useFakeTimers();
  setConfirmHandler(showDialog);
  // These functions don't belong to the mocked managers, so they have to be silenced separately.
  for (const name of ['getInstalledApps', 'requestPermissions', 'checkPermissions'] as const) {
    jest.spyOn(systemServices, name).mockImplementation(mockNoResponse);
  }
});
it.each(Object.keys(screens))(
  'can be closed even if neither the phone nor the watch responds: %s',
  async (name) => {
    const { navigation, taps, enteredText } = openScreen(name);
    // Goes back with the back key, or leaves the screen directly if the key press was not handled.
    // `void` makes the callback return nothing, so that `act` stays synchronous.
    const closeScreen = () => {
      act(() => void (pressBackKey() || leaveScreen(navigation)));
      return advanceTime(0);
    };

    // The first attempt happens while the initial requests are unanswered. `pop` is a mock, so the
    // screen stays rendered and the test can go on with it. After a minute, no loading indicator
    // may be left.
    await closeScreen();
    expect(navigation.pop).toHaveBeenCalledTimes(1);
    await advanceTime(60_000);
    expect(screen.queryByRole('progressbar')).toBeNull();

    if (enteredText) await enterText(enteredText);
    await tap(...taps);
    // Gives the tapped action some time without an answer before the screen is closed again. A
    // total of two `pop` calls shows that both attempts worked and that the action didn't close
    // the screen by itself.
    await advanceTime(5000);
    await closeScreen();
    expect([navigation.pop.mock.calls.length, showDialog.mock.calls]).toEqual([2, []]);
  },
);

it.each([
  ['alarms', 'getAlarmClock'],
  ['clocks', 'getWorldClock'],
  ['tasks', 'getTaskReminder'],
  ['cards', 'getQuickCardList'],
  ['replies', 'getQuickReplies'],
  ['contacts', 'getContacts'],
  ['the phone book', 'getPhoneContactList'],
] as const)('shows a retry button only if loading has failed: %s', async (name, operation) => {
  // Without this answer, the connection check would stay pending like every other operation that
  // isn't replaced.
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const readSpy = jest.spyOn(Iot.devicesManager, operation);
  // Only the first read fails. Later ones return an empty list, so the retry can succeed.
  readSpy.mockRejectedValueOnce(new Error('no')).mockResolvedValue('[]');
  openScreen(name);
  await advanceTime(1000);
  const retryButton = { name: 'Operation failed. Please try again.' };
  // `getByRole` throws if there is no such button, so this also checks that the failure is shown.
  // Afterwards there must have been exactly two reads, and the button must be gone.
  fireEvent.click(screen.getByRole('button', retryButton));
  await advanceTime(1000);
  expect([readSpy.mock.calls.length, screen.queryByRole('button', retryButton)]).toEqual([2, null]);
});
