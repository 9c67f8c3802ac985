import type { UserProfile } from '../../cloud/userProfile';
import { decryptValue } from '../../platform/fieldCipher';

export enum Gender {
  male = 0,
  female = 1,
  notSet = 2,
}

/**
 * The user's profile in the formats and units of the cloud. That way, unedited values can be sent back unchanged, even
 * if the screens round them. Unknown values are left out.
 */
export interface PersonalProfile {
  name?: string;
  gender?: Gender;
  /** "YYYY-MM-DD" as in `UserProfile`, or empty if it isn't set. */
  birth?: string;
  /** In centimetres. */
  height?: string;
  /** In kilograms. */
  weight?: string;
  /** The weight in pounds, exactly as the user selected it. */
  weightLb?: string;
}

/** The profile data that the profile screen passes back to the profile tab. */
export interface UserBasicInfo extends PersonalProfile {
  headUrl: string;
  /** The masked email address. */
  account: string;
}

/**
 * Decrypts the profile from the cloud. Values that can't be decrypted are left out, so that they are never overwritten.
 */
export async function decryptProfile(profile: Partial<UserProfile>): Promise<PersonalProfile> {
  const decryptField = async (encryptedValue: string | undefined) =>
    encryptedValue ? await decryptValue(encryptedValue) : '';
  const [name, birth, height, weight, weightLb] = await Promise.all(
    [profile.nickName, profile.birthday, profile.height, profile.weight, profile.weightLb].map(decryptField),
  );
  return omitUndefined({ name, birth, height, weight, weightLb, gender: parseGender(profile.gender) });
}

/** Removes fields that are undefined, so that the result can be merged into another object. */
export function omitUndefined<Fields extends object>(fields: Fields): Partial<Fields> {
  return Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined),
  ) as Partial<Fields>;
}

function parseGender(genderCode: string | number | undefined): Gender {
  if (String(genderCode) === '0') return Gender.male;
  return String(genderCode) === '1' ? Gender.female : Gender.notSet;
}
