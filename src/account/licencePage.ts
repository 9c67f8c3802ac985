import { Asset } from 'expo-asset';
import { phone } from '../platform/phone';

const pages = {
  android: require('../../res/pages/OpenSourceLicence_Android.html'),
  ios: require('../../res/pages/OpenSourceLicence_IOS.html'),
};

/** The address of the packaged page on the licences of what the app is made of. */
export async function licencePage(): Promise<string> {
  const { localUri, uri } = await Asset.fromModule(pages[phone.kind]).downloadAsync();
  return localUri ?? uri;
}
