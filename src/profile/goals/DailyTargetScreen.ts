import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { callCloudAs, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { getCurrentSession } from '../../cloud/UserSession';
import type { UserProfile } from '../../cloud/userProfile';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { APP_DAILY_TARGET_KEY, DataCache } from '../../platform/DataCache';
import { EditedValues } from '../../platform/EditedValues';
import { ScreenModel } from '../../platform/ScreenModel';
import { updateLocalProfile } from '../person/storedProfile';
import { createUpdatedPlan, decryptGoals, type Goals, parseGoal, toDailyTarget } from './goalConversions';
import { createGoalRows, type DailyTargetRow } from './goalRows';

export interface DailyTargetParams {
  /** ID of the current watch model. */
  pid: string;
  /** MAC address of the watch, or empty if it isn't connected. */
  mineConnectingMac: string;
  loginInfo?: LoginInfo;
  onChangeTargetCallback?: (rows: readonly DailyTargetRow[]) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    dailyTarget: DailyTargetParams;
  }
}

interface DailyTargetState {
  /** Empty until the goals have been loaded from the cloud. */
  rows: readonly DailyTargetRow[];
  /** The goal whose value the user is changing. */
  selectedRow: DailyTargetRow | undefined;
  isLoading: boolean;
  /** Whether the goals couldn't be loaded. */
  hasFailed: boolean;
}

/** The user's daily goals. Each change is uploaded at once. When the cloud has accepted it, the watch gets it, too. */
export class DailyTargetScreen extends ScreenModel<DailyTargetState> {
  /** The profile as it is in the cloud. */
  private profile: Partial<UserProfile> = {};
  /** The decrypted goals. `goals.saved` are those of `profile`. */
  private readonly goals = new EditedValues<Goals>({}, (goals) =>
    this.setState({ rows: this.createRows(goals) }),
  );
  private readonly session = getCurrentSession();
  private readonly cache = DataCache.getInstance();

  constructor(private readonly navigation: ScreenNavigation<DailyTargetParams>) {
    super({ rows: [], selectedRow: undefined, isLoading: false, hasFailed: false });
  }

  get lengthUnit() {
    return this.cache.unitProps.lengthUnitType;
  }

  override onMount(): void {
    void this._onQueryUserInfoData();
  }

  override onUnmount(): void {
    this.notifyProfileTab();
    super.onUnmount();
  }

  private createRows(goals: Goals): DailyTargetRow[] {
    return createGoalRows(this.navigation.params.pid, goals, this.lengthUnit);
  }

  /** Passes the goals to the profile tab, which sends them to the watch. */
  private notifyProfileTab(): void {
    this.navigation.params.onChangeTargetCallback?.(this.createRows(this.goals.saved));
  }

  /** Loads the goals from the cloud and shows them. */
  readonly _onQueryUserInfoData = async (): Promise<void> => {
    const { loginInfo } = this.navigation.params;
    if (!loginInfo) return;
    const query = { userId: String(loginInfo.userVO.userId) };
    this.setState({ isLoading: true, hasFailed: false });
    try {
      const { _onQueryUserNewInfoData } = new VmWatchFetchAccess();
      const profile = await this.session.taskQueue.read('profile', () =>
        callCloudAs(this.session, _onQueryUserNewInfoData, query, requireValue),
      );
      const { dailyTargetCache } = this.cache;
      const goals = await decryptGoals(profile.exercisePlan, dailyTargetCache, this.lengthUnit);
      this.onGoalsSaved(profile, goals);
    } catch (failure) {
      showError(failure);
      this.setState({ hasFailed: true });
    }
    this.setState({ isLoading: false });
  };

  /** Updates the copies of the goals on the phone and on the watch. */
  private onGoalsSaved(profile: Partial<UserProfile>, goals: Goals): void {
    if (this.session.hasEnded) return;
    this.profile = profile;
    this.goals.updateSaved(goals);
    updateLocalProfile({ exercisePlan: profile.exercisePlan });
    this.notifyProfileTab();
    // Also save the goals for this watch, because they are loaded when it connects again.
    const { mineConnectingMac } = this.navigation.params;
    const savedTarget = toDailyTarget(this.cache.dailyTargetCache, goals, this.lengthUnit);
    for (const key of new Set([APP_DAILY_TARGET_KEY + mineConnectingMac, APP_DAILY_TARGET_KEY]))
      this.cache.saveDailyTargetToQIV(key, savedTarget);
  }

  /** Opens the wheel that changes a goal. */
  readonly _onItemClick = (selectedRow: DailyTargetRow): void => this.setState({ selectedRow });
  readonly closeWheel = (): void => this.setState({ selectedRow: undefined });

  /** Shows a new value at once, and uploads it. If that fails, shows the saved value again. */
  readonly changeGoal = async (value: string): Promise<void> => {
    const { selectedRow } = this.state;
    if (!selectedRow) return;
    const { goalKey } = selectedRow;
    const changedGoals = { [goalKey]: parseGoal(goalKey, value, this.lengthUnit) };
    const upload = () => this._onUpdateUserInfoData(changedGoals);
    await this.goals
      .change(changedGoals, () => this.session.taskQueue.run('profile', upload))
      .catch(showError);
  };

  /** Uploads changed goals. The cloud also expects the body values and the units, as it has returned them. */
  private async _onUpdateUserInfoData(changedGoals: Goals): Promise<void> {
    const { profile, goals } = this;
    const exercisePlan = await createUpdatedPlan(profile.exercisePlan, goals.saved, changedGoals);
    const userId = this.navigation.params.loginInfo?.userVO.userId;
    const { _onUpdateUserInfoNewData } = new VmWatchFetchAccess();
    await callCloudAs(this.session, _onUpdateUserInfoNewData, { ...profile, userId, exercisePlan });
    this.onGoalsSaved({ ...profile, exercisePlan }, { ...goals.saved, ...changedGoals });
  }
}
