import { getLocales } from 'expo-localization';
import { Dimensions, Platform, StatusBar } from 'react-native';
import type { Phone } from '../phone';

/** The phone as the system under the app describes it. */
export function describeSystemPhone(): Phone {
  return {
    kind: Platform.OS === 'ios' ? 'ios' : 'android',
    version: Number.parseInt(String(Platform.Version), 10),
    window: Dimensions.get('window'),
    screen: Dimensions.get('screen'),
    statusHeight: StatusBar.currentHeight,
    locales: getLocales().map((locale) => ({
      languageCode: locale.languageCode ?? '',
      countryCode: locale.regionCode ?? '',
      languageTag: locale.languageTag,
    })),
  };
}
