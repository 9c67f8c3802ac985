/*
 * Decides what a tap on a sport does, by the sport's select style. A tap that comes too fast, a
 * sport in normal style or a full common section leaves the sections as they are: the caller gets
 * the same array back.
 */
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { SelectDisplayType, type SportListItem, type SportListSection } from '../../device/sportCatalogue';
import { Strings } from '../../i18n/lookup';
import { addCommonSport, isCommonSectionFull, removeCommonSport } from './commonSports';

/** Adds a sport to the common ones or removes it, and returns the changed sections. */
export function toggleSport(sections: SportListSection[], sport: SportListItem): SportListSection[] {
  if (!TouchFilter.filter()) {
    toastShort(Strings('click_too_fast'), { position: 'top' });
    return sections;
  }
  switch (sport.selectStyle) {
    case SelectDisplayType.normal:
      return sections;
    case SelectDisplayType.delete:
      return removeCommonSport(sections, sport);
    case SelectDisplayType.add:
      // Only adding needs the check for room; removing works on a full section too.
      if (!isCommonSectionFull(sections)) return addCommonSport(sections, sport);
      toastShort(Strings('add_sport_list_fail'));
      return sections;
  }
}
