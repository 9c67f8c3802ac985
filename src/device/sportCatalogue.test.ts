/*
 * Checks the built-in sports sections, the filter by watch model, and how a user's saved list is
 * merged into the sections. Positions are pairs of section and index, where section 0 holds the
 * common sports and the categories start at 1. The expected numbers depend on the order of the
 * sports in the catalogue, so moving a sport there changes them.
 */
import { WatchAppearanceType } from './enumerations';
import {
  createDefaultCatalogue,
  DEFAULT_SPORTS,
  isSupportedByModel,
  SelectDisplayType,
} from './sportCatalogue';
import { SportTypeKey } from './sportTypes';
import { WatchSportTypeUtil } from './WatchSportTypeUtil';

const util = new WatchSportTypeUtil();
const { normal, add, delete: removable } = SelectDisplayType;
const createOrderItem = (
  sportType: string,
  sectionIndex: number,
  listIndex: number,
  selectStyle = removable,
) => ({
  sportType,
  sectionIndex,
  listIndex,
  selectStyle,
});

it('contains every sport once, and each common sport refers to its original position', () => {
  const [common, ...categories] = createDefaultCatalogue();
  // The first two common sports are the fixed ones, which are in no category. The other common
  // sports are copies of category items and would be counted twice.
  const sports = [...categories.flatMap(({ data }) => data[0]), ...(common?.data[0].slice(0, 2) ?? [])];
  // `all` and `other` are rows of the sports table but are not sports that a user can choose.
  const { all, other, ...known } = SportTypeKey;
  expect(sports.map(({ key }) => key).sort()).toEqual(Object.values(known).sort());
  expect(categories.map(({ data }) => data[0].length)).toEqual([50, 7, 18, 26, 3, 8, 6]);
  // The rowing machine comes seventh among these sports but is at index 11 of its category, hence
  // the 11 between 5 and 7.
  expect(common?.data[0].map((item) => [item.sectionIndex, item.itemIndex, item.selectStyle])).toEqual([
    [0, 0, normal],
    [0, 1, normal],
    ...[0, 1, 2, 3, 4, 5, 11, 7, 8, 9, 10].map((itemIndex) => [1, itemIndex, removable]),
    [4, 15, removable],
    [4, 16, removable],
    [6, 6, removable],
  ]);
});

// The categories hold 118 sports, of which 10 need the second model. The two fixed running sports
// are not counted.
it.each([
  [WatchAppearanceType.square1, 108],
  [WatchAppearanceType.square2, 118],
])('offers only the sports that watch model %s supports', (pid, sportCount) => {
  const [, ...categories] = createDefaultCatalogue();
  const keys = categories.flatMap(({ data }) => data[0].map(({ key }) => key));
  expect(keys.filter((key) => isSupportedByModel(key, pid))).toHaveLength(sportCount);
});

// The key is in capitals because the list must convert it to lower case.
it("uses the user's list, and marks its sports in their original sections", () => {
  const { allSportList, defaultSportList } = util._handleSportList([createOrderItem('YOGA', 1, 9)]);
  expect(allSportList[0]?.data[0]).toMatchObject([{ key: 'yoga', selectStyle: removable }]);
  const selectStyles = allSportList
    .slice(1)
    .flatMap(({ data }) => data[0].map(({ selectStyle }) => selectStyle));
  // Exactly one category item may change: yoga, at index 9 of section 1.
  expect(selectStyles.filter((style) => style !== add)).toEqual([normal]);
  expect(allSportList[1]?.data[0][9]?.selectStyle).toBe(normal);
  expect(defaultSportList).toEqual(['yoga']);
});

// The string '0' must become a number too. Otherwise section 0 would not be recognised and would
// be looked up as a category.
it('accepts positions that are strings', () => {
  const userOrder = [createOrderItem('outdoor_running', 0, 0, normal), createOrderItem('yoga', 1, 9)];
  const orderOfStrings = userOrder.map((sport) => ({
    ...sport,
    sectionIndex: String(sport.sectionIndex),
    listIndex: String(sport.listIndex),
    selectStyle: String(sport.selectStyle),
  }));
  expect(util._handleSportList(orderOfStrings as never)).toEqual(util._handleSportList(userOrder));
});

// Valid sections end at 7, and section 1 has the indexes 0 to 49, so 8 and 50 are the first
// invalid values.
it.each([
  ['is empty', []],
  ['contains an invalid section', [createOrderItem('yoga', 8, 0)]],
  [
    'contains a sport without a position',
    [{ ...createOrderItem('yoga', 1, 0), listIndex: undefined as never }],
  ],
  ['contains an invalid position', [createOrderItem('yoga', 1, 50)]],
  ['contains a sport without a key', [{ ...createOrderItem('', 0, 0), sportType: undefined as never }]],
  ['is not a list', {} as never],
])("returns the default sports if the user's list %s", (_, order) => {
  expect(util._handleSportList(order)).toEqual({
    allSportList: createDefaultCatalogue(),
    defaultSportList: DEFAULT_SPORTS,
  });
});
