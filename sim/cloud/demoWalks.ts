import { SportTagType } from '../../src/device/sportTypes';
import { phoneCoordinate } from '../../src/device/trackFormats';
import { WALKS } from '../watch/life/Day';
import { encodeWorkout } from '../watch/records';
import { positionAfter } from '../watch/route';
import { EFFORTS, figuresOf, sportFigures } from '../watch/sports';

const SPORT = 'outdoor_walking';
const SECONDS_BETWEEN_POINTS = 4;

/** By the day of the week, which of the day's walks is recorded, and whether the watch tells its heart rate. */
const HABITS: Readonly<Record<number, { walk: number; isLinked: boolean }>> = {
  1: { walk: 2, isLinked: true },
  3: { walk: 1, isLinked: false },
  6: { walk: 0, isLinked: true },
};

function walkRecord(start: number, duration: number, isLinked: boolean): string {
  const { kilocalories, heartRate } = figuresOf({ sport: SPORT, duration });
  return encodeWorkout({
    start,
    end: start + duration,
    duration,
    sportCode: Number(SportTagType[SPORT]),
    heartRate: isLinked ? heartRate : 0,
    kilocalories,
    figures: sportFigures({ sport: SPORT, duration }),
    trainingLoad: 0,
  });
}

function walkTrack(duration: number): string {
  let track = '';
  for (let second = 0; second <= duration; second += SECONDS_BETWEEN_POINTS) {
    const { longitude, latitude } = positionAfter(EFFORTS[SPORT].speed * second);
    track += phoneCoordinate(longitude) + phoneCoordinate(latitude);
  }
  return track;
}

/** The walks that somebody recorded with the phone alone, oldest first. */
export function phoneWalks(from: number, to: number) {
  const walks: { deviceId: string; data: string; track: string }[] = [];
  for (const day = new Date(from); ; day.setDate(day.getDate() + 1)) {
    const habit = HABITS[day.getDay()];
    const walk = habit && WALKS[habit.walk];
    if (!habit || !walk) continue;
    const start = new Date(day).setHours(0, walk.from, 0, 0) / 1000;
    const duration = walk.minutes * 60;
    if ((start + duration) * 1000 > to) return walks;
    walks.push({
      deviceId: '',
      data: walkRecord(start, duration, habit.isLinked),
      track: walkTrack(duration),
    });
  }
}
