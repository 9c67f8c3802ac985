import { WatchSportTypeUtil } from '../../../device/WatchSportTypeUtil';
import { Strings, StringsWithParams, translateIfKey } from '../../../i18n/lookup';
import { familyOf, titleOfFamily } from './catalogue';
import type { QuickCardPage, QuickCardSlot } from './pages';

/** In words, for those who don't see the card; empty for an empty place. */
export function describeCard({ key, sportId }: Pick<QuickCardSlot, 'key' | 'sportId'>): string {
  if (sportId) return translateIfKey(new WatchSportTypeUtil()._getMotionTypeTag(sportId));
  const title = titleOfFamily(familyOf(key));
  return title ? Strings(title) : '';
}

/** "Widget 2: Steps, Weather" */
export function describePage({ imageList }: QuickCardPage, place: number): string {
  const cards = imageList.map(describeCard).filter(Boolean);
  return `${StringsWithParams('widget', { s: place + 1 })}: ${cards.join(', ')}`;
}
