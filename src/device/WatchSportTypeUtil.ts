import type { SessionParams } from '../cloud/access/requestHelpers';
import type { SportTypeOrderItem } from '../cloud/access/VmMotionMonitoringAccess';
import { requestCommonSports } from '../cloud/commonSportsRequests';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import {
  createDefaultCatalogue,
  createDefaultSportLists,
  createUserSportLists,
  DEFAULT_SPORTS,
  type SportListSection,
  type SportsListSequenceData,
} from './sportCatalogue';
import { type Sport, type SportKey, SportTagType, SportTypeKey } from './sportTypes';

type PascalCase<Name extends string> = Name extends `${infer Word}_${infer Rest}`
  ? `${Capitalize<Word>}${PascalCase<Rest>}`
  : Capitalize<Name>;

/** Two sports whose icons have an underscore in their name. */
type SportWithUnderscoreIcon = 'hula_hoop' | 'climb_stairs';
type SportIconKey =
  `icon${PascalCase<Exclude<Sport, SportWithUnderscoreIcon | 'other'>> | Capitalize<SportWithUnderscoreIcon>}`;

const sports = Object.keys(SportTypeKey) as Sport[];
const sportsByKey = new Map<string, Sport>(sports.map((sport) => [SportTypeKey[sport], sport]));

function getSportIconKey(sport: Sport | undefined): SportIconKey {
  if (sport === undefined || sport === 'other') return 'iconAll';
  if (sport === 'hula_hoop') return 'iconHula_hoop';
  if (sport === 'climb_stairs') return 'iconClimb_stairs';
  const words = sport.split('_').map((word) => word.charAt(0).toUpperCase() + word.slice(1));
  return `icon${words.join('')}` as SportIconKey;
}

const SUCCESS_CODE = 2000;

/** Converts between the key, the watch's code and the icon of a sport, and loads and saves the user's common sports. */
export class WatchSportTypeUtil {
  /** Returns the key of the sport with the given code, or "all" if there is none. */
  _getMotionTypeTag(code: unknown): SportKey {
    const sport = typeof code === 'number' ? SportTagType[code] : undefined;
    return SportTypeKey[sport ?? 'all'];
  }

  /** Returns the code of a sport on the watch. */
  _getSportBleType(key: string): number | string | undefined {
    const sport = sportsByKey.get(key);
    return sport && SportTagType[sport];
  }

  /** Returns the icon of a sport. */
  _onChangeSportTypeImage<Image>(
    key: string,
    theme: { readonly imageTheme: { readonly [Slot in SportIconKey]: Image } },
  ): Image {
    return theme.imageTheme[getSportIconKey(sportsByKey.get(key))];
  }

  /** Returns the sport at a position in the default tabs. The first tab stands for all sports. */
  _onChangeSportTypeTag(tabIndex: number): SportKey {
    return DEFAULT_SPORTS[tabIndex - 1] ?? SportTypeKey.all;
  }

  /** Returns all sports, in their default order. */
  _onGetAllSportData(): SportListSection[] {
    return createDefaultCatalogue();
  }

  /** Returns the keys of the common sports that apply until the user changes them. */
  _onGetDefaultSports(): string[] {
    return [...DEFAULT_SPORTS];
  }

  /**
   * Requests the common sports of the current user, and ignores the parameters. If that fails, the default sports are
   * used.
   */
  _onGetSportsListSequenceData(
    _params: Partial<SessionParams>,
    callback?: (sports: SportsListSequenceData) => void,
  ): void {
    requestCommonSports(this._handleSportList).then(
      (sports) => callback?.(sports),
      () => callback?.(createDefaultSportLists()),
    );
  }

  /** Returns the sports with the user's common ones, or the default sports if the user's list is invalid. */
  _handleSportList(sportOrder: readonly SportTypeOrderItem[]): SportsListSequenceData {
    try {
      return createUserSportLists(sportOrder);
    } catch {
      return createDefaultSportLists();
    }
  }

  /** Saves the user's common sports. The callback gets 1 if that succeeds, otherwise 0. */
  _onSetSportsListSequenceData(
    params: SessionParams & { sportTypes: SportTypeOrderItem[] },
    callback?: (status: 0 | 1) => void,
  ): void {
    new VmWatchFetchAccess()._onSetSportsListSequence(
      params,
      ({ code }) => callback?.(code === SUCCESS_CODE ? 1 : 0),
      () => callback?.(0),
    );
  }
}
