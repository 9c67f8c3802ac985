import { SelectDisplayType, type SportListItem, type SportListSection } from '../../device/sportCatalogue';

/** Maximum number of common sports that a watch can store. */
const MAX_COMMON_SPORTS = 36;

const getSports = (section: SportListSection | undefined) => section?.data[0] ?? [];

export const getCommonSports = ([commonSection]: readonly SportListSection[]): SportListItem[] =>
  getSports(commonSection);

export const isCommonSectionFull = (sections: readonly SportListSection[]) =>
  getCommonSports(sections).length >= MAX_COMMON_SPORTS;

/**
 * Replaces the common sports in the sections. Each common sport is listed once, and marked as added in its category.
 * Sports that the user can't remove aren't in any category.
 */
export function withCommonSports(
  [commonSection, ...categories]: readonly SportListSection[],
  sports: readonly SportListItem[],
): SportListSection[] {
  if (!commonSection) return [];
  const sportsByKey = new Map(sports.map((sport) => [sport.key, sport]));
  const uniqueSports = [...sportsByKey.values()].map((sport) =>
    sport.selectStyle === SelectDisplayType.add ? withSelectStyle(sport, SelectDisplayType.delete) : sport,
  );
  const markedCategories = categories.map((category): SportListSection => {
    const items = getSports(category).map((sport) =>
      withSelectStyle(sport, sportsByKey.has(sport.key) ? SelectDisplayType.normal : SelectDisplayType.add),
    );
    return { ...category, data: [items] };
  });
  return [{ ...commonSection, data: [uniqueSports] }, ...markedCategories];
}

/** Returns the same object if nothing changes, so that its row doesn't render again. */
const withSelectStyle = (sport: SportListItem, selectStyle: SelectDisplayType): SportListItem =>
  sport.selectStyle === selectStyle ? sport : { ...sport, selectStyle };

export function addCommonSport(
  sections: readonly SportListSection[],
  sport: SportListItem,
): SportListSection[] {
  const addedSport = { ...sport, selectStyle: SelectDisplayType.delete };
  return withCommonSports(sections, [...getCommonSports(sections), addedSport]);
}

export function removeCommonSport(
  sections: readonly SportListSection[],
  sport: SportListItem,
): SportListSection[] {
  return withCommonSports(
    sections,
    getCommonSports(sections).filter(({ key }) => key !== sport.key),
  );
}

/** Returns the sections with only those sports whose name contains the text. Ignores case and outer spaces. */
export function filterSections(
  sections: readonly SportListSection[],
  searchText: string,
  getName: (sport: SportListItem) => string,
): SportListSection[] {
  const searchTerm = searchText.trim().toLowerCase();
  return sections
    .map(
      (section): SportListSection => ({
        ...section,
        data: [getSports(section).filter((sport) => getName(sport).toLowerCase().includes(searchTerm))],
      }),
    )
    .filter((section) => getSports(section).length > 0);
}
