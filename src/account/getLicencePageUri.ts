import { Asset } from 'expo-asset';
import { phone } from '../platform/phone';

const LICENCE_PAGES = {
  android: require('../../res/pages/OpenSourceLicence_Android.html'),
  ios: require('../../res/pages/OpenSourceLicence_IOS.html'),
};

/** Returns the URI of the page with the open-source licences, which is included in the app. */
export async function getLicencePageUri(): Promise<string> {
  const { localUri, uri } = await Asset.fromModule(LICENCE_PAGES[phone.os]).downloadAsync();
  return localUri ?? uri;
}
