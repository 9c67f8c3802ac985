import { callCloudAs } from '../../cloud/callCloud';
import { readStableProfile } from '../../cloud/profileQueue';
import { toNumber } from '../../cloud/toNumber';
import { getCurrentSession } from '../../cloud/UserSession';
import type { UserProfile } from '../../cloud/userProfile';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { DataCache, type UnitProps } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { sendUnitsToWatch } from '../../profile/appSettings/saveUnits';
import { decryptGoals } from '../../profile/goals/goalConversions';
import { loadSavedGoals, saveCloudGoals, uploadPendingGoals } from '../../profile/goals/savedGoals';
import { sendBodyValues, sendSavedGoals } from '../../profile/tab/sendToWatch';
import type { HomeScreenBase } from '../HomeScreenBase';
import { decryptDailyGoals, goalsToExercisePlan } from './exercisePlan';
import { ProfileStorage } from './ProfileStorage';

type Profile = Partial<UserProfile>;
type OnProfileLoaded = (profile: Profile) => void;

const encryptedFields = ['birthday', 'height', 'weight', 'gender', 'weightLb'] as const;
/** The values that a watch gets with each connection. */
const bodyFields = ['birthday', 'height', 'weight', 'gender'] as const;

/** Time after which the stored profile is used until the cloud responds. */
const SLOW_RESPONSE_MS = 1500;

/** Loads the profile whenever the home tab gets the focus, because the user may have changed it on another phone. */
export class ProfileLoader {
  private profileStorage: ProfileStorage | undefined;
  private latestRequestId = 0;
  /** ID of the newest request that has succeeded. Responses to older requests are outdated. */
  private latestSuccessfulId = 0;
  /** Whether there is a profile, from the cloud or from the phone's storage. */
  private hasProfile = false;

  constructor(private readonly homeScreen: HomeScreenBase) {}

  /**
   * Loads the profile from the cloud, or from the phone's storage if the request fails. If both fail, `onLoaded` isn't
   * called. If the first response is slow, `onLoaded` gets the stored profile first, and then the one from the cloud.
   */
  _getGuideUserInfo(onLoaded?: OnProfileLoaded): void {
    const { loginInfo } = this.homeScreen;
    if (!loginInfo) return;
    const { userId } = loginInfo.userVO;
    this.profileStorage ??= new ProfileStorage(userId);
    const storage = this.profileStorage;
    const session = getCurrentSession();
    const requestProfile = async () => {
      const { _onQueryUserNewInfoData } = new VmWatchFetchAccess();
      const encryptedProfile = await callCloudAs(session, _onQueryUserNewInfoData, {
        userId: String(userId),
      });
      return encryptedProfile && decryptProfile(encryptedProfile);
    };
    uploadPendingGoals(session, userId).catch((error) =>
      this.homeScreen.log(`the goals were not uploaded: ${error}`),
    );
    if (!this.hasProfile)
      this.homeScreen.runAfter(SLOW_RESPONSE_MS, () => void this.useStoredProfileForNow(storage, onLoaded));
    const requestId = ++this.latestRequestId;
    void readStableProfile(session, requestProfile).then(
      (profile) => {
        if (requestId < this.latestSuccessfulId) return;
        this.latestSuccessfulId = requestId;
        void this.onProfileResponse(profile, storage, onLoaded);
      },
      () => {
        if (requestId > this.latestSuccessfulId) void this._onGetUserInfoStoreData(storage, onLoaded);
      },
    );
  }

  private async onProfileResponse(
    profile: Profile | undefined,
    storage: ProfileStorage,
    onLoaded?: OnProfileLoaded,
  ) {
    // If the response has no goals, but the phone has a stored profile, the user isn't new and the response is
    // incomplete.
    if (profile && !profile.exercisePlan?.step && (await storage.hasProfile()))
      return this._onGetUserInfoStoreData(storage, onLoaded);
    if (this.homeScreen.isUnmounted) return;
    const { userInfo: previousProfile } = ConnectDevicePresence.getInstance();
    const previousUnits = DataCache.getInstance().unitProps;
    this.applyProfile(profile ?? {}, onLoaded);
    if (!profile) return;
    this._onSaveUnitCache(profile);
    sendChangesToWatch(previousProfile, previousUnits);
    if (!profile.exercisePlan?.step) {
      this.openProfileGuide();
      return;
    }
    storage.save(profile).catch(() => this.homeScreen.log('the profile was not stored'));
    void this.updateSavedGoals(storage.userId, profile.exercisePlan);
    await this._getDecryptTodayTargetData(profile);
  }

  /** Opens the guide for new accounts. If it's open already, it stays on its current page. */
  private openProfileGuide(): void {
    if (!this.homeScreen.state.isNewAccount)
      this.homeScreen.setState({ isNewAccount: true, firstTimeViewPage: 0 });
  }

  /** Uses the stored profile until the cloud responds, so that the watch doesn't wait for a slow network. */
  private async useStoredProfileForNow(storage: ProfileStorage, onLoaded?: OnProfileLoaded): Promise<void> {
    const profile = await storage.load().catch(() => undefined);
    if (!profile || this.hasProfile || this.homeScreen.isUnmounted) return;
    this.applyProfile(profile, onLoaded);
    await this._getDecryptTodayTargetData(profile, false);
  }

  /** Uses the profile from the phone's storage. */
  private async _onGetUserInfoStoreData(storage: ProfileStorage, onLoaded?: OnProfileLoaded): Promise<void> {
    const profile = await storage.load().catch(() => undefined);
    if (this.homeScreen.isUnmounted) return;
    if (!profile) {
      this.homeScreen.showInitialConnectState(ConnectState.disConnect);
      return;
    }
    this.applyProfile(profile, onLoaded);
    await this._getDecryptTodayTargetData(profile);
  }

  private applyProfile(profile: Profile, onLoaded?: OnProfileLoaded): void {
    this.hasProfile = true;
    this.homeScreen.userInfo = profile;
    // The next watch that connects gets these values.
    const presence = ConnectDevicePresence.getInstance();
    presence.userInfo = keepMissingBodyValues(profile, presence.userInfo);
    onLoaded?.(profile);
  }

  /** Decrypts the daily goals and shows them. `areGoalsLoaded` is false if the cloud may still send other goals. */
  private async _getDecryptTodayTargetData(profile: Profile, areGoalsLoaded = true): Promise<void> {
    const todayTargetValue = await decryptDailyGoals(profile.exercisePlan);
    if (this.homeScreen.userInfo !== profile) return;
    this.homeScreen.userInfo = {
      ...profile,
      exercisePlan: { ...profile.exercisePlan, ...goalsToExercisePlan(todayTargetValue) },
    };
    this.homeScreen.setState({ todayTargetValue, areGoalsLoaded });
  }

  /** Updates the goals that are saved on the phone, and sends them to the connected watch if it has others. */
  private async updateSavedGoals(userId: number, plan: Profile['exercisePlan']): Promise<void> {
    const { dailyTargetCache, unitProps } = DataCache.getInstance();
    const savedGoals = await loadSavedGoals(userId);
    const goals = await decryptGoals(plan, dailyTargetCache, unitProps.lengthUnitType, savedGoals?.goals);
    await saveCloudGoals(userId, goals);
    if (!this.homeScreen.isUnmounted) await sendSavedGoals(userId);
  }

  /** Saves the units of the profile. A missing unit stays unchanged. */
  private _onSaveUnitCache({ unitLength, unitWeight, unitTime, unitTemp }: Profile): void {
    const cache = DataCache.getInstance();
    if (unitLength !== undefined) cache.saveLengthUnit(toNumber(unitLength));
    if (unitWeight !== undefined) cache.saveWeightUnit(toNumber(unitWeight));
    if (unitTime !== undefined) cache.saveHourTimeUnit(toNumber(unitTime));
    if (unitTemp !== undefined) cache.saveTempUnit(toNumber(unitTemp));
  }
}

/** Returns the profile with the previous body values where the new ones are missing. */
function keepMissingBodyValues(profile: Profile, previousProfile: Profile = {}): Profile {
  const bodyValues = bodyFields.map((field) => [field, profile[field] || previousProfile[field]]);
  return { ...profile, ...Object.fromEntries(bodyValues) };
}

/**
 * Sends the connected watch what differs from the values that it has got, because the user may have changed them on
 * another phone.
 */
function sendChangesToWatch(previousProfile: Profile = {}, previousUnits: UnitProps): void {
  const { userInfo = {} } = ConnectDevicePresence.getInstance();
  void sendBodyValues(userInfo, previousProfile);
  const units = Object.entries(DataCache.getInstance().unitProps);
  const changedUnits = units.filter(
    ([unitType, unit]) => unit !== previousUnits[unitType as keyof UnitProps],
  );
  sendUnitsToWatch(Object.fromEntries(changedUnits) as Partial<UnitProps>);
}

async function decryptProfile(profile: Profile): Promise<Profile> {
  const entryPromises = encryptedFields.map(async (field) => [field, await decryptValue(profile[field])]);
  return { ...profile, ...Object.fromEntries(await Promise.all(entryPromises)) };
}
