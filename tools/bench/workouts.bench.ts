import { addWorkout } from '../../sim/cloud/routes/workouts';
import { TestCloud } from '../../sim/cloud/testing/phone';
import { recordOfWorkout } from '../../sim/watch/life/records';
import { type MotionRecordingMonth, withPage } from '../../src/records/workoutRecords';
import { median, reportRatio } from './ratio';

const ROUNDS = 41;
const DAY = 24 * 60 * 60;
const PAGE = '/vm/v4/watch/user/sport/all/log/auth?pageSize=100&pageNum=1&deviceId=';

/** How long the list takes to open, from the question for its first page to its months. */
async function timeToOpen(workouts: number): Promise<number> {
  const server = await TestCloud.start();
  const phone = await server.signedInPhone('ada@example.com');
  const now = Math.floor(server.clock.time / 1000);
  for (let daysAgo = 1; daysAgo <= workouts; daysAgo++) {
    const start = now - daysAgo * DAY;
    const { data } = recordOfWorkout({ sport: 'outdoor_running', start, end: start + 1800, duration: 1800 });
    addWorkout(server.cloud, phone.userId, { deviceId: '', data, track: '' });
  }
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const start = performance.now();
    const { data } = await phone.call<{ list: MotionRecordingMonth[] }>('GET', PAGE);
    if (withPage([], data.list, 'all').length === 0) throw new Error('The list is empty.');
    times.push(performance.now() - start);
  }
  await server.end();
  return median(times);
}

async function measure(): Promise<void> {
  const few = await timeToOpen(100);
  reportRatio('the list of 1000 workouts, beside one of 100', (await timeToOpen(1000)) / few, 2);
}

void measure();
