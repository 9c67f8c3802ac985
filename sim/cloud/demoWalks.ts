/*
 * Builds the workouts that the demo account recorded with a phone, not with a watch.
 * `createPhoneWalks` goes through the days of a period and takes at most one of the wearer's daily
 * walks, chosen by weekday. For each walk, the measurements and the track are encoded separately,
 * but from the same duration, so the two agree.
 */
import { SportTagType } from '../../src/device/sportTypes';
import { encodePhoneCoordinate } from '../../src/device/trackFormats';
import { addDays, startOfDay } from '../../src/platform/dates/calendar';
import { encodeWorkout } from '../watch/encodeRecords';
import { getPositionAfter } from '../watch/route';
import { getSportSpecificValues, getWorkoutMeasurements, SPORT_PROFILES } from '../watch/sports';
import { DAILY_WALKS } from '../watch/wearer/WearerDay';

const SPORT = 'outdoor_walking';
const SECONDS_BETWEEN_POINTS = 4;

/**
 * For each weekday (0 is Sunday): which of the day's walks was recorded, and whether a watch measured the heart rate.
 */
const RECORDED_WALKS_BY_WEEKDAY: Readonly<Record<number, { walkIndex: number; hasHeartRate: boolean }>> = {
  1: { walkIndex: 2, hasHeartRate: true },
  3: { walkIndex: 1, hasHeartRate: false },
  6: { walkIndex: 0, hasHeartRate: true },
};

/**
 * Takes the start and the duration in seconds. Without a heart rate measurement, the record holds
 * 0.
 */
function createWalkRecord(start: number, duration: number, hasHeartRate: boolean): string {
  const { kilocalories, heartRate } = getWorkoutMeasurements({ sport: SPORT, duration });
  return encodeWorkout({
    start,
    end: start + duration,
    duration,
    sportCode: Number(SportTagType[SPORT]),
    heartRate: hasHeartRate ? heartRate : 0,
    kilocalories,
    sportSpecificValues: getSportSpecificValues({ sport: SPORT, duration }),
    trainingLoad: 0,
  });
}

function createWalkTrack(duration: number): string {
  let track = '';
  // The point at second 0 counts too, so a walk of 1800 seconds has 451 points, not 450.
  for (let second = 0; second <= duration; second += SECONDS_BETWEEN_POINTS) {
    const { longitude, latitude } = getPositionAfter(SPORT_PROFILES[SPORT].speed * second);
    track += encodePhoneCoordinate(longitude) + encodePhoneCoordinate(latitude);
  }
  return track;
}

/** Creates the walks that were recorded with the phone, oldest first. */
export function createPhoneWalks(from: number, to: number) {
  const walks: { deviceId: string; data: string; track: string }[] = [];
  for (let day = startOfDay(from); day.getTime() < to; day = addDays(day, 1)) {
    const recordedWalk = RECORDED_WALKS_BY_WEEKDAY[day.getDay()];
    const walk = recordedWalk && DAILY_WALKS[recordedWalk.walkIndex];
    if (!recordedWalk || !walk) continue;
    // `setHours` carries minutes above 59 into the hours: a start minute of 450 gives 7:30. This
    // is local time, so the time zone has to be set before.
    const start = new Date(day).setHours(0, walk.startMinute, 0, 0) / 1000;
    const duration = walk.durationMinutes * 60;
    // A walk that isn't finished at `to` can't have been recorded yet, and those of later days
    // can't either.
    if ((start + duration) * 1000 > to) break;
    walks.push({
      deviceId: '',
      data: createWalkRecord(start, duration, recordedWalk.hasHeartRate),
      track: createWalkTrack(duration),
    });
  }
  return walks;
}
