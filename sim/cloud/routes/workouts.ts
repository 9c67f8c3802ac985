import type { FastifyInstance, FastifyRequest } from 'fastify';
import { SportTypeKey } from '../../../src/device/sportTypes';
import { isFirstModel } from '../../watch/models';
import type { Cloud } from '../cloud';
import { success, wrongParameter } from '../envelope';
import { WatchFunction } from '../functions';
import { standard } from '../gate';
import { list, macAddress, optionalText, text, wholeNumber } from '../input';
import { type Beat, beatsBetween } from '../statistics/beats';
import { sampleValue } from '../statistics/decode';
import { type Part, periodAround } from '../statistics/period';
import {
  emptyMonth,
  months,
  sportCodeOf,
  type Workout,
  workoutDetail,
  workoutOf,
  workoutStatistics,
} from '../statistics/workouts';
import type { Account } from '../store/accounts';
import type { RecordQuery } from '../store/records';
import { fileAddress } from './addresses';
import { recordText } from './records';
import { requestedPeriod } from './statistics';
import { trackText } from './uploads';

const EVER = { from: 0, to: Number.MAX_SAFE_INTEGER };

function requestedWorkouts(request: FastifyRequest, range = EVER): RecordQuery {
  const sport = text(request.params, 'sport');
  const deviceId = optionalText(request.query, 'deviceId');
  const sportCode = sport === SportTypeKey.all ? undefined : sportCodeOf(sport);
  return { functionId: WatchFunction.workout, deviceId, ...range, sportCode };
}

/** Oldest first. */
function workoutsOf(cloud: Cloud, account: Account, request: FastifyRequest, range = EVER): Workout[] {
  return cloud.records.all(account.id, requestedWorkouts(request, range)).map(workoutOf);
}

const SECOND = 1000;
const REPORT_GAP = 5 * 60 * SECOND;

/** What the watch on the wrist felt meanwhile. A phone workout without one has no heart rate. */
function beatsOf(cloud: Cloud, account: Account, { deviceId, heartRate, start, end }: Workout): Beat[] {
  const [watch] = cloud.watches.of(account.id);
  const wrist = deviceId || watch?.mac;
  if (!wrist || heartRate === 0) return [];
  const reports = cloud.records
    .all(account.id, {
      functionId: WatchFunction.heartRate,
      deviceId: wrist,
      from: start - REPORT_GAP,
      to: end + REPORT_GAP,
    })
    .map(({ time, data }) => ({ time, value: sampleValue(data) }))
    .filter(({ value }) => value > 0);
  // The app counts the beats: with the first model each stands for five seconds, otherwise for one.
  const isEverySecond = deviceId === '' && watch !== undefined && !isFirstModel(watch.pid);
  return beatsBetween(reports, start, end, isEverySecond ? SECOND : 5 * SECOND);
}

/** Stores a workout and its track; one that is there already is not stored again. */
export function addWorkout(
  cloud: Cloud,
  accountId: number,
  { deviceId, data, track }: { deviceId: string; data: string; track: string },
): void {
  cloud.database.transaction(() => {
    const functionId = WatchFunction.workout;
    cloud.records.add(accountId, [{ deviceId, functionId, identifier: '0057', data }]);
    const stored = cloud.records.find(accountId, deviceId, functionId, data);
    if (stored && !stored.track && track) {
      cloud.records.setTrack(stored.id, cloud.files.add('text/plain', Buffer.from(track)));
    }
  });
}

/** Workouts from the watches and the phone, with their tracks. */
export function addWorkouts(app: FastifyInstance, cloud: Cloud): void {
  app.get('/vm/v4/watch/user/sport/:sport/log/auth', async (request) => {
    const account = cloud.gate.account(request, standard);
    const size = wholeNumber(request.query, 'pageSize', 10);
    const number = wholeNumber(request.query, 'pageNum', 1);
    if (size < 1 || number < 1) throw wrongParameter('pageSize or pageNum');

    const localTime = cloud.localTime(account);
    const wanted = requestedWorkouts(request);
    const count = cloud.records.count(account.id, wanted);
    const page = cloud.records.page(account.id, wanted, size, number).map(workoutOf);
    return success({
      list:
        count === 0
          ? [emptyMonth(cloud.now(), localTime)]
          : months(page, localTime, (name) => fileAddress(request, name)),
      pages: Math.ceil(count / size),
    });
  });

  app.get('/vm/v4/watch/user/sport/log/detail/:id', async (request) => {
    const account = cloud.gate.account(request, standard);
    const stored = cloud.records.workout(account.id, wholeNumber(request.params, 'id'));
    if (!stored) throw wrongParameter('id');

    const workout = workoutOf(stored);
    const beats = beatsOf(cloud, account, workout);
    const watch = cloud.watches.of(account.id).find(({ mac }) => mac === workout.deviceId);
    return success({
      ...workoutDetail(workout, beats, cloud.localTime(account)),
      movementTrack: workout.track ? fileAddress(request, workout.track) : '',
      devNickName: watch?.nickName ?? '',
      mac: workout.deviceId,
    });
  });

  app.get('/vm/v4/watch/user/sport/:sport/log/all', async (request) => {
    const account = cloud.gate.account(request, standard);
    const localTime = cloud.localTime(account);
    const workouts = workoutsOf(cloud, account, request);
    const years = [...new Set(workouts.map(({ start }) => localTime.date(start).slice(0, 4)))];
    const parts = years.map((year, index): Part => {
      const { from = 0, to = 0 } = periodAround('years', `${year}-01-01`, localTime) ?? {};
      return { index: index + 1, date: `${year}-01-01`, from, to };
    });
    const sport = text(request.params, 'sport');
    return success(workoutStatistics(sport, workouts, parts, ({ date }) => date.slice(0, 4)));
  });

  app.get('/vm/v4/watch/user/sport/:sport/log/:condition', async (request) => {
    const account = cloud.gate.account(request, standard);
    const { period } = requestedPeriod(cloud, account, request);
    const workouts = workoutsOf(cloud, account, request, period);
    const sport = text(request.params, 'sport');
    return success(workoutStatistics(sport, workouts, period.parts, ({ date }) => date));
  });

  // A phone that sends a workout again after a failure has only its session token at hand.
  app.post('/vm/v4/watch/user/sport/:sport/log/add/auth', async (request) => {
    const { id } = cloud.gate.account(request, { keyId: true, tokens: 'session' });
    const deviceId = optionalText(request.body, 'deviceId') && macAddress(request.body, 'deviceId');
    if (deviceId) cloud.checkWatch(id, deviceId);
    const data = recordText(request.body, 'functionData');
    const track = trackText((request.body as Record<string, unknown>).movementTrack ?? '');

    addWorkout(cloud, id, { deviceId, data, track });
    return success();
  });

  const order = '/vm/v4/watch/user/sport/type';
  app.get(order, async (request) => {
    const { id } = cloud.gate.account(request, standard);
    return success(cloud.documents.read(id, 'sports') ?? []);
  });
  app.post(order, async (request) => {
    const { id } = cloud.gate.account(request, standard);
    const sports = list(request.body, 'body').map((item) => ({
      sportType: text(item, 'sportType'),
      sectionIndex: wholeNumber(item, 'sectionIndex'),
      listIndex: wholeNumber(item, 'listIndex'),
      selectStyle: wholeNumber(item, 'selectStyle'),
    }));
    cloud.documents.write(id, 'sports', sports);
    return success();
  });
}
