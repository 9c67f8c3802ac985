import { SelectDisplayType, type SportListItem, type SportListSection } from '../../device/sportCatalogue';

/** A watch has room for so many common sports. */
const MOST_SPORTS = 36;

const itemsOf = (section: SportListSection | undefined) => section?.data[0] ?? [];

export const commonSports = ([common]: readonly SportListSection[]): SportListItem[] => itemsOf(common);

export const isFull = (sections: readonly SportListSection[]) => commonSports(sections).length >= MOST_SPORTS;

/**
 * The catalogue with other common sports: each of them once, and marked at its home. A sport that the user may not
 * take away has no home.
 */
export function withCommonSports(
  [common, ...homes]: readonly SportListSection[],
  sports: readonly SportListItem[],
): SportListSection[] {
  if (!common) return [];
  const byKey = new Map(sports.map((sport) => [sport.key, sport]));
  const own = [...byKey.values()].map((sport) =>
    sport.selectStyle === SelectDisplayType.add ? marked(sport, SelectDisplayType.delete) : sport,
  );
  const markedHomes = homes.map((home): SportListSection => {
    const items = itemsOf(home).map((sport) =>
      marked(sport, byKey.has(sport.key) ? SelectDisplayType.normal : SelectDisplayType.add),
    );
    return { ...home, data: [items] };
  });
  return [{ ...common, data: [own] }, ...markedHomes];
}

/** The same sport where nothing changes: then its row is not drawn again. */
const marked = (sport: SportListItem, selectStyle: SelectDisplayType): SportListItem =>
  sport.selectStyle === selectStyle ? sport : { ...sport, selectStyle };

export function withSport(sections: readonly SportListSection[], sport: SportListItem): SportListSection[] {
  const added = { ...sport, selectStyle: SelectDisplayType.delete };
  return withCommonSports(sections, [...commonSports(sections), added]);
}

export function withoutSport(
  sections: readonly SportListSection[],
  sport: SportListItem,
): SportListSection[] {
  return withCommonSports(
    sections,
    commonSports(sections).filter(({ key }) => key !== sport.key),
  );
}

/** Returns the sections with only those sports whose name contains the text. Ignores case. */
export function matching(
  sections: readonly SportListSection[],
  text: string,
  nameOf: (sport: SportListItem) => string,
): SportListSection[] {
  const lowerCaseText = text.toLowerCase();
  return sections
    .map(
      (section): SportListSection => ({
        ...section,
        data: [itemsOf(section).filter((sport) => nameOf(sport).toLowerCase().includes(lowerCaseText))],
      }),
    )
    .filter((section) => itemsOf(section).length > 0);
}
