import { updateLanguageCode } from '../../src/platform/languageCodes';
import type { ColorScheme, Phone, PhoneLocale } from '../../src/platform/PhoneApi';

/** The properties of a phone that never change, and its colour scheme at the start. */
export type PhoneDescription = Omit<Phone, 'colorScheme' | 'onColorSchemeChange' | 'onBackKey'> & {
  initialColorScheme: ColorScheme;
};

/** Maximum width of a window that the app fills. In a wider one, the app is shown in a phone with its own size. */
const MAX_PHONE_WIDTH = 600;

const defaultSize = { width: 390, height: 844 };

export const getAvailableSize = ({ innerWidth, innerHeight }: Pick<Window, 'innerWidth' | 'innerHeight'>) =>
  innerWidth > 0 && innerWidth <= MAX_PHONE_WIDTH ? { width: innerWidth, height: innerHeight } : defaultSize;

/**
 * Returns the properties of the phone that the browser simulates. By default, this is an Android 14 phone of 390 × 844
 * points, or of the size of a small window, in the browser's language. The URL can change this
 * ("?phone=ios&locale=pt-BR&dark=1&width=430&height=932"). "?buttons=48" adds space for an Android phone's navigation
 * buttons.
 */
export function describeSimulatedPhone(
  url: URL,
  browserLocales: readonly string[],
  availableSize = defaultSize,
): PhoneDescription {
  const getParam = (name: string) => url.searchParams.get(name) ?? undefined;
  const os = getParam('phone') === 'ios' ? 'ios' : 'android';
  const windowSize = {
    width: Number(getParam('width') ?? availableSize.width),
    height: Number(getParam('height') ?? availableSize.height),
    scale: 3,
    fontScale: 1,
  };
  const statusHeight = Number(getParam('status') ?? (os === 'ios' ? 47 : 24));
  const locale = getParam('locale');
  return {
    os,
    version: Number(getParam('version') ?? (os === 'ios' ? 17 : 34)),
    window: windowSize,
    screen: os === 'ios' ? windowSize : { ...windowSize, height: windowSize.height + statusHeight },
    statusBarHeight: os === 'ios' ? undefined : statusHeight,
    insets: { top: statusHeight, bottom: Number(getParam('buttons') ?? 0), left: 0, right: 0 },
    locales: (locale ? [locale] : browserLocales).flatMap(parseLocale),
    initialColorScheme: getParam('dark') === '1' ? 'dark' : 'light',
  };
}

/** Returns an empty list if the tag is invalid. A browser on a server may report "en-US@posix". */
function parseLocale(languageTag: string): PhoneLocale[] {
  try {
    const { language, region } = new Intl.Locale(languageTag);
    return [updateLanguageCode({ languageCode: language, countryCode: region ?? '', languageTag })];
  } catch {
    return [];
  }
}
