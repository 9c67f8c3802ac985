import { HealthFuctionType } from '../device/enumerations';
import { SportTagType } from '../device/sportTypes';

/** How a sport is measured: by the wheel, by the steps of a climb, or by way and steps. */
export type MovementType = 'ride' | 'climb' | 'walk';

export interface PhoneSport {
  /** The watch's code. */
  readonly sportHexTag: number;
  /** What the watch's own detection of workouts calls it. */
  readonly sportType: string;
  readonly movement: MovementType;
}

const INDOOR_RUN: PhoneSport = {
  sportHexTag: SportTagType.indoor_running,
  sportType: HealthFuctionType.indoor_run,
  movement: 'walk',
};

/** In the order of the start tab. */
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

export function getPhoneSport(topSelectIndex: number, isIndoor: string): PhoneSport {
  if (topSelectIndex === RUN_INDEX && isIndoor === 'indoor') return INDOOR_RUN;
  return OUTDOOR_SPORTS[topSelectIndex] ?? { sportHexTag: 0, sportType: '', movement: 'walk' };
}
