import './environment';
import { DEMO_USER_ID, DEMO_WATCHES } from '../watch/demoWatches';
import { createTrack } from '../watch/sports';
import { createRecordsBetween, type WatchRecord, type Wearer } from '../watch/wearer/createRecords';
import { hashPassword } from './ciphers/passwords';
import type { Cloud } from './cloud';
import { createPhoneWalks } from './demoWalks';
import { updateStoredProfile } from './routes/profile';
import { addWorkout } from './routes/workouts';
import type { NewRecord } from './store/records';

export const DEMO_EMAIL = 'demo@qiv-watch.example';
export const DEMO_PASSWORD = 'Demo1234';

const DAY_MS = 24 * 60 * 60 * 1000;
const HISTORY_MS = 122 * DAY_MS;

const PROFILE = {
  nickName: 'Sam',
  gender: 1,
  birthday: '1991-04-12',
  height: 172,
  weight: 66,
  weightLb: 146,
  exercisePlan: { step: 8000, heat: 500, distance: 6, trainingTime: 30, standCount: 12, sportTime: 40 },
};

/** The common sports of a user who has changed their order. One key is in capitals, as older phones wrote it. */
const SPORTS = [
  { sportType: 'outdoor_running', sectionIndex: 0, listIndex: 0, selectStyle: 0 },
  { sportType: 'indoor_running', sectionIndex: 0, listIndex: 1, selectStyle: 0 },
  { sportType: 'YOGA', sectionIndex: 1, listIndex: 9, selectStyle: 2 },
  { sportType: 'outdoor_walking', sectionIndex: 1, listIndex: 0, selectStyle: 2 },
  { sportType: 'outdoor_cycling', sectionIndex: 1, listIndex: 2, selectStyle: 2 },
  { sportType: 'strength_training', sectionIndex: 1, listIndex: 8, selectStyle: 2 },
  { sportType: 'jump_rope', sectionIndex: 3, listIndex: 17, selectStyle: 2 },
];

/** Adds an account with two watches, unless it already exists. Its records are added by `addDemoRecords`. */
export function addDemoAccount(cloud: Cloud): void {
  if (cloud.accounts.findByEmail(DEMO_EMAIL)) return;
  cloud.database.runInTransaction(() => {
    const account = cloud.accounts.addAccount(DEMO_EMAIL, hashPassword(DEMO_PASSWORD));
    if (String(account.id) !== DEMO_USER_ID) throw new Error('The demo account must be the first account.');
    updateStoredProfile(cloud, account.id, PROFILE);
    cloud.documents.saveDocument(account.id, 'sports', SPORTS);
    for (const { mac, pid, name, color } of DEMO_WATCHES) {
      const watch = { mac, pid: Number(pid), type: 'WATCH_BAND', color, nickName: name };
      cloud.watches.addWatch(account.id, watch, cloud.now() - HISTORY_MS);
    }
  });
}

/**
 * Adds four months of records and workouts to the demo account. The user sleeps at night in this time zone, which may
 * be another one than the server's.
 */
export function addDemoRecords(cloud: Cloud, accountId: number, timeZone: string): void {
  // `Date` uses this time zone from now on.
  process.env.TZ = timeZone;
  const now = cloud.now();
  cloud.database.runInTransaction(() => {
    for (const { mac } of DEMO_WATCHES) {
      const wearer: Wearer = {
        seed: mac,
        measuresHeartRate: true,
        measuresBloodOxygen: true,
        measuresStress: true,
        workouts: [],
      };
      const records = createRecordsBetween(wearer, now - HISTORY_MS, now).map((record) =>
        toNewRecord(cloud, mac, record),
      );
      cloud.records.addRecords(accountId, records);
    }
    for (const walk of createPhoneWalks(now - HISTORY_MS, now)) addWorkout(cloud, accountId, walk);
  });
}

function toNewRecord(cloud: Cloud, mac: string, { functionId, data, track }: WatchRecord): NewRecord {
  return {
    deviceId: mac,
    functionId,
    identifier: functionId.toString(16).padStart(4, '0'),
    data,
    track: track && cloud.files.saveFile('text/plain', Buffer.from(createTrack(track))),
  };
}
