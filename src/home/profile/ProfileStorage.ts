import type { UserProfile } from '../../cloud/userProfile';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFOS } from '../../platform/storageKeys';

/**
 * Storage key for the ID of the user whose profile is stored. It is separate because other screens overwrite the
 * profile without that ID.
 */
const OWNER_KEY = 'USERINFOSOWNER';

/**
 * Stores a copy of the profile for times when the cloud is unreachable. A user never gets the profile of another one.
 */
export class ProfileStorage {
  private ownerCheckPromise: Promise<unknown> | undefined;

  constructor(readonly userId: number) {}

  async load(): Promise<Partial<UserProfile>> {
    await this.checkOwnerOnce();
    return recordStore.load(USER_INFOS);
  }

  hasProfile(): Promise<boolean> {
    return this.load().then(
      () => true,
      () => false,
    );
  }

  async save(profile: Partial<UserProfile>): Promise<void> {
    await this.checkOwnerOnce();
    await recordStore.save(USER_INFOS, profile);
  }

  /** Makes sure that the stored profile belongs to this user. */
  private checkOwnerOnce(): Promise<unknown> {
    this.ownerCheckPromise ??= this.clearProfileOfOtherUser();
    return this.ownerCheckPromise;
  }

  private async clearProfileOfOtherUser(): Promise<void> {
    const ownerId = await recordStore.load<number>(OWNER_KEY).catch(() => undefined);
    if (ownerId === this.userId) return;
    await recordStore.remove(USER_INFOS);
    await recordStore.save(OWNER_KEY, this.userId);
  }
}
