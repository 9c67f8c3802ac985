import { HealthFuctionType } from '../device/enumerations';
import { SportTagType } from '../device/sportTypes';

/**
 * How the distance of a sport is measured: by positions for a `ride`, by steps for a `climb`, and by both for a `walk`.
 */
export type MovementType = 'ride' | 'climb' | 'walk';

export interface PhoneSport {
  /** The watch's code for the sport. */
  readonly sportHexTag: number;
  /** Name of the sport in the settings of the watch's automatic workout detection. */
  readonly sportType: string;
  readonly movement: MovementType;
}

const INDOOR_RUN: PhoneSport = {
  sportHexTag: SportTagType.indoor_running,
  sportType: HealthFuctionType.indoor_run,
  movement: 'walk',
};

/** The sports in the order of the start tab. */
const OUTDOOR_SPORTS: readonly PhoneSport[] = [
  {
    sportHexTag: SportTagType.outdoor_walking,
    sportType: HealthFuctionType.outdoor_walk,
    movement: 'walk',
  },
  {
    sportHexTag: SportTagType.outdoor_running,
    sportType: HealthFuctionType.outdoor_run,
    movement: 'walk',
  },
  {
    sportHexTag: SportTagType.mountaineering,
    sportType: HealthFuctionType.outdoor_mountaineer,
    movement: 'climb',
  },
  {
    sportHexTag: SportTagType.outdoor_cycling,
    sportType: HealthFuctionType.outdoor_ride,
    movement: 'ride',
  },
  { sportHexTag: SportTagType.hiking, sportType: HealthFuctionType.hiking, movement: 'walk' },
];

const RUN_INDEX = 1;

export function getPhoneSport(topSelectIndex: number, indoorOrOutdoor: string): PhoneSport {
  if (topSelectIndex === RUN_INDEX && indoorOrOutdoor === 'indoor') return INDOOR_RUN;
  return OUTDOOR_SPORTS[topSelectIndex] ?? { sportHexTag: 0, sportType: '', movement: 'walk' };
}
