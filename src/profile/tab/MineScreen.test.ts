import { act, cleanup, fireEvent } from '@testing-library/react';
import { Linking } from 'react-native';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { WATCH } from '../../device/testing';
import { buildSettings } from '../../platform/buildSettings';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { getAppLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';
import { LengthUnit } from '../../platform/units';
import type { DailyTargetParams } from '../goals/DailyTargetScreen';
import { createGoalRows } from '../goals/goalRows';
import { Gender } from '../person/personalProfile';
import type { UserInfoParams } from '../person/UserInfoScreen';
import { MineScreenView } from './MineScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');
const queryProfile = mockRequest('_onQueryUserNewInfoData', async () => ({
  nickName: await Iot.appManager.aesEncrypt('Grace'),
}));

/** Opens the profile tab, as after a new start of the app. */
async function openProfileTab() {
  cleanup();
  const navigation = renderScreen(MineScreenView);
  await advanceTime();
  return navigation;
}

function reportConnectionState(deviceState: ConnectState): void {
  const event = { deviceState, mac: 'AA:BB' };
  appEvents.emit('ConnectPresenceEvent', { category: 'deviceConnectState', event } as never);
}

const getShownName = () => getScreenText().split(' | ')[0];

beforeEach(async () => {
  jest.useFakeTimers();
  startUserSession();
  jest.replaceProperty(phone, 'os', 'android');
  const userVO = { userId: 7, nickName: 'Ada', email: await Iot.appManager.aesEncrypt('ada@example.com') };
  await recordStore.save(USER_INFO, { userVO } as LoginInfo);
});

it('shows a name that was changed on another phone, also at the next start without a network', async () => {
  await openProfileTab();
  expect(getShownName()).toBe('Grace');
  queryProfile.mockRejectedValueOnce(new CloudFailure({ message: 'No network' }));
  await openProfileTab();
  expect(getShownName()).toBe('Grace');
});

it('keeps the stored name if the cloud returns none', async () => {
  queryProfile.mockResolvedValueOnce({});
  await openProfileTab();
  expect(getShownName()).toBe('Ada');
});

it('does not store the name for the next user, who has logged in before the cloud responds', async () => {
  const nextUser = { userVO: { userId: 8, nickName: 'Alan' } };
  queryProfile.mockImplementationOnce(async () => {
    startUserSession();
    await recordStore.save(USER_INFO, nextUser);
    return { nickName: await Iot.appManager.aesEncrypt('Grace') };
  });
  await openProfileTab();
  expect(await recordStore.load(USER_INFO)).toEqual(nextUser);
});

it('opens the screen or web page of each button', async () => {
  jest.spyOn(Iot.appManager, 'getVersion').mockResolvedValue('3.1.4');
  jest.spyOn(Iot.devicesManager, 'isDeviceConnecting').mockResolvedValueOnce(false).mockResolvedValue(true);
  const openPage = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  const { navigate } = await openProfileTab();
  expect(getScreenText()).toBe(
    'Grace | DAILY GOAL | FAQ | Permission management | Check for updates | Already the latest version | V3.1.4 | User feedback | Contact us',
  );
  await tap('DAILY GOAL');
  expect(getScreenText()).toMatch(/Contact us \| .*connect/);
  expect(navigate).not.toHaveBeenCalled();

  ConnectDevicePresence.getInstance().pid = WATCH.pid;
  reportConnectionState(ConnectState.connected);
  await tap(
    'DAILY GOAL',
    'Personal information',
    'SETTINGS',
    'FAQ',
    'Permission management',
    'User feedback',
  );
  const loginInfo = expect.objectContaining({ userVO: expect.objectContaining({ userId: 7 }) });
  const callback = expect.any(Function);
  expect(navigate.mock.calls).toEqual([
    [
      'dailyTarget',
      { pid: WATCH.pid, loginInfo, mineConnectingMac: 'aa:bb', onChangeTargetCallback: callback },
    ],
    ['userInfoScren', { loginInfo, onChangeUserInfoCallback: callback }],
    ['setting', { loginInfo }],
    ['faqDeviceTypeScreen', { loginInfo }],
    ['permissionListScreen', { mac: 'aa:bb' }],
    ['userFeedbackScreen', { loginInfo }],
  ]);
  reportConnectionState(ConnectState.disConnect);
  await tap('Permission management');
  expect(navigate.mock.lastCall?.[1]).toEqual({ mac: '' });
  await tap('Check for updates', 'Contact us');
  expect(openPage.mock.calls).toEqual([[buildSettings.playStorePage], [buildSettings.contactPage]]);
});

it('shows a changed name, and sends the changed profile and goals to the watch', async () => {
  const { devicesManager } = Iot;
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  const setUserInfo = jest.spyOn(devicesManager, 'setUserInfo').mockResolvedValue('');
  const setDailyTarget = jest.spyOn(devicesManager, 'setDailyTarget').mockResolvedValue('');
  ConnectDevicePresence.getInstance().pid = WATCH.pid;
  const { navigate } = await openProfileTab();
  await tap('Personal information', 'DAILY GOAL');
  const [profileParams, goalParams] = navigate.mock.calls.map(([, params]) => params) as [
    UserInfoParams,
    DailyTargetParams,
  ];
  act(() =>
    profileParams.onChangeUserInfoCallback?.({
      name: 'Eve',
      headUrl: 'http://eve.png',
      account: '',
      gender: Gender.female,
      birth: '',
      height: '171',
      weight: '62.5',
    }),
  );
  const goals = createGoalRows(WATCH.pid, { step: '9000', heat: '500', distance: '6' }, LengthUnit.CM_KM);
  goalParams.onChangeTargetCallback?.(goals);
  await advanceTime();
  expect(getShownName()).toBe('Eve');
  expect(document.querySelector('img')?.src).toBe('http://eve.png/');
  expect(setUserInfo.mock.calls).toEqual([['', '171', '62.5', '255', '1']]);
  expect(setDailyTarget.mock.calls).toEqual([['9000', '6.0', '500']]);
  await tap('Personal information');
  expect(navigate.mock.lastCall?.[1]).toMatchObject({ loginInfo: { userVO: { nickName: 'Eve' } } });
  const unnamedProfile = { name: '', headUrl: '', account: 'eve***@example.com' };
  act(() => profileParams.onChangeUserInfoCallback?.(unnamedProfile));
  expect(getShownName()).toBe('eve***@example.com');
});

it('offers to upload the logs after ten quick taps next to the buttons, until the user opens this screen', async () => {
  // The watch was connected before the user first opened the tab.
  const presence = ConnectDevicePresence.getInstance();
  jest.replaceProperty(presence, 'connectState', ConnectState.connected);
  jest.replaceProperty(presence, 'currentMac', 'AA:BB');
  const { navigate } = await openProfileTab();
  const tapQuickly = (count: number) => {
    for (let tapCount = 0; tapCount < count; tapCount++) fireEvent.click(findElement('Grace'));
  };
  tapQuickly(9);
  expect(getScreenText()).not.toContain('Upload Log');
  tapQuickly(1);
  await tap('Upload Log');
  expect(navigate.mock.calls).toEqual([['uploadScreen', expect.objectContaining({ mac: 'aa:bb' })]]);
  expect(getScreenText()).not.toContain('Upload Log');
});

it('exports the selected log file of an iPhone after a long press on the profile picture', async () => {
  jest.replaceProperty(phone, 'os', 'ios');
  mockRequest('_onGetAppStoreVersion', () => new Promise<never>(() => {}));
  const folder = await getAppLogFolder();
  jest.spyOn(FileStore, 'list').mockResolvedValue(['2026-03-07.log', '2026-03-08.log']);
  const exportFile = jest.spyOn(Iot.appManager, 'exportFile').mockResolvedValue('');
  const { navigate } = await openProfileTab();
  fireEvent.mouseDown(findElement('Personal information'), { button: 0, buttons: 1 });
  await advanceTime(4000);
  expect(getScreenText()).toBe('LOG FILES | 2026-03-07.log | 2026-03-08.log');
  await tap('2026-03-08.log');
  expect(exportFile.mock.calls).toEqual([[`${folder}/2026-03-08.log`]]);
  expect([getShownName(), navigate.mock.calls]).toEqual(['Grace', []]);
});
