/*
 * Runs the monitoring screens against a stubbed watch and checks three things: the text on the
 * screen, the calls that reach the watch, and what is passed to the previous or next screen. Time
 * is faked, so slow, failing and missing answers can be played through by moving the clock. The
 * helpers render a screen and then let time pass, because the first answers arrive after
 * rendering. A test that needs other answers replaces the stubs before it opens its screen.
 */
import { cleanup } from '@testing-library/react';
import {
  advanceTime,
  getScreenText,
  openNextScreen,
  renderScreen,
  tap,
  turnWheel,
} from '../../app/navigation/screenTesting';
import { onToast } from '../../app/widgets/testing';
import { LOGIN_INFO } from '../../device/testing';
import { Iot } from '../../platform/native/Iot';
import { SedentaryReminderScreenView } from '../../settings/notify/SedentaryReminderScreenView';
import type { ContinuousMonitorParams } from './ContinuousMonitorScreen';
import {
  AutoPressureDetectionScreenView,
  BloodOxyKeepMonitorScreenView,
  HeartRateKeepMonitorScreenView,
} from './ContinuousMonitorScreenView';
import { HealthKeepMonitorScreenView } from './HealthKeepMonitorScreenView';
import { HeartRateSetScreenView } from './HeartRateSetScreenView';
import { parseThresholds } from './thresholds';

const watch = Iot.devicesManager;
const showToast = jest.fn();
const userId = String(LOGIN_INFO.userVO.userId);

// These are the answers of a connected watch that accepts every change. No answer is set here for
// getParamSetting, so the tests that read a switch set their own.
beforeEach(() => {
  jest.useFakeTimers();
  onToast(showToast);
  jest.spyOn(watch, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(watch, 'isDeviceConnecting').mockResolvedValue(true);
  jest.spyOn(watch, 'getHealtKeepMonitor').mockResolvedValue('2D78A555');
  jest.spyOn(watch, 'setHealtKeepMonitor').mockResolvedValue(undefined);
  jest.spyOn(watch, 'healthFunction').mockResolvedValue(undefined);
});

/**
 * The same four values as in the stubbed string 2D78A555, read two digits at a time: 2D is 45, 78
 * is 120, A5 is 165 and 55 is 85.
 */
const watchThresholds = {
  staticHeartRateLow: 45,
  staticHeartRateHigh: 120,
  sportHeartRateHigh: 165,
  staticBloodOxyLow: 85,
};

// Text is parsed as hexadecimal in either case, while an object is taken as it is. 2D78 is too
// short: the third and fourth values are cut from nothing and become NaN, which is refused, as are
// the missing fields of an empty object.
it('parses the thresholds from Android and iOS, and rejects anything else', () => {
  expect(parseThresholds('2d78A555')).toEqual(watchThresholds);
  expect(parseThresholds(watchThresholds)).toEqual(watchThresholds);
  expect(() => parseThresholds('2D78')).toThrow();
  expect(() => parseThresholds({} as never)).toThrow();
});

type MonitorView = typeof HeartRateKeepMonitorScreenView;

/**
 * The given parameters override the defaults, even with undefined: isOpen: undefined makes the
 * screen ask the watch for the switch, whereas leaving it out means that the switch is on.
 */
async function openScreen(
  View: MonitorView,
  params: Parameters<typeof renderScreen<ContinuousMonitorParams>>[1] = {},
) {
  renderScreen(View, { mac: 'aa', isOpen: true, ...params });
  await advanceTime();
}

/** Selects a value for the alert with this title. */
async function setAlert(title: string, value: string) {
  // The row and the wheel share the alert's title, so one text finds both.
  await tap(title);
  turnWheel(title, value);
  await tap('CONFIRM');
}

const HIGH_HEART_RATE = 'HIGH RESTING HEART RATE ALERT';
const LOW_OXYGEN = 'Low blood oxygen alert';

// The watch takes the four thresholds in one call, so changing one alert means sending the other
// three along unchanged. "Off" is 0 for a low alert and 255 for a high one, values that a
// measurement can't fall below or rise above in practice.
describe('an alert', () => {
  it.each([
    [
      'set to another value',
      BloodOxyKeepMonitorScreenView,
      LOW_OXYGEN,
      '90%',
      { ...watchThresholds, staticBloodOxyLow: 90 },
    ],
    [
      'switched off (for low values)',
      BloodOxyKeepMonitorScreenView,
      LOW_OXYGEN,
      'Off',
      { ...watchThresholds, staticBloodOxyLow: 0 },
    ],
    [
      'switched off (for high values)',
      HeartRateKeepMonitorScreenView,
      HIGH_HEART_RATE,
      'Off',
      { ...watchThresholds, staticHeartRateHigh: 255 },
    ],
  ])('that is %s does not change the other alerts', async (_, View, title, value, expectedThresholds) => {
    // Each read takes five seconds, which leaves time to choose a value while the first one is
    // still under way.
    jest.mocked(watch.getHealtKeepMonitor).mockImplementation(async () => {
      await new Promise((resolve) => setTimeout(resolve, 5000));
      return '2D78A555';
    });
    await openScreen(View);
    // The user selects a value before the watch has responded.
    await setAlert(title, value);
    // Nothing may be written yet, as the other three values are still unknown, but the row already
    // shows the choice.
    expect(watch.setHealtKeepMonitor).not.toHaveBeenCalled();
    expect(getScreenText()).toContain(` | ${value}`);
    // The app reads the thresholds again before it changes them.
    await advanceTime(10_000);
    expect(getScreenText()).toContain(` | ${value}`);
    // Comparing the whole list of calls also proves that there was just one write.
    expect(jest.mocked(watch.setHealtKeepMonitor).mock.calls).toEqual([['aa', expectedThresholds]]);
  });

  // 7A is 122, which the wheel doesn't offer. Confirming without turning the wheel must therefore
  // leave the alert as it is, neither rounding the value nor switching the alert off.
  it('is turned off only for "Off", not for a value that the user cannot select', async () => {
    jest.mocked(watch.getHealtKeepMonitor).mockResolvedValue('2D7AA555');
    await openScreen(HeartRateKeepMonitorScreenView);
    await tap('122 BPM', 'CONFIRM');
    expect(watch.setHealtKeepMonitor).not.toHaveBeenCalled();
    await setAlert(HIGH_HEART_RATE, '130 BPM');
    await setAlert(HIGH_HEART_RATE, 'Off');
    const sentThresholds = jest
      .mocked(watch.setHealtKeepMonitor)
      .mock.calls.map(([, thresholds]) => thresholds);
    expect(sentThresholds).toMatchObject([{ staticHeartRateHigh: 130 }, { staticHeartRateHigh: 255 }]);
  });

  // Without the current values, a write would have to invent the other three thresholds.
  it('is not saved if the current values could not be read', async () => {
    jest.mocked(watch.getHealtKeepMonitor).mockRejectedValue(new Error('busy'));
    await openScreen(HeartRateKeepMonitorScreenView);
    // The first message comes from the read on opening. The second comes from the attempt to
    // change the alert, after which the choice is dropped and the row no longer shows it.
    expect(showToast).toHaveBeenCalledTimes(1);
    await setAlert(HIGH_HEART_RATE, '130 BPM');
    expect(watch.setHealtKeepMonitor).not.toHaveBeenCalled();
    expect(showToast).toHaveBeenCalledTimes(2);
    expect(getScreenText()).not.toContain('130 BPM');
  });
});

/**
 * These titles are in capitals on the screens of the single settings, while the list of settings
 * writes them in mixed case.
 */
const HEART_RATE_TITLE = '24/7 HEART RATE MONITORING';
const OXYGEN_TITLE = '24/7 BLOOD OXYGEN MONITORING';
const STRESS_TITLE = 'AUTO STRESS MONITORING';

// A missing address becomes an empty string, which has to reach both the read of the thresholds
// and the write of the switch. The switch starts as on, so the tap sends false.
it('reads and writes the setting on the connected watch if the screen was opened without a MAC address', async () => {
  jest.spyOn(watch, 'getParamSetting').mockResolvedValue(['01', '01']);
  await openScreen(HeartRateKeepMonitorScreenView, { mac: undefined });
  expect(watch.getHealtKeepMonitor).toHaveBeenCalledWith('');
  await tap(HEART_RATE_TITLE);
  expect(watch.healthFunction).toHaveBeenCalledWith('', 'heartRateDetect', false, '');
});

// The third entry of each case is the id with which the watch answers for that measurement. The
// texts are the whole screen in order, so a surplus alert or a missing detail fails too. Stress
// has no alerts and ends after its switch.
it.each([
  [
    'heart rate',
    HeartRateKeepMonitorScreenView,
    '01',
    [
      HEART_RATE_TITLE,
      HEART_RATE_TITLE,
      "When wearing the watch, it will intelligently monitor your heart rate 24 hours a day. This will shorten the watch's battery life.",
      'on',
      HIGH_HEART_RATE,
      'Alert when the heart rate remains above 120 BPM for more than 1 minute in an inactive state',
      '120 BPM',
      'LOW RESTING HEART RATE ALERT',
      'Alert when the heart rate remains below 45 BPM for more than 1 minute in an inactive state',
      '45 BPM',
      'HIGH ACTIVITY HEART RATE ALERT',
      'Alert when the heart rate remains above 165 BPM for more than 1 minute during activity',
      '165 BPM',
    ],
  ],
  [
    'blood oxygen',
    BloodOxyKeepMonitorScreenView,
    '02',
    [
      OXYGEN_TITLE,
      OXYGEN_TITLE,
      "When wearing the watch, it will intelligently monitor your blood oxygen for 24 hours. This will shorten the watch's battery life.",
      'on',
      LOW_OXYGEN,
      'Alert when your blood oxygen is below the set level during non-sleeping state',
      '85%',
    ],
  ],
  [
    'stress',
    AutoPressureDetectionScreenView,
    '04',
    [
      STRESS_TITLE,
      STRESS_TITLE,
      "In a static state, the watch will automatically measure your stress level every 30 minutes. This will shorten the watch's battery life.",
      'on',
    ],
  ],
])(
  'reads the settings for %s from the watch if the previous screen did not know them',
  async (_, View, id, texts) => {
    // The first element says which measurement the answer is about, and the second says that it is
    // on.
    jest.spyOn(watch, 'getParamSetting').mockResolvedValue([id, '01']);
    await openScreen(View, { isOpen: undefined });
    expect(getScreenText()).toBe(texts.join(' | '));
  },
);

// In the second case the first answer carries the id of the heart rate while stress was asked for.
// It must not be taken for the state of stress, and the reads after it fail.
it.each([
  ['a measurement', () => openScreen(AutoPressureDetectionScreenView, { isOpen: undefined })],
  [
    'a measurement, but that of another one',
    () => {
      jest.mocked(watch.getParamSetting).mockResolvedValueOnce(['01', '01']);
      return openScreen(AutoPressureDetectionScreenView, { isOpen: undefined });
    },
  ],
  [
    'a reminder',
    async () => {
      renderScreen(SedentaryReminderScreenView, { mac: 'aa', type: 'waterRemind', toggle: false });
      await advanceTime();
    },
  ],
])('shows an error if the watch does not return the setting of %s', async (_, open) => {
  jest.spyOn(watch, 'getParamSetting').mockRejectedValue(new Error('busy'));
  await open();
  // The list of calls is compared as a whole, so the message may appear just once, even if the
  // read was tried more than once.
  expect(showToast.mock.calls).toEqual([['Syncing failed']]);
});

it('reports a rejected change to the previous screen, even if the screen is closed', async () => {
  jest.spyOn(watch, 'getParamSetting').mockResolvedValue(['04', '01']);
  // The refusal comes after three seconds, which is late enough to close the screen first.
  jest.mocked(watch.healthFunction).mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 3000));
    throw new Error('no');
  });
  const detectionCallback = jest.fn();
  await openScreen(AutoPressureDetectionScreenView, { detectionCallback });
  await tap(STRESS_TITLE);
  expect(getScreenText()).toMatch(/ off$/);
  cleanup();
  await advanceTime(3000);
  // The tap reports off at once, and closing the screen reports that state again. The refusal then
  // puts the switch back to on, which the previous screen has to hear although this one is gone.
  // The 2 is the type of the stress monitor.
  expect(detectionCallback.mock.calls).toEqual([
    [false, 2],
    [false, 2],
    [true, 2],
  ]);
});

/** Opens the list of all measurements and reminders. */
async function openList(waitMs?: number) {
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  const navigation = renderScreen(HealthKeepMonitorScreenView, {
    mac: 'aa',
    pid: '1',
    loginInfo: LOGIN_INFO,
  });
  // Without a waiting time, advanceTime uses its own default. A test passes 0 to look at the list
  // before the answers are in.
  await advanceTime(waitMs);
  return navigation;
}

// The answers are handed out in the order of the rows. A measurement has its id first and its
// state second, but a reminder starts with its state: 01 is on and 00 is off. In the second case
// 03 answers the question about blood oxygen, and the rows from there on stay without a value.
it.each([
  [
    'all responses',
    [['01', '01'], ['02', '00'], ['04', '01'], ['01', '60', '0'], ['00']],
    'Health monitoring | 24/7 Heart rate monitoring | On | 24/7 Blood oxygen monitoring | Off | Auto stress monitoring | On | Water reminder | On | Stand up reminder | Off',
  ],
  [
    'a response to another request',
    [
      ['01', '01'],
      ['03', '01'],
      ['04', '01'],
    ],
    'Health monitoring | 24/7 Heart rate monitoring | On | 24/7 Blood oxygen monitoring | Auto stress monitoring | Water reminder | Stand up reminder',
  ],
])('shows which settings are on after %s', async (_, responses, expectedText) => {
  const getParamSetting = jest.spyOn(watch, 'getParamSetting');
  for (const response of responses) getParamSetting.mockResolvedValueOnce(response);
  const navigation = await openList();
  expect(jest.mocked(Iot.appManager.reactLog).mock.calls[0]).toEqual([
    'HealthKeepMonitorScreen',
    'response for heartRateDetect: 01,01, on: true',
  ]);
  expect(getScreenText()).toBe(expectedText);
  // The reminder's screen gets the state that the list shows, and false if the list shows none.
  await tap('Water reminder');
  expect(navigation.navigate.mock.lastCall).toEqual([
    'sedentaryScreen',
    expect.objectContaining({
      type: 'waterRemind',
      toggle: expectedText.includes('Water reminder | On'),
      noonBreakValue: false,
    }),
  ]);
});

// The first answer takes half a second and the others never come. A row without an answer has to
// stay empty, since "Off" would be a claim about the watch.
it('does not show whether a setting is on before the watch has responded', async () => {
  jest
    .spyOn(watch, 'getParamSetting')
    .mockReturnValueOnce(new Promise((resolve) => setTimeout(resolve, 500, ['01', '00'])))
    .mockReturnValue(new Promise(() => {}));
  await openList(0);
  expect(getScreenText()).not.toMatch(/ (On|Off)/);
  await advanceTime();
  // One match means that the first row is filled without waiting for the rest.
  expect(getScreenText().match(/ (On|Off)/g)).toEqual([' Off']);
});

// A read may end in an error, not end at all, or give null. None of these may hold up the settings
// that come after it.
it.each<[string, () => Promise<string[]>]>([
  ['fails', () => Promise.reject(new Error('busy'))],
  ['never returns', () => new Promise(() => {})],
  ['returns nothing', async () => null as never],
])('leaves the row of a setting empty if reading it %s, and reads the next ones', async (_, readSetting) => {
  const responses: Record<string, string[]> = {
    oxygenDetect: ['02', '01'],
    pressureDetect: ['04', '00'],
    sedentary: ['01', '60', '0'],
  };
  jest
    .spyOn(watch, 'getParamSetting')
    .mockImplementation(async (key) => responses[key] ?? (await readSetting()));
  // Two settings can't be read. Each one may take 15 seconds.
  const navigation = await openList(31_000);
  expect(getScreenText()).toBe(
    'Health monitoring | 24/7 Heart rate monitoring | 24/7 Blood oxygen monitoring | On | Auto stress monitoring | Off | Water reminder | Stand up reminder | On',
  );
  // An unread setting is passed on as undefined, not as false, so the next screen knows that it
  // has to ask the watch itself.
  await tap('24/7 Heart rate monitoring');
  expect(navigation.navigate.mock.lastCall).toEqual([
    'heartRateKeepMonitor',
    expect.objectContaining({ isOpen: undefined }),
  ]);
});

it('opens the setting that was tapped, and shows its new value in the list', async () => {
  const responses: Record<string, string[]> = {
    heartRateDetect: ['01', '00'],
    waterRemind: ['01', '60', '0'],
    sedentary: ['01', '60', '1'],
  };
  // Settings without an entry answer with an empty list and stay without a value, yet their rows
  // can still be opened.
  jest.spyOn(watch, 'getParamSetting').mockImplementation(async (key) => responses[key] ?? []);
  const navigation = await openList();
  await tap('24/7 Blood oxygen monitoring', 'Auto stress monitoring', 'Water reminder', 'Stand up reminder');
  // The third element of a reminder's answer is its noon break: 0 for water gives false, and 1 for
  // standing up gives true.
  expect(navigation.navigate.mock.calls).toMatchObject([
    ['bloodOxyKeepMonitor', { mac: 'aa' }],
    ['autoPressureDetection', { mac: 'aa' }],
    ['sedentaryScreen', { userId, type: 'waterRemind', title: 'Water reminder', noonBreakValue: false }],
    ['sedentaryScreen', { type: 'sedentary', title: 'Stand up reminder', noonBreakValue: true }],
  ]);
  await tap('24/7 Heart rate monitoring');
  // Opens the screen with the parameters of the last navigation, so its link back to the list is
  // tested as well.
  await openNextScreen(HeartRateKeepMonitorScreenView, navigation);
  await tap(HEART_RATE_TITLE);
  // The thresholds appear after the switch is turned on, as they aren't read while it is off.
  expect(getScreenText()).toMatch(/ on \| .* 120 BPM .* 45 BPM .* 165 BPM$/);
  await tap('BACK');
  // The stub still answers 00 for the heart rate, so "On" can't come from another read. It has to
  // be the value that the closed screen reported.
  expect(getScreenText()).toContain('24/7 Heart rate monitoring | On | 24/7 Blood oxygen monitoring | Auto');
});

/**
 * The parameter says on while the watch says off. The tests expect "off" at first, so the watch's
 * answer has to win.
 */
async function openOxygenSwitch() {
  jest.spyOn(watch, 'getParamSetting').mockResolvedValue(['02', '00']);
  renderScreen(HeartRateSetScreenView, {
    type: 'oxygenDetect',
    switchToggle: true,
    title: 'Monitoring',
    loginInfo: LOGIN_INFO,
  });
  await advanceTime();
}

// Turning on asks first because of the battery, while turning off takes effect at once. Cancelling
// must leave no trace, so two calls are expected for three taps on the switch.
it('turns a measurement on only after the user has confirmed it', async () => {
  const storeSetting = jest.spyOn(watch, 'updateUserConfig').mockResolvedValue(undefined);
  await openOxygenSwitch();
  expect(getScreenText()).toBe(`Monitoring | ${OXYGEN_TITLE} | off`);
  await tap(OXYGEN_TITLE);
  expect(getScreenText()).toBe(
    `${OXYGEN_TITLE} | Turning on 24/7 blood oxygen monitoring will consume more battery. Do you want to turn it on? | CANCEL | CONFIRM`,
  );
  await tap('CANCEL');
  expect(getScreenText()).toBe(`Monitoring | ${OXYGEN_TITLE} | off`);
  await tap(OXYGEN_TITLE, 'CONFIRM');
  expect(getScreenText()).toBe(`Monitoring | ${OXYGEN_TITLE} | on`);
  await tap(OXYGEN_TITLE);
  expect(jest.mocked(watch.healthFunction).mock.calls).toEqual([
    ['', 'oxygenDetect', true, ''],
    ['', 'oxygenDetect', false, ''],
  ]);
  // The setting is stored for the user as well, once for each change that the watch has accepted.
  expect(storeSetting.mock.calls).toEqual([
    ['oxygenDetect', true, userId],
    ['oxygenDetect', false, userId],
  ]);
});

// The write is set to fail in both cases, so the message alone tells whether the missing
// connection was noticed. Either way the switch must not stay on.
it.each([
  ['rejects the change', true, 'Turning on 24/7 monitoring failed'],
  ['is not connected', false, 'Device not connected, unable to turn on this feature.'],
])('shows that a measurement is still off if the watch %s', async (_, isConnected, message) => {
  jest.mocked(watch.isDeviceConnecting).mockResolvedValue(isConnected);
  jest.mocked(watch.healthFunction).mockRejectedValue(new Error('busy'));
  await openOxygenSwitch();
  await tap(OXYGEN_TITLE, 'CONFIRM');
  expect([showToast.mock.calls, getScreenText()]).toEqual([
    [[message]],
    `Monitoring | ${OXYGEN_TITLE} | off`,
  ]);
});

it('shows the setting that the phone has stored if the watch does not return it', async () => {
  jest.spyOn(watch, 'getParamSetting').mockRejectedValue(new Error('busy'));
  jest
    .spyOn(watch, 'getUserConfig')
    .mockResolvedValue({ heartRateDetect: true, oxygenDetect: false } as never);
  // The parameter is the opposite of the stored state, so the right text can only come from the
  // store.
  for (const [type, title, state] of [
    ['heartRateDetect', HEART_RATE_TITLE, 'on'],
    ['oxygenDetect', OXYGEN_TITLE, 'off'],
  ]) {
    renderScreen(HeartRateSetScreenView, { type, switchToggle: state === 'off', title: 'Monitoring' });
    await advanceTime();
    expect(getScreenText()).toBe(`Monitoring | ${title} | ${state}`);
    // The next round renders a new screen, whose text would otherwise be mixed with this one's.
    cleanup();
  }
});
