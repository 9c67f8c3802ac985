import { withModernCode } from '../../src/platform/locales';
import type { ColorScheme, Phone, PhoneLocale } from '../../src/platform/PhoneApi';

/** What stays the same about a phone while it is switched on, and the colour scheme it starts with. */
export type PhoneDescription = Omit<Phone, 'colorScheme' | 'onColorSchemeChange' | 'onBackKey'> & {
  startScheme: ColorScheme;
};

/** The widest window that the app fills. In a wider one it stands in a phone of its own size. */
const WIDEST_PHONE = 600;

const usualSize = { width: 390, height: 844 };

export const roomIn = ({ innerWidth, innerHeight }: Pick<Window, 'innerWidth' | 'innerHeight'>) =>
  innerWidth > 0 && innerWidth <= WIDEST_PHONE ? { width: innerWidth, height: innerHeight } : usualSize;

/**
 * The phone that a browser stands in for: an Android 14 phone of 390 × 844, or of a small window's size, in the
 * browser's language; or what the address says ("?phone=ios&locale=pt-BR&dark=1&width=430&height=932"). An Android
 * phone may have buttons below the app ("?buttons=48").
 */
export function describeSimulatedPhone(
  address: URL,
  browserLocales: readonly string[],
  room = usualSize,
): PhoneDescription {
  const wish = (name: string) => address.searchParams.get(name) ?? undefined;
  const kind = wish('phone') === 'ios' ? 'ios' : 'android';
  const size = {
    width: Number(wish('width') ?? room.width),
    height: Number(wish('height') ?? room.height),
    scale: 3,
    fontScale: 1,
  };
  const statusHeight = Number(wish('status') ?? (kind === 'ios' ? 47 : 24));
  const locale = wish('locale');
  return {
    kind,
    version: Number(wish('version') ?? (kind === 'ios' ? 17 : 34)),
    window: size,
    screen: kind === 'ios' ? size : { ...size, height: size.height + statusHeight },
    statusHeight: kind === 'ios' ? undefined : statusHeight,
    insets: { top: statusHeight, bottom: Number(wish('buttons') ?? 0), left: 0, right: 0 },
    locales: (locale ? [locale] : browserLocales).flatMap(describeLocale),
    startScheme: wish('dark') === '1' ? 'dark' : 'light',
  };
}

/** None where it can't be read: a server's browser speaks "en-US@posix". */
function describeLocale(languageTag: string): PhoneLocale[] {
  try {
    const { language, region } = new Intl.Locale(languageTag);
    return [withModernCode({ languageCode: language, countryCode: region ?? '', languageTag })];
  } catch {
    return [];
  }
}
