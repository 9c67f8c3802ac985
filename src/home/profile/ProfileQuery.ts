/*
 * Asks the cloud for the user's profile and falls back on the copy stored on the phone when the
 * cloud fails or sends an incomplete reply. Requests are numbered, so that a late answer cannot
 * replace a newer one. Whichever source wins, the profile goes into `home.userInfo` first, with
 * its goals still encrypted, and the decrypted goals follow in a second step. That step checks
 * that `home.userInfo` is still the same object, so the order matters.
 */
import { callCloudAs } from '../../cloud/callCloud';
import { readProfile } from '../../cloud/profileQueue';
import { toNumber } from '../../cloud/toNumber';
import { getCurrentSession } from '../../cloud/UserSession';
import type { UserProfile } from '../../cloud/userProfile';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { DataCache } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { readGoals } from '../../profile/goals/goals';
import { noteGoals, uploadPickedGoals } from '../../profile/goals/pickedGoals';
import type { HomeCore } from '../HomeCore';
import { StoredProfile } from './storedProfile';
import { planOf, todayTargets } from './todayTargets';

type Profile = Partial<UserProfile>;
type OnProfile = (profile: Profile) => void;

const personalFields = ['birthday', 'height', 'weight', 'gender', 'weightLb'] as const;

/** Reads the profile with every focus of the home tab: the user may have changed it on another phone. */
export class ProfileQuery {
  private stored: StoredProfile | undefined;
  private asked = 0;
  /** The newest question that the cloud has answered: what comes later to an older one is out of date. */
  private answered = 0;

  constructor(private readonly home: HomeCore) {}

  /** `onProfile` gets the profile from the cloud, else the stored copy; without either it isn't called. */
  _getGuideUserInfo(onProfile?: OnProfile): void {
    const { loginInfo } = this.home;
    if (!loginInfo) return;
    const { userId } = loginInfo.userVO;
    this.stored ??= new StoredProfile(userId);
    const stored = this.stored;
    // Taken once, before anything waits, so that the upload and the read both run under the same
    // sign-in.
    const signIn = getCurrentSession();
    const read = async () => {
      const { _onQueryUserNewInfoData } = new VmWatchFetchAccess();
      const data = await callCloudAs(signIn, _onQueryUserNewInfoData, { userId: String(userId) });
      return data && inPlain(data);
    };
    uploadPickedGoals(signIn, userId).catch((failure) => this.home.log(`the goals stay here: ${failure}`));
    const question = ++this.asked;
    void readProfile(signIn, read).then(
      (profile) => {
        // If request 2 is answered first, `answered` is 2, and request 1 is dropped when it
        // arrives, since 1 < 2. A failure leaves `answered` alone, so if request 2 fails first,
        // the answer to request 1 still counts.
        if (question < this.answered) return;
        this.answered = question;
        void this.onAnswer(profile, stored, onProfile);
      },
      () => {
        // A failed request 1 is ignored once request 2 was answered. A failed request 2 after an
        // answer to 1 does load the stored copy.
        if (question > this.answered) void this._onGetUserInfoStoreData(stored, onProfile);
      },
    );
  }

  private async onAnswer(profile: Profile | undefined, stored: StoredProfile, onProfile?: OnProfile) {
    // A reply without its fields makes nobody new whose profile this phone has seen.
    if (profile && !profile.exercisePlan?.step && (await stored.isThere()))
      return this._onGetUserInfoStoreData(stored, onProfile);
    if (this.home.isUnmounted) return;
    // An empty reply reaches the callback as `{}`, and nothing is stored.
    this.take(profile ?? {}, onProfile);
    if (!profile) return;
    this._onSaveUnitCache(profile);
    if (profile.exercisePlan?.step) {
      stored.save(profile).catch(() => this.home.log('the profile was not stored'));
      const { dailyTargetCache, unitProps } = DataCache.getInstance();
      const goals = readGoals(profile.exercisePlan, dailyTargetCache, unitProps.lengthUnitType);
      void goals.then((latest) => noteGoals(stored.userId, latest));
      await this._getDecryptTodayTargetData(profile);
    } else if (!this.home.state.isNewAccount) {
      this.home.setState({ isNewAccount: true, firstTimeViewPage: 0 });
    }
  }

  /** Without the cloud the last known profile serves. */
  private async _onGetUserInfoStoreData(stored: StoredProfile, onProfile?: OnProfile): Promise<void> {
    const profile = await stored.load().catch(() => undefined);
    if (this.home.isUnmounted) return;
    if (!profile) {
      this.home.tellFirstState(ConnectState.disConnect);
      return;
    }
    // `onAnswer` saves the copy after `inPlain` has run, so the goals are what is left to decrypt.
    // `take` comes first because the goal step checks that `home.userInfo` is still this object.
    this.take(profile, onProfile);
    await this._getDecryptTodayTargetData(profile);
  }

  private take(profile: Profile, onProfile?: OnProfile): void {
    this.home.userInfo = profile;
    // The next watch that connects learns who wears it.
    ConnectDevicePresence.getInstance().userInfo = profile;
    onProfile?.(profile);
  }

  private async _getDecryptTodayTargetData(profile: Profile): Promise<void> {
    const todayTargetValue = await todayTargets(profile.exercisePlan);
    // Another answer may have come while the goals were being decrypted. It has put its own object
    // there, which must stay.
    if (this.home.userInfo !== profile) return;
    this.home.userInfo = {
      ...profile,
      exercisePlan: { ...profile.exercisePlan, ...planOf(todayTargetValue) },
    };
    this.home.setState({ todayTargetValue, areGoalsKnown: true });
  }

  /** A unit that the cloud doesn't know stays as it is. */
  private _onSaveUnitCache({ unitLength, unitWeight, unitTime, unitTemp }: Profile): void {
    const cache = DataCache.getInstance();
    // Compared with `undefined` rather than tested for truth, so that a unit of 0 is saved too.
    if (unitLength !== undefined) cache.saveLengthUnit(toNumber(unitLength));
    if (unitWeight !== undefined) cache.saveWeightUnit(toNumber(unitWeight));
    if (unitTime !== undefined) cache.saveHourTimeUnit(toNumber(unitTime));
    if (unitTemp !== undefined) cache.saveTempUnit(toNumber(unitTemp));
  }
}

async function inPlain(profile: Profile): Promise<Profile> {
  // Decrypts the fields in parallel. One that fails rejects the whole result, so no half-decrypted
  // profile gets out.
  const values = personalFields.map(async (field) => [field, await decryptValue(profile[field])]);
  return { ...profile, ...Object.fromEntries(await Promise.all(values)) };
}
