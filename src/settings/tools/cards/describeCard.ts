import { WatchSportTypeUtil } from '../../../device/WatchSportTypeUtil';
import { Strings, StringsWithParams, translateIfKey } from '../../../i18n/lookup';
import { getCardFamily, getFamilyTitleKey } from './catalogue';
import type { QuickCardPage, QuickCardSlot } from './pages';

/** Returns the name of a card for screen readers, or an empty text for an empty slot. */
export function describeCard({ key, sportId }: Pick<QuickCardSlot, 'key' | 'sportId'>): string {
  if (sportId) return translateIfKey(new WatchSportTypeUtil()._getMotionTypeTag(sportId));
  const title = getFamilyTitleKey(getCardFamily(key));
  return title ? Strings(title) : '';
}

/** Describes a page for screen readers, such as "Widget 2: Steps, Weather". */
export function describePage({ imageList }: QuickCardPage, pageIndex: number): string {
  const cards = imageList.map(describeCard).filter(Boolean);
  return `${StringsWithParams('widget', { s: pageIndex + 1 })}: ${cards.join(', ')}`;
}
