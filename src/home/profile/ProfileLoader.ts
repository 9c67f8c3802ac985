import { callCloudAs } from '../../cloud/callCloud';
import { toNumber } from '../../cloud/toNumber';
import { getCurrentSession } from '../../cloud/UserSession';
import type { UserProfile } from '../../cloud/userProfile';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence, ConnectState } from '../../device/ConnectDevicePresence';
import { DataCache } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { loadStoredProfile, saveStoredProfile } from '../../profile/person/storedProfile';
import type { HomeScreenBase } from '../HomeScreenBase';
import { decryptDailyGoals, goalsToExercisePlan } from './exercisePlan';

type Profile = Partial<UserProfile>;
type OnProfileLoaded = (profile: Profile) => void;

const encryptedFields = ['birthday', 'height', 'weight', 'gender', 'weightLb'] as const;

const hasGoals = (profile: Profile | undefined) => Boolean(profile?.exercisePlan?.step);

/** Time after which the stored profile is used until the cloud responds. */
const SLOW_RESPONSE_MS = 1500;

/** Loads the profile whenever the home tab gets the focus, because the user may have changed it on another phone. */
export class ProfileLoader {
  constructor(private readonly homeScreen: HomeScreenBase) {}

  /**
   * Loads the profile from the cloud, or from the phone's storage if the request fails. If both fail, `onLoaded` isn't
   * called. If the response is slow, `onLoaded` gets the stored profile first, and then the one from the cloud. So the
   * watch doesn't have to wait for a slow network.
   */
  _getGuideUserInfo(onLoaded?: OnProfileLoaded): void {
    const { loginInfo } = this.homeScreen;
    if (loginInfo) void this.loadProfile(loginInfo.userVO.userId, onLoaded);
  }

  private async loadProfile(userId: number, onLoaded?: OnProfileLoaded): Promise<void> {
    const { homeScreen } = this;
    const applyStoredProfile = () => this._onGetUserInfoStoreData(userId, onLoaded);
    const cancelTimer = homeScreen.runAfter(SLOW_RESPONSE_MS, () => void applyStoredProfile());
    await requestDecryptedProfile(userId)
      .finally(cancelTimer)
      .then(
        (profile) => this.onProfileResponse(userId, profile, onLoaded),
        async () => {
          if (!(await applyStoredProfile())) homeScreen.showInitialConnectState(ConnectState.disConnect);
        },
      );
  }

  private async onProfileResponse(
    userId: number,
    profile: Profile | undefined,
    onLoaded?: OnProfileLoaded,
  ): Promise<void> {
    // If the phone has stored goals, the user isn't new. So a response without goals is incomplete.
    if (profile && !hasGoals(profile) && hasGoals(await loadStoredProfile(userId))) {
      await this._onGetUserInfoStoreData(userId, onLoaded);
      return;
    }
    if (this.homeScreen.isUnmounted) return;
    this.applyProfile(profile ?? {}, onLoaded);
    if (!profile) return;
    this._onSaveUnitCache(profile);
    if (hasGoals(profile)) {
      saveStoredProfile(profile);
      await this._getDecryptTodayTargetData(profile);
    } else this.openProfileGuide();
  }

  /**
   * Opens the guide for new accounts, unless it's open already. The guide would cover other screens, too. So if one of
   * them is open, the guide waits until the home tab gets the focus again and loads the profile once more.
   */
  private openProfileGuide(): void {
    const { navigation, state } = this.homeScreen;
    if (navigation.isFocused() && !state.isNewAccount)
      this.homeScreen.setState({ isNewAccount: true, firstTimeViewPage: 0 });
  }

  /** Uses the profile from the phone's storage. Returns whether there is one. */
  private async _onGetUserInfoStoreData(userId: number, onLoaded?: OnProfileLoaded): Promise<boolean> {
    const profile = await loadStoredProfile(userId);
    if (!profile) return false;
    if (this.homeScreen.isUnmounted) return true;
    this.applyProfile(profile, onLoaded);
    await this._getDecryptTodayTargetData(profile);
    return true;
  }

  private applyProfile(profile: Profile, onLoaded?: OnProfileLoaded): void {
    this.homeScreen.userInfo = profile;
    // The next watch that connects gets these values.
    ConnectDevicePresence.getInstance().userInfo = profile;
    onLoaded?.(profile);
  }

  /** Decrypts the daily goals and shows them. */
  private async _getDecryptTodayTargetData(profile: Profile): Promise<void> {
    const todayTargetValue = await decryptDailyGoals(profile.exercisePlan);
    if (this.homeScreen.userInfo !== profile) return;
    this.homeScreen.userInfo = {
      ...profile,
      exercisePlan: { ...profile.exercisePlan, ...goalsToExercisePlan(todayTargetValue) },
    };
    this.homeScreen.setState({ todayTargetValue, areGoalsLoaded: true });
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

async function requestDecryptedProfile(userId: number): Promise<Profile | undefined> {
  const session = getCurrentSession();
  const { _onQueryUserNewInfoData } = new VmWatchFetchAccess();
  const profile: Profile | undefined = await session.taskQueue.read('profile', () =>
    callCloudAs(session, _onQueryUserNewInfoData, { userId: String(userId) }),
  );
  if (!profile) return undefined;
  const entryPromises = encryptedFields.map(async (field) => [field, await decryptValue(profile[field])]);
  return { ...profile, ...Object.fromEntries(await Promise.all(entryPromises)), userId };
}
