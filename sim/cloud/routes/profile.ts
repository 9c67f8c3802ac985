import type { FastifyInstance, FastifyRequest } from 'fastify';
import { decryptPersonalValue, encryptPersonalValue } from '../ciphers/personalData';
import type { Cloud } from '../cloud';
import { success, wrongParameter } from '../envelope';
import { checkOwnId, standard, withClient } from '../gate';
import { optionalText, record, text } from '../input';
import { LocalTime } from '../localTime';
import { fileAddress } from './addresses';
import { isUpload, pictureType } from './uploads';

const PERSONAL_FIELDS = ['gender', 'height', 'weight', 'weightLb', 'birthday', 'nickName'] as const;
const UNIT_FIELDS = ['unitLength', 'unitWeight', 'unitTemp', 'unitTime'] as const;
const GOALS = ['step', 'heat', 'distance', 'trainingTime', 'standCount', 'sportTime'] as const;
const CYCLE_FIELDS = [
  'femaleRecentTime',
  'femaleEndTime',
  'femalePeriod',
  'femaleCycle',
  'stravaCode',
] as const;

type Texts<Name extends string> = Partial<Record<Name, string>>;

/** Personal values are kept as cipher texts, the way they travel. */
export interface StoredProfile extends Texts<(typeof PERSONAL_FIELDS)[number]> {
  units?: Partial<Record<(typeof UNIT_FIELDS)[number], number>>;
  exercisePlan?: Texts<(typeof GOALS)[number]>;
  /** Name of the avatar's file. */
  head?: string;
}

function isCipherText(value: string): boolean {
  return value === '' || decryptPersonalValue(value) !== undefined;
}

/** The fields that were sent; a plain value is enciphered before anybody keeps it. */
function personalValues<Name extends string>(source: unknown, names: readonly Name[]): Texts<Name> {
  const values: Texts<Name> = {};
  for (const name of names) {
    if (record(source, 'body')[name] == null) continue;
    const value = optionalText(source, name);
    values[name] = isCipherText(value) ? value : encryptPersonalValue(value);
  }
  return values;
}

function unitValues(source: unknown): StoredProfile['units'] {
  const units: StoredProfile['units'] = {};
  for (const name of UNIT_FIELDS) {
    const value = optionalText(source, name);
    if (value === '') continue;
    if (value !== '0' && value !== '1') throw wrongParameter(name);
    units[name] = Number(value);
  }
  return units;
}

export function mergeProfile(cloud: Cloud, accountId: number, body: unknown): void {
  const stored = cloud.documents.read<StoredProfile>(accountId, 'profile') ?? {};
  const plan = record(body, 'body').exercisePlan ?? {};
  cloud.documents.write(accountId, 'profile', {
    ...stored,
    ...personalValues(body, PERSONAL_FIELDS),
    units: { ...stored.units, ...unitValues(body) },
    exercisePlan: { ...stored.exercisePlan, ...personalValues(plan, GOALS) },
  });
}

/** One record of the person, behind two pairs of endpoints, and the configuration beside it. */
export function addProfile(app: FastifyInstance, cloud: Cloud): void {
  const profileOf = (request: FastifyRequest) => {
    const { id } = cloud.gate.account(request, standard);
    const { units, head, ...profile } = cloud.documents.read<StoredProfile>(id, 'profile') ?? {};
    const defaults = { unitLength: 0, unitWeight: 0, unitTemp: 0, unitTime: 0 };
    return { userId: id, ...profile, ...defaults, ...units };
  };
  app.get('/vm/v4/watch/user/personal/config', async (request) => success(profileOf(request)));
  // The older of the two knows no cipher text for this one value.
  app.get('/vm/v4/watch/user/info', async (request) => {
    const { gender, ...profile } = profileOf(request);
    const code = gender && decryptPersonalValue(gender);
    return success(code ? { ...profile, gender: Number(code) } : profile);
  });

  for (const path of ['/vm/v4/watch/user/info/update', '/vm/v4/watch/user/personal/config']) {
    app.put(path, async (request) => {
      const account = cloud.gate.account(request, standard);
      checkOwnId(account, request.body, 'userId');
      mergeProfile(cloud, account.id, request.body);
      return success();
    });
  }

  app.put('/vm/v4/watch/user/updateUserInfo', async (request) => {
    const { id } = cloud.gate.account(request, withClient);
    const stored = cloud.documents.read<StoredProfile>(id, 'profile') ?? {};
    const next = { ...stored, ...personalValues(request.query, ['nickName']) };

    const picture = (request.body as Record<string, unknown> | undefined)?.head;
    if (isUpload(picture)) {
      next.head = cloud.files.add(pictureType(picture), picture);
      if (stored.head) cloud.files.remove(stored.head);
    }
    cloud.documents.write(id, 'profile', next);
    return success({ headUrl: next.head ? fileAddress(request, next.head) : '' });
  });

  const configuration = '/vm/v4/watch/user/config';
  app.get(configuration, async (request) => {
    const { id } = cloud.gate.account(request, { clientId: true, tokens: 'session' });
    return success(cloud.documents.read(id, 'configuration') ?? {});
  });
  app.post(configuration, async (request) => {
    const { id } = cloud.gate.account(request, { clientId: true, tokens: 'session' });
    const stored = cloud.documents.read<object>(id, 'configuration');
    cloud.documents.write(id, 'configuration', { ...stored, ...personalValues(request.body, CYCLE_FIELDS) });
    return success();
  });

  app.post('/vm/v4/watch/user/timezone', async (request) => {
    const { id } = cloud.gate.account(request, withClient);
    const timeZone = text(request.query, 'timezone');
    if (!LocalTime.isZone(timeZone)) throw wrongParameter('timezone');
    cloud.accounts.change(id, { timeZone });
    return success();
  });

  app.put('/vm/v4/watch/user/device-setups', async (request) => {
    const account = cloud.gate.account(request, withClient);
    checkOwnId(account, request.body, 'userId');
    cloud.documents.write(account.id, 'push registration', record(request.body, 'body'));
    return success();
  });
}
