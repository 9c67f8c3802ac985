import type { Phone } from '../../src/platform/phone';

/**
 * The phone that a browser stands in for: an Android 14 phone of 390 × 844 in the browser's language,
 * or what the address says ("?phone=ios&locale=pt-BR&width=430&height=932").
 */
export function describeSimulatedPhone(address: URL, browserLocales: readonly string[]): Phone {
  const wish = (name: string) => address.searchParams.get(name) ?? undefined;
  const kind = wish('phone') === 'ios' ? 'ios' : 'android';
  const size = {
    width: Number(wish('width') ?? 390),
    height: Number(wish('height') ?? 844),
    scale: 3,
    fontScale: 1,
  };
  const locale = wish('locale');
  return {
    kind,
    version: Number(wish('version') ?? (kind === 'ios' ? 17 : 34)),
    window: size,
    screen: size,
    statusHeight: kind === 'ios' ? undefined : 24,
    locales: (locale ? [locale] : browserLocales).map(describeLocale),
  };
}

function describeLocale(languageTag: string) {
  const { language, region } = new Intl.Locale(languageTag);
  return { languageCode: language, countryCode: region ?? '', languageTag };
}
