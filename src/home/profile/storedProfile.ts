import type { UserProfile } from '../../cloud/userProfile';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFOS } from '../../platform/storageKeys';

/** Whose profile is stored. It has a key of its own: other screens write the profile anew, without the user. */
const OWNER = 'USERINFOSOWNER';

/** The copy of the profile that serves while the cloud cannot be reached. Nobody gets another user's. */
export class StoredProfile {
  private claimed: Promise<unknown> | undefined;

  constructor(readonly userId: number) {}

  async load(): Promise<Partial<UserProfile>> {
    await this.claim();
    return recordStore.load(USER_INFOS);
  }

  isThere(): Promise<boolean> {
    return this.load().then(
      () => true,
      () => false,
    );
  }

  async save(profile: Partial<UserProfile>): Promise<void> {
    await this.claim();
    await recordStore.save(USER_INFOS, profile);
  }

  /** From now on whatever is stored is this user's. */
  private claim(): Promise<unknown> {
    this.claimed ??= this.replaceOwner();
    return this.claimed;
  }

  private async replaceOwner(): Promise<void> {
    const owner = await recordStore.load<number>(OWNER).catch(() => undefined);
    if (owner === this.userId) return;
    await recordStore.remove(USER_INFOS);
    await recordStore.save(OWNER, this.userId);
  }
}
