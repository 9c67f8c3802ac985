import type { SessionParams } from '../cloud/access/requestHelpers';
import type { SportTypeOrderItem } from '../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../cloud/callCloud';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import {
  createDefaultCatalogue,
  createUserCatalogue,
  DEFAULT_SPORTS,
  getDefaultSports,
  type SportListSection,
  type SportsListSequenceData,
} from './sportCatalogue';
import { type Sport, type SportKey, SportTagType, SportTypeKey } from './sportTypes';

type PascalCase<Name extends string> = Name extends `${infer Word}_${infer Rest}`
  ? `${Capitalize<Word>}${PascalCase<Rest>}`
  : Capitalize<Name>;

/** Two sports kept the underscore in the name of their picture. */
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

/** Translates between a sport's key, its code on the watch and its picture, and keeps the user's common sports. */
export class WatchSportTypeUtil {
  _getMotionTypeTag(code: unknown): SportKey {
    const sport = typeof code === 'number' ? SportTagType[code] : undefined;
    return SportTypeKey[sport ?? 'all'];
  }

  _getSportBleType(key: string): number | string | undefined {
    const sport = sportsByKey.get(key);
    return sport && SportTagType[sport];
  }

  _onChangeSportTypeImage<Image>(
    key: string,
    theme: { readonly imageTheme: { readonly [Slot in SportIconKey]: Image } },
  ): Image {
    return theme.imageTheme[getSportIconKey(sportsByKey.get(key))];
  }

  _onChangeSportTypeTag(tabIndex: number): SportKey {
    return DEFAULT_SPORTS[tabIndex - 1] ?? SportTypeKey.all;
  }

  _onGetAllSportData(): SportListSection[] {
    return createDefaultCatalogue();
  }

  _onGetDefaultSports(): string[] {
    return [...DEFAULT_SPORTS];
  }

  /** Without an answer that makes sense, the sports are the built-in ones. */
  _onGetSportsListSequenceData(
    { userId }: Partial<SessionParams>,
    callback?: (sports: SportsListSequenceData) => void,
  ): void {
    // The tokens are those of the session, also when it is renewed in between.
    callCloud(new VmWatchFetchAccess()._onGetSportsListSequence, { userId }).then(
      (sportOrder) => callback?.(this._handleSportList(sportOrder)),
      () => callback?.(getDefaultSports()),
    );
  }

  _handleSportList(sportOrder: readonly SportTypeOrderItem[]): SportsListSequenceData {
    try {
      return createUserCatalogue(sportOrder);
    } catch {
      return getDefaultSports();
    }
  }

  /** The callback gets 1 when the list is saved, else 0. */
  _onSetSportsListSequenceData(
    request: SessionParams & { sportTypes: SportTypeOrderItem[] },
    callback?: (status: 0 | 1) => void,
  ): void {
    new VmWatchFetchAccess()._onSetSportsListSequence(
      request,
      ({ code }) => callback?.(code === SUCCESS_CODE ? 1 : 0),
      () => callback?.(0),
    );
  }
}
