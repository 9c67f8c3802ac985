import { WatchSportTypeUtil } from '../../../device/WatchSportTypeUtil';
import { Strings, StringsWithParams, translateIfKey } from '../../../i18n/lookup';
import { getFamily, getFamilyTitleKey } from './catalogue';
import type { QuickCardPage, QuickCardSlot } from './pages';

/** In words, for those who don't see the card; empty for an empty place. */
export function describeCard({ key, sportId }: Pick<QuickCardSlot, 'key' | 'sportId'>): string {
  if (sportId) return translateIfKey(new WatchSportTypeUtil()._getMotionTypeTag(sportId));
  const title = getFamilyTitleKey(getFamily(key));
  return title ? Strings(title) : '';
}

/** "Widget 2: Steps, Weather" */
export function describePage({ imageList }: QuickCardPage, pageIndex: number): string {
  const cards = imageList.map(describeCard).filter(Boolean);
  return `${StringsWithParams('widget', { s: pageIndex + 1 })}: ${cards.join(', ')}`;
}
