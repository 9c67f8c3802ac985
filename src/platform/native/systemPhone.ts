/*
 * Collects what the app needs to know about the phone in one object, and passes on its color
 * scheme and back key events. Some values are read once and others at each access, so it matters
 * when the object is created.
 */
import { getLocales } from 'expo-localization';
import { Appearance, BackHandler, Dimensions, Platform, StatusBar } from 'react-native';
import { normalizeLocale } from '../languageCodes';
import type { Phone } from '../PhoneApi';

/** Describes the phone according to its operating system. */
export function getSystemPhone(): Phone {
  // The version and the sizes are fixed from here on. The version is converted to a string first
  // because its type depends on the system.
  return {
    os: Platform.OS === 'ios' ? 'ios' : 'android',
    osVersion: Number.parseInt(String(Platform.Version), 10),
    window: Dimensions.get('window'),
    screen: Dimensions.get('screen'),
    statusBarHeight: StatusBar.currentHeight,
    // A getter, so that a language changed in the settings appears without a new object.
    get locales() {
      return getLocales().map((locale) =>
        normalizeLocale({
          languageCode: locale.languageCode ?? '',
          // On some phones, `regionCode` is the same for all languages.
          countryCode: locale.languageRegionCode ?? locale.regionCode ?? '',
          languageTag: locale.languageTag,
        }),
      );
    },
    getColorScheme: () => {
      const scheme = Appearance.getColorScheme();
      return scheme === 'dark' || scheme === 'light' ? scheme : undefined;
    },
    onColorSchemeChange: (handler) => Appearance.addChangeListener(handler),
    setBackKeyHandler: (handler) => {
      BackHandler.addEventListener('hardwareBackPress', handler);
    },
  };
}
