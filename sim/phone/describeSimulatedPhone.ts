import { normalizeLocale } from '../../src/platform/languageCodes';
import type { ColorScheme, Phone, PhoneLocale } from '../../src/platform/PhoneApi';

/** The properties of a phone that never change, and its colour scheme at the start. */
export type PhoneDescription = Omit<Phone, 'getColorScheme' | 'onColorSchemeChange' | 'setBackKeyHandler'> & {
  initialColorScheme: ColorScheme;
};

/** Maximum width of a window that the app fills. In a wider one, the app is shown in a phone with its own size. */
const MAX_PHONE_WIDTH = 600;

const defaultPhoneSize = { width: 390, height: 844 };

export const getAvailableSize = ({ innerWidth, innerHeight }: Pick<Window, 'innerWidth' | 'innerHeight'>) =>
  innerWidth > 0 && innerWidth <= MAX_PHONE_WIDTH
    ? { width: innerWidth, height: innerHeight }
    : defaultPhoneSize;

/**
 * Returns the properties of the phone that the browser simulates. By default, this is an Android 14 phone of 390 × 844
 * points, or of the size of a small window, in the browser's language. The URL can change this
 * ("?phone=ios&locale=pt-BR&dark=1&width=430&height=932"). "?buttons=48" adds space for an Android phone's navigation
 * buttons.
 */
export function describeSimulatedPhone(
  url: URL,
  browserLocales: readonly string[],
  availableSize = defaultPhoneSize,
): PhoneDescription {
  const getParam = (name: string) => url.searchParams.get(name) ?? undefined;
  const os = getParam('phone') === 'ios' ? 'ios' : 'android';
  const windowSize = {
    width: Number(getParam('width') ?? availableSize.width),
    height: Number(getParam('height') ?? availableSize.height),
    scale: 3,
    fontScale: 1,
  };
  const statusBarHeight = Number(getParam('status') ?? (os === 'ios' ? 47 : 24));
  const locale = getParam('locale');
  return {
    os,
    osVersion: Number(getParam('version') ?? (os === 'ios' ? 17 : 34)),
    window: windowSize,
    screen: os === 'ios' ? windowSize : { ...windowSize, height: windowSize.height + statusBarHeight },
    statusBarHeight: os === 'ios' ? undefined : statusBarHeight,
    insets: { top: statusBarHeight, bottom: Number(getParam('buttons') ?? 0), left: 0, right: 0 },
    locales: (locale ? [locale] : browserLocales).flatMap(parseLocale),
    initialColorScheme: getParam('dark') === '1' ? 'dark' : 'light',
  };
}

/** Returns an empty list if the tag is invalid. A browser on a server may report "en-US@posix". */
function parseLocale(languageTag: string): PhoneLocale[] {
  try {
    const { language, region } = new Intl.Locale(languageTag);
    return [normalizeLocale({ languageCode: language, countryCode: region ?? '', languageTag })];
  } catch {
    return [];
  }
}
