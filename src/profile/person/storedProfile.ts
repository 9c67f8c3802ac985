import type { UserProfile } from '../../cloud/userProfile';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFOS } from '../../platform/storageKeys';

type Profile = Partial<UserProfile>;

/** Returns the stored profile, which the app uses while the cloud is unreachable. Ignores that of another user. */
export async function loadStoredProfile(userId: number): Promise<Profile | undefined> {
  const profile = await recordStore.load<Profile>(USER_INFOS).catch(() => undefined);
  return profile?.userId === userId ? profile : undefined;
}

export function saveStoredProfile(profile: Profile): void {
  recordStore.save(USER_INFOS, profile).catch((error) => console.debug('saving the profile failed', error));
}

/** Changes the profile on this phone, and returns it. Each watch gets its values when it connects. */
export function updateLocalProfile(changes: Profile): Profile {
  const presence = ConnectDevicePresence.getInstance();
  const profile = { ...presence.userInfo, ...changes };
  presence.userInfo = profile;
  saveStoredProfile(profile);
  return profile;
}
