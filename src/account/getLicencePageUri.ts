import { Asset } from 'expo-asset';
import { phone } from '../platform/phone';

const LICENCE_PAGES = {
  android: require('../../res/pages/OpenSourceLicence_Android.html'),
  ios: require('../../res/pages/OpenSourceLicence_IOS.html'),
};

/** The address of the packaged page on the licences of what the app is made of. */
export async function getLicencePageUri(): Promise<string> {
  const { localUri, uri } = await Asset.fromModule(LICENCE_PAGES[phone.os]).downloadAsync();
  return localUri ?? uri;
}
