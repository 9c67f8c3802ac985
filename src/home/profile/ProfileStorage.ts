import type { UserProfile } from '../../cloud/userProfile';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFOS } from '../../platform/storageKeys';

/** Whose profile is stored. It has a key of its own: other screens write the profile anew, without the user. */
const OWNER_KEY = 'USERINFOSOWNER';

/** The copy of the profile that serves while the cloud cannot be reached. Nobody gets another user's. */
export class ProfileStorage {
  private ownerCheckPromise: Promise<unknown> | undefined;

  constructor(readonly userId: number) {}

  async load(): Promise<Partial<UserProfile>> {
    await this.ensureOwner();
    return recordStore.load(USER_INFOS);
  }

  hasProfile(): Promise<boolean> {
    return this.load().then(
      () => true,
      () => false,
    );
  }

  async save(profile: Partial<UserProfile>): Promise<void> {
    await this.ensureOwner();
    await recordStore.save(USER_INFOS, profile);
  }

  /** From now on whatever is stored is this user's. */
  private ensureOwner(): Promise<unknown> {
    this.ownerCheckPromise ??= this.clearDataOnUserChange();
    return this.ownerCheckPromise;
  }

  private async clearDataOnUserChange(): Promise<void> {
    const ownerId = await recordStore.load<number>(OWNER_KEY).catch(() => undefined);
    if (ownerId === this.userId) return;
    await recordStore.remove(USER_INFOS);
    await recordStore.save(OWNER_KEY, this.userId);
  }
}
