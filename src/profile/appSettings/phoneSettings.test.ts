/*
 * Tests the screens for the theme, the version and the background protection by their visible
 * text. The timers are fake, so `advanceTime` has to run before results of asynchronous reads and
 * delayed checks appear. The tests of the background protection select the platform first and then
 * change the simulated phone's answers.
 */
import { act } from '@testing-library/react';
import {
  advanceTime,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { pressControl } from '../../device/testing';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { systemServices } from '../../platform/systemServices';
import { setAppState } from '../../platform/testing';
import { AboutScreenView } from './AboutScreenView';
import { BackgroundProtectionScreenView } from './BackgroundProtectionScreenView';
import { DisplaySettingScreenView } from './DisplaySettingScreenView';

beforeEach(() => jest.useFakeTimers());

it('shows the saved theme and changes it', async () => {
  await DataCache.getInstance().whenLoaded;
  // The cast lets the test save just the two fields that the screen reads.
  DataCache.getInstance().saveAppInfoCache({ themeId: 'light', themeFollowSystem: false } as never);
  const selectedThemes: string[] = [];
  const subscription = appEvents.addListener('ChangeTheme', ({ theme }) => selectedThemes.push(theme));
  renderScreen(DisplaySettingScreenView);
  // The options appear only after the saved theme has been read.
  await advanceTime();
  expect([getScreenText(), getSelectedOptions()]).toEqual([
    'Color theme | Dark | Light | System default',
    ['Light'],
  ]);
  // The last tap emits an event as well, because `System default` is selected by then. Tapping the
  // selected theme would emit nothing.
  await tap('Dark', 'System default', 'Light');
  expect([selectedThemes, getSelectedOptions()]).toEqual([['dark', 'custom', 'light'], ['Light']]);
  subscription.remove();
});

it('shows the installed version', async () => {
  jest.spyOn(Iot.appManager, 'getVersion').mockResolvedValue('3.1.4');
  renderScreen(AboutScreenView);
  await advanceTime();
  expect(getScreenText()).toBe('About | Version 3.1.4');
});

describe('the background protection', () => {
  const SWITCH = 'Allow unrestricted battery usage';
  // Finds the switch's state in the screen's text, as the first `on` or `off` between separators
  // after "unrestricted". It also returns false if there is no match.
  const isOn = () => /unrestricted .*? \| (on|off) \|/.exec(getScreenText())?.[1] === 'on';

  async function openScreen(os: 'android' | 'ios') {
    // Has to be set before rendering, because the model chooses between the platforms when it is
    // mounted.
    jest.replaceProperty(phone, 'os', os);
    renderScreen(BackgroundProtectionScreenView);
    await advanceTime();
  }

  it('exempts the app from the battery optimization of an Android phone if the user agrees', async () => {
    await openScreen('android');
    expect(isOn()).toBe(false);
    pressControl('Phone settings', 'Grants permissions', 'off');
    await tap(SWITCH);
    await advanceTime(2000);
    // The model turns the switch on right after the tap, but turns it off again when the check
    // finds no exemption.
    expect(isOn()).toBe(false);
    // Some phones don't have the dialog.
    jest.spyOn(Iot.appManager, 'runBackground').mockRejectedValueOnce(new Error());
    // The rejected request is ignored. The check that follows it decides, and it still finds no
    // exemption.
    await tap(SWITCH);
    expect(isOn()).toBe(false);
    pressControl('Phone settings', 'Grants permissions', 'on');
    await tap(SWITCH);
    await advanceTime(2000);
    expect([isOn(), await Iot.appManager.checkIsIgnoringBatteryOptimizations()]).toEqual([true, true]);
    // The app can't revoke the exemption, so this tap leaves the switch on and only shows a hint.
    await tap(SWITCH);
    expect(isOn()).toBe(true);
    expect(getScreenText()).toContain('If you want to disable this setting, please go to');
    // The user changes the setting there, and returns to the app. The phone reports the change late.
    jest
      .spyOn(Iot.appManager, 'checkIsIgnoringBatteryOptimizations')
      .mockResolvedValueOnce(true)
      .mockResolvedValue(false);
    act(() => setAppState('active'));
    // The model reads the setting twice: the first read still returns true, the second one 1000 ms
    // later returns false. Advancing by 2000 ms covers both.
    await advanceTime(2000);
    expect(isOn()).toBe(false);
  });

  it('refers the user of an iPhone to its settings', async () => {
    const openSettings = jest.spyOn(Iot.appManager, 'goSettingPermission').mockResolvedValue('');
    await openScreen('ios');
    expect(isOn()).toBe(true);
    await tap(SWITCH);
    // The switch is on, so the dialog explains how to turn the permission off.
    expect(getScreenText()).toContain('PLEASE SELECT "NEVER"');
    await tap('GOT IT');
    expect([isOn(), openSettings.mock.calls.length]).toEqual([true, 0]);
    jest.spyOn(systemServices, 'requestPermissions').mockResolvedValue({ LOCATION_ALWAYS: 'denied' });
    // On this event, the model requests the permission again. It is now denied, so the switch
    // turns off and the dialog shows its other text.
    appEvents.emit('didBecomeActive');
    await advanceTime();
    await tap(SWITCH);
    expect(getScreenText()).toContain('PLEASE SELECT "ALWAYS"');
    await tap('GO TO SETTINGS');
    expect([isOn(), openSettings.mock.calls.length]).toEqual([false, 1]);
  });
});
