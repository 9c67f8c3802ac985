/*
 * Stores workouts and turns them into lists, details and statistics. Workouts are ordinary records
 * of one type, with encoded data; reading goes through a `RecordQuery` and `toWorkout`, and the
 * statistics code works on the result. Heart rates are not part of a workout but are gathered from
 * separate records when the details are requested. A workout from a phone has an empty `deviceId`,
 * which several steps here treat specially. Days, months and years follow the account's time
 * converter, not the server's clock.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { SportTypeKey } from '../../../src/device/sportTypes';
import { isFirstModel } from '../../watch/watchInfo';
import type { Cloud } from '../cloud';
import { STANDARD_HEADERS } from '../RequestAuthenticator';
import { readInteger, readMac, readOptionalString, readString, requireArray } from '../readInput';
import { RecordType } from '../recordTypes';
import { invalidParameterFailure, successResponse } from '../responses';
import { decodeSampleValue } from '../statistics/decodeRecords';
import { type HeartRateSample, interpolateHeartRates } from '../statistics/interpolateHeartRates';
import { getPeriodAround, type PeriodPart } from '../statistics/period';
import {
  calculateWorkoutStatistics,
  createEmptyMonth,
  createWorkoutDetail,
  getHexSportCode,
  groupByMonth,
  toWorkout,
  type Workout,
} from '../statistics/workouts';
import type { Account } from '../store/accounts';
import type { RecordQuery } from '../store/records';
import { readRecordData } from './records';
import { getFileUrl } from './serverUrls';
import { readPeriod } from './statistics';
import { readTrack } from './uploads';

const ALL_TIME = { from: 0, to: Number.MAX_SAFE_INTEGER };

/**
 * Builds the query from the `sport` in the path and the optional `deviceId` in the query string,
 * so it only suits routes with a `:sport` parameter.
 */
function createWorkoutQuery(request: FastifyRequest, range = ALL_TIME): RecordQuery {
  const sport = readString(request.params, 'sport');
  const deviceId = readOptionalString(request.query, 'deviceId');
  // Without a code, the query doesn't filter by sport.
  const hexSportCode = sport === SportTypeKey.all ? undefined : getHexSportCode(sport);
  return { functionId: RecordType.workout, deviceId, ...range, hexSportCode };
}

/** Returns the workouts, oldest first. */
function loadWorkouts(cloud: Cloud, account: Account, request: FastifyRequest, range = ALL_TIME): Workout[] {
  return cloud.records.getRecords(account.id, createWorkoutQuery(request, range)).map(toWorkout);
}

const SECOND_MS = 1000;
/**
 * Five minutes, or 300,000 ms. The search is widened by this on both sides, so that the
 * interpolation also has samples from just before the start and just after the end.
 */
const MAX_SAMPLE_GAP_MS = 5 * 60 * SECOND_MS;

/**
 * Returns the heart rates that the watch measured during a workout. A phone workout has no `deviceId`, so the watch is
 * the one that measured a heart rate in that time. Without a watch, there are none.
 */
function loadHeartRates(
  cloud: Cloud,
  account: Account,
  { deviceId, heartRate, start, end }: Workout,
): HeartRateSample[] {
  // A workout with no heart rate of its own gets no curve, even if a watch measured something at
  // that time.
  if (heartRate === 0) return [];
  const samples = cloud.records
    .getRecords(account.id, {
      functionId: RecordType.heartRate,
      deviceId,
      from: start - MAX_SAMPLE_GAP_MS,
      to: end + MAX_SAMPLE_GAP_MS,
    })
    .map((record) => ({ time: record.time, value: decodeSampleValue(record.data), mac: record.deviceId }))
    .filter(({ value }) => value > 0);
  // Samples from before the start don't decide which watch it was, as another one may have been
  // worn then. If nothing was measured from the start on, the address is undefined and no sample
  // remains below.
  const watchMac = samples.find(({ time }) => time >= start)?.mac;
  // Mixing the samples of two watches would make the curve jump between them.
  const watchSamples = samples.filter(({ mac }) => mac === watchMac);
  // The app calculates the time from the number of heart rates. It expects one per second for phone workouts with the
  // second watch model, and otherwise one every five seconds.
  const watch = cloud.watches.getWatches(account.id).find(({ mac }) => mac === watchMac);
  // If the watch has since been removed from the account, its model is unknown and the interval of
  // five seconds applies.
  const isSampledEverySecond = deviceId === '' && watch !== undefined && !isFirstModel(watch.pid);
  // For ten minutes of exercise, that is about 600 values at one per second, or 120 at one every
  // five seconds.
  return interpolateHeartRates(watchSamples, start, end, isSampledEverySecond ? SECOND_MS : 5 * SECOND_MS);
}

/** Stores a workout and its track. If the workout is already stored, only a missing track is added. */
export function addWorkout(
  cloud: Cloud,
  accountId: number,
  { deviceId, data, track }: { deviceId: string; data: string; track: string },
): void {
  // The transaction keeps the record and the reference to its track together: if a step throws,
  // neither remains in the database.
  cloud.database.runInTransaction(() => {
    const functionId = RecordType.workout;
    cloud.records.addRecords(accountId, [{ deviceId, functionId, identifier: '0057', data }]);
    // Looks the record up by its content, so it's found whether it was added just now or by an
    // earlier upload. That lets a repeated upload supply the track.
    const record = cloud.records.findRecord(accountId, deviceId, functionId, data);
    // An empty track is not saved, and a track that is already there is never replaced.
    if (record && !record.track && track) {
      cloud.records.setTrack(record.id, cloud.files.saveFile('text/plain', Buffer.from(track)));
    }
  });
}

/** Adds the endpoints for workouts from the watches and the phone. */
export function addWorkoutRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.get('/vm/v4/watch/user/sport/:sport/log/auth', async (request) => {
    const account = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const pageSize = readInteger(request.query, 'pageSize', 10);
    const pageNumber = readInteger(request.query, 'pageNum', 1);
    // Page numbers start at 1, and a page size of 0 would make the division for `pages`
    // meaningless.
    if (pageSize < 1 || pageNumber < 1) throw invalidParameterFailure('pageSize or pageNum');

    const timeConverter = cloud.getTimeConverter(account);
    const workoutQuery = createWorkoutQuery(request);
    // Counts the matches on all pages, as `pages` needs it: 21 workouts with a page size of 10
    // give 3 pages.
    const count = cloud.records.countRecords(account.id, workoutQuery);
    const workouts = cloud.records
      .getRecordPage(account.id, workoutQuery, pageSize, pageNumber)
      .map(toWorkout);
    // An account without matching workouts gets one empty month instead of an empty list, although
    // `pages` is then 0.
    return successResponse({
      list:
        count === 0
          ? [createEmptyMonth(cloud.now(), timeConverter)]
          : groupByMonth(workouts, timeConverter, (name) => getFileUrl(request, name)),
      pages: Math.ceil(count / pageSize),
    });
  });

  app.get('/vm/v4/watch/user/sport/log/detail/:id', async (request) => {
    const account = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    // The account's id is part of the lookup, so knowing the number of a record is not enough to
    // read it.
    const record = cloud.records.findWorkout(account.id, readInteger(request.params, 'id'));
    if (!record) throw invalidParameterFailure('id');

    const workout = toWorkout(record);
    const heartRates = loadHeartRates(cloud, account, workout);
    // Finds nothing for a phone workout or a watch that was removed. The nickname is then empty.
    const watch = cloud.watches.getWatches(account.id).find(({ mac }) => mac === workout.deviceId);
    return successResponse({
      ...createWorkoutDetail(workout, heartRates, cloud.getTimeConverter(account)),
      movementTrack: workout.track ? getFileUrl(request, workout.track) : '',
      devNickName: watch?.nickName ?? '',
      mac: workout.deviceId,
    });
  });

  app.get('/vm/v4/watch/user/sport/:sport/log/all', async (request) => {
    const account = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const timeConverter = cloud.getTimeConverter(account);
    const workouts = loadWorkouts(cloud, account, request);
    // The workouts come oldest first and a `Set` keeps the order of insertion, so the years
    // ascend. Years without workouts are left out: 2022 and 2024 become the parts 1 and 2.
    const years = [...new Set(workouts.map(({ start }) => timeConverter.formatDate(start).slice(0, 4)))];
    const yearParts = years.map((year, index): PeriodPart => {
      // `getPeriodAround` takes any date in the period, so 1 January stands for its year. The
      // defaults cover an undefined result.
      const { from = 0, to = 0 } = getPeriodAround('years', `${year}-01-01`, timeConverter) ?? {};
      return { index: index + 1, date: `${year}-01-01`, from, to };
    });
    const sport = readString(request.params, 'sport');
    return successResponse(
      calculateWorkoutStatistics(sport, workouts, yearParts, ({ date }) => date.slice(0, 4)),
    );
  });

  // The router prefers fixed path segments to parameters, so "log/all" and "log/auth" don't end up
  // here, whatever the order of registration.
  app.get('/vm/v4/watch/user/sport/:sport/log/:condition', async (request) => {
    const account = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const { period } = readPeriod(cloud, account, request);
    const workouts = loadWorkouts(cloud, account, request, period);
    const sport = readString(request.params, 'sport');
    return successResponse(calculateWorkoutStatistics(sport, workouts, period.parts, ({ date }) => date));
  });

  // When a phone repeats a failed upload, it has only the session token.
  app.post('/vm/v4/watch/user/sport/:sport/log/add/auth', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, { keyId: true, tokens: 'session' });
    // An empty `deviceId` marks a phone workout and passes through unchanged. Anything else must
    // be a valid address, and the account needs access to that watch.
    const deviceId = readOptionalString(request.body, 'deviceId') && readMac(request.body, 'deviceId');
    if (deviceId) cloud.checkWatchAccess(id, deviceId);
    const data = readRecordData(request.body, 'functionData');
    // A missing track becomes an empty string, which `readTrack` accepts. A malformed one throws
    // here, before anything is stored.
    const track = readTrack((request.body as Record<string, unknown>).movementTrack ?? '');

    addWorkout(cloud, id, { deviceId, data, track });
    return successResponse();
  });

  const sportOrderPath = '/vm/v4/watch/user/sport/type';
  app.get(sportOrderPath, async (request) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    // Until the user has arranged the sports, there is no document, and the app gets an empty
    // list.
    return successResponse(cloud.documents.loadDocument(id, 'sports') ?? []);
  });
  app.post(sportOrderPath, async (request) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    // Copies only the four known fields, so anything else in an item is dropped and a missing one
    // fails the request before the old order is overwritten.
    const sports = requireArray(request.body, 'body').map((item) => ({
      sportType: readString(item, 'sportType'),
      sectionIndex: readInteger(item, 'sectionIndex'),
      listIndex: readInteger(item, 'listIndex'),
      selectStyle: readInteger(item, 'selectStyle'),
    }));
    cloud.documents.saveDocument(id, 'sports', sports);
    return successResponse();
  });
}
