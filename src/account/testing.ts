import AsyncStorage from '@react-native-async-storage/async-storage';
import type { LoginInfo } from '../cloud/loginInfo';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';

export const testLoginInfo = {
  jwtToken: 'j',
  vmtoken: 'v',
  refreshToken: 'r',
  userVO: { nickName: '', host: 'eu.example' },
} as LoginInfo;

/** Resets the phone's storage to that of a new phone. Its encryption only puts the text in angle brackets. */
export async function resetMockPhone(): Promise<void> {
  await DataCache.getInstance().whenLoaded;
  await AsyncStorage.clear();
  DataCache.getInstance().autoLoginCache = {
    timeStamp: 0,
    jwtToken: '',
    vmtoken: '',
    refreshToken: '',
    clientId: '',
  };
  Object.assign(DataCache.getInstance().appInfoCache, { agreeProtocolOnce: false });
  jest.spyOn(console, 'debug').mockImplementation();
  const { appManager } = Iot;
  jest.spyOn(appManager, 'reactLog').mockImplementation();
  jest.spyOn(appManager, 'aesEncrypt').mockImplementation(async (text) => `<${text}>`);
  jest.spyOn(appManager, 'aesDecrypt').mockImplementation(async (text) => text.slice(1, -1));
  jest.spyOn(appManager, 'getIMEI').mockResolvedValue('phone');
  jest.spyOn(appManager, 'getSystemModel').mockResolvedValue('model');
  jest.spyOn(appManager, 'getNTPTimeStamp').mockResolvedValue('1000');
}
