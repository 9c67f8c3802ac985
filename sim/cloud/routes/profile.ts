/*
 * Stores and returns what users enter about themselves: personal values, units, goals, a picture
 * and settings. Updates of the profile and the configuration load the saved document, lay the sent
 * fields over it and save the result, so omitted fields keep their values. The push registration
 * is replaced as a whole instead. Personal values pass through one reader that encrypts them where
 * needed, while units are checked and kept as plain numbers.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { decryptPersonalValue, encryptPersonalValue } from '../ciphers/personalData';
import type { Cloud } from '../cloud';
import { checkAccountId, HEADERS_WITH_CLIENT_ID, STANDARD_HEADERS } from '../RequestAuthenticator';
import { readOptionalString, requireObject } from '../readInput';
import { invalidParameterFailure, successResponse } from '../responses';
import { getFileUrl } from './serverUrls';
import { detectImageType, isUploadedFile } from './uploads';

const PERSONAL_FIELDS = ['gender', 'height', 'weight', 'weightLb', 'birthday', 'nickName'] as const;
const UNIT_FIELDS = ['unitLength', 'unitWeight', 'unitTemp', 'unitTime'] as const;
const GOAL_FIELDS = ['step', 'heat', 'distance', 'trainingTime', 'standCount', 'sportTime'] as const;
const CONFIGURATION_FIELDS = [
  'femaleRecentTime',
  'femaleEndTime',
  'femalePeriod',
  'femaleCycle',
  'stravaCode',
] as const;

type StringFields<Name extends string> = Partial<Record<Name, string>>;

/** Personal values are stored encrypted, as the app sends them. */
export interface StoredProfile extends StringFields<(typeof PERSONAL_FIELDS)[number]> {
  /**
   * Not encrypted, unlike the personal values and goals. `readUnits` lets only 0 and 1 in.
   */
  units?: Partial<Record<(typeof UNIT_FIELDS)[number], number>>;
  exercisePlan?: StringFields<(typeof GOAL_FIELDS)[number]>;
  /** Name of the file with the user's picture. */
  head?: string;
}

/**
 * Decides by trying to decrypt. An empty value counts as encrypted, so a field that the user has
 * cleared stays empty and isn't turned into ciphertext.
 */
function isEncrypted(value: string): boolean {
  return value === '' || decryptPersonalValue(value) !== undefined;
}

/** Returns the fields that were sent. Values that aren't encrypted yet are encrypted. */
function readPersonalValues<Name extends string>(
  source: unknown,
  names: readonly Name[],
): StringFields<Name> {
  const values: StringFields<Name> = {};
  for (const name of names) {
    // Missing and null fields are left out of the result, so they don't overwrite stored values
    // when the caller merges it. An empty string is kept: `{ nickName: '', height: null }` clears
    // the name and leaves the height alone.
    if (requireObject(source, 'body')[name] == null) continue;
    const value = readOptionalString(source, name);
    values[name] = isEncrypted(value) ? value : encryptPersonalValue(value);
  }
  return values;
}

function readUnits(source: unknown): StoredProfile['units'] {
  const units: StoredProfile['units'] = {};
  for (const name of UNIT_FIELDS) {
    const value = readOptionalString(source, name);
    // Leaving the unit out lets the stored one survive the merge in `updateStoredProfile`.
    if (value === '') continue;
    if (value !== '0' && value !== '1') throw invalidParameterFailure(name);
    units[name] = Number(value);
  }
  return units;
}

/**
 * Merges units and goals one level deeper, since a plain spread would replace the whole nested
 * object. If `unitLength` 1 and `unitTemp` 1 are stored and only `unitTemp` "0" is sent,
 * `unitLength` stays 1. All input is read before the document is saved, so an invalid unit leaves
 * the profile unchanged.
 */
export function updateStoredProfile(cloud: Cloud, accountId: number, body: unknown): void {
  const storedProfile = cloud.documents.loadDocument<StoredProfile>(accountId, 'profile') ?? {};
  const goals = requireObject(body, 'body').exercisePlan ?? {};
  cloud.documents.saveDocument(accountId, 'profile', {
    ...storedProfile,
    ...readPersonalValues(body, PERSONAL_FIELDS),
    units: { ...storedProfile.units, ...readUnits(body) },
    exercisePlan: { ...storedProfile.exercisePlan, ...readPersonalValues(goals, GOAL_FIELDS) },
  });
}

/** Adds the endpoints for the user's profile and configuration. Two pairs of endpoints share the same profile. */
export function addProfileRoutes(app: FastifyInstance, cloud: Cloud): void {
  const getProfile = (request: FastifyRequest) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    // `head` is taken out so that the name of the picture file isn't part of the answer. A user
    // without a stored profile gets just the id and the default units.
    const { units, head, ...profile } = cloud.documents.loadDocument<StoredProfile>(id, 'profile') ?? {};
    const defaultUnits = { unitLength: 0, unitWeight: 0, unitTemp: 0, unitTime: 0 };
    // The order matters: stored units have to come after the defaults to win over them. With only
    // `unitTemp` 1 stored, the other three are returned as 0.
    return { userId: id, ...profile, ...defaultUnits, ...units };
  };
  app.get('/vm/v4/watch/user/personal/config', async (request) => successResponse(getProfile(request)));
  // This older endpoint returns the gender unencrypted.
  app.get('/vm/v4/watch/user/info', async (request) => {
    const { gender, ...profile } = getProfile(request);
    const genderCode = gender && decryptPersonalValue(gender);
    // The gender is left out if it is missing, empty or can't be decrypted. A decrypted "0" is a
    // non-empty string and thus truthy, so it is still returned, as the number 0.
    return successResponse(genderCode ? { ...profile, gender: Number(genderCode) } : profile);
  });

  for (const path of ['/vm/v4/watch/user/info/update', '/vm/v4/watch/user/personal/config']) {
    app.put(path, async (request) => {
      const account = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
      checkAccountId(account, request.body, 'userId');
      updateStoredProfile(cloud, account.id, request.body);
      return successResponse();
    });
  }

  app.put('/vm/v4/watch/user/updateUserInfo', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, HEADERS_WITH_CLIENT_ID);
    const storedProfile = cloud.documents.loadDocument<StoredProfile>(id, 'profile') ?? {};
    const newProfile = { ...storedProfile, ...readPersonalValues(request.query, ['nickName']) };

    // The name comes in the query, so a request that changes only the name may have no body.
    const image = (request.body as Record<string, unknown> | undefined)?.head;
    if (isUploadedFile(image)) {
      newProfile.head = cloud.files.saveFile(detectImageType(image), image);
      // `newProfile` is a separate object, so `storedProfile` still holds the old file name here.
      // The old picture goes only after the new one has been saved.
      if (storedProfile.head) cloud.files.deleteFile(storedProfile.head);
    }
    cloud.documents.saveDocument(id, 'profile', newProfile);
    return successResponse({ headUrl: newProfile.head ? getFileUrl(request, newProfile.head) : '' });
  });

  const configPath = '/vm/v4/watch/user/config';
  app.get(configPath, async (request) => {
    const { id } = cloud.authenticator.authenticate(request, { clientId: true, tokens: 'session' });
    return successResponse(cloud.documents.loadDocument(id, 'configuration') ?? {});
  });
  app.post(configPath, async (request) => {
    const { id } = cloud.authenticator.authenticate(request, { clientId: true, tokens: 'session' });
    const storedConfig = cloud.documents.loadDocument<object>(id, 'configuration');
    // Before the first save `storedConfig` is empty, and spreading it adds nothing.
    cloud.documents.saveDocument(id, 'configuration', {
      ...storedConfig,
      ...readPersonalValues(request.body, CONFIGURATION_FIELDS),
    });
    return successResponse();
  });

  app.put('/vm/v4/watch/user/device-setups', async (request) => {
    const account = cloud.authenticator.authenticate(request, HEADERS_WITH_CLIENT_ID);
    checkAccountId(account, request.body, 'userId');
    cloud.documents.saveDocument(account.id, 'push registration', requireObject(request.body, 'body'));
    return successResponse();
  });
}
