import { type Sport, type SportKey, SportTagType, SportTypeKey } from './sportTypes';

type Joined<Name extends string> = Name extends `${infer Word}_${infer Rest}`
  ? `${Capitalize<Word>}${Joined<Rest>}`
  : Capitalize<Name>;

/** Two sports kept the underscore in the name of their picture. */
type Underscored = 'hula_hoop' | 'climb_stairs';
type SportPicture = `icon${Joined<Exclude<Sport, Underscored | 'other'>> | Capitalize<Underscored>}`;

const sports = Object.keys(SportTypeKey) as Sport[];
const keysByCode = new Map<unknown, SportKey>();
const sportsByKey = new Map<string, Sport>();
for (const sport of sports) {
  sportsByKey.set(SportTypeKey[sport], sport);
  if (typeof SportTagType[sport] === 'number') keysByCode.set(SportTagType[sport], SportTypeKey[sport]);
}

const TAB_SPORTS: readonly SportKey[] = [
  SportTypeKey.all,
  SportTypeKey.outdoor_running,
  SportTypeKey.indoor_running,
  SportTypeKey.outdoor_walking,
  SportTypeKey.indoor_walking,
  SportTypeKey.outdoor_cycling,
  SportTypeKey.aerodyne_bike,
  SportTypeKey.jump_rope,
  SportTypeKey.mountaineering,
  SportTypeKey.hiking,
  SportTypeKey.trail_running,
  SportTypeKey.skiing,
  SportTypeKey.snowboard,
  SportTypeKey.nordic_skiing,
  SportTypeKey.elliptical_machine,
  SportTypeKey.rowing_machine,
  SportTypeKey.free_training,
];

function pictureOf(sport: Sport | undefined): SportPicture {
  if (sport === undefined || sport === 'other') return 'iconAll';
  if (sport === 'hula_hoop') return 'iconHula_hoop';
  if (sport === 'climb_stairs') return 'iconClimb_stairs';
  const words = sport.split('_').map((word) => word.charAt(0).toUpperCase() + word.slice(1));
  return `icon${words.join('')}` as SportPicture;
}

/** Translates between a sport's key, its code on the watch and its picture. */
export class WatchSportTypeUtil {
  _getMotionTypeTag(code: unknown): SportKey {
    return keysByCode.get(code) ?? SportTypeKey.all;
  }

  _getSportBleType(key: string): number | string | undefined {
    const sport = sportsByKey.get(key);
    return sport && SportTagType[sport];
  }

  _onChangeSportTypeImage<Picture>(
    key: string,
    theme: { readonly imageTheme: { readonly [Slot in SportPicture]: Picture } },
  ): Picture {
    return theme.imageTheme[pictureOf(sportsByKey.get(key))];
  }

  _onChangeSportTypeTag(tab: number): SportKey {
    return TAB_SPORTS[tab] ?? SportTypeKey.all;
  }
}
