import type { UserProfile } from '../../cloud/userProfile';
import { decryptValue } from '../../platform/fieldCipher';

export enum Gender {
  male = 0,
  female = 1,
  notSet = 2,
}

/**
 * What is known of the user, in the texts and units of the cloud: what wasn't edited goes back as it came, whatever
 * the screens have rounded. What nobody has told yet is missing.
 */
export interface PersonalProfile {
  name?: string;
  gender?: Gender;
  /** "YYYY-MM-DD", as `UserProfile` has it; empty when not set. */
  birth?: string;
  /** Centimetres. */
  height?: string;
  /** Kilograms. */
  weight?: string;
  /** The same in pounds, as the user has chosen it. */
  weightLb?: string;
}

/** What the profile screen hands back to its tab. */
export interface UserBasicInfo extends PersonalProfile {
  headUrl: string;
  /** The masked address. */
  account: string;
}

/** The cloud's record in plain. A value that the phone can't read stays unknown, and is never written over. */
export async function decryptProfile(profile: Partial<UserProfile>): Promise<PersonalProfile> {
  const decryptField = async (encryptedValue: string | undefined) =>
    encryptedValue ? await decryptValue(encryptedValue) : '';
  const [name, birth, height, weight, weightLb] = await Promise.all(
    [profile.nickName, profile.birthday, profile.height, profile.weight, profile.weightLb].map(decryptField),
  );
  return omitUndefined({ name, birth, height, weight, weightLb, gender: parseGender(profile.gender) });
}

/** Only the fields that have a value, so that the record can be laid over another one. */
export function omitUndefined<Fields extends object>(fields: Fields): Partial<Fields> {
  return Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined),
  ) as Partial<Fields>;
}

function parseGender(code: string | number | undefined): Gender {
  if (String(code) === '0') return Gender.male;
  return String(code) === '1' ? Gender.female : Gender.notSet;
}
