import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { callCloudAs, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { readStableProfile } from '../../cloud/profileQueue';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { APP_DAILY_TARGET_KEY, DataCache } from '../../platform/DataCache';
import { ScreenModel } from '../../platform/ScreenModel';
import { decryptGoals, type Goals, parseGoal, toDailyTarget } from './goalConversions';
import { createGoalRows, type DailyTargetRow } from './goalRows';
import { loadSavedGoals, saveAndUploadGoals, saveCloudGoals } from './savedGoals';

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

/** The user's daily goals. Each change is saved in the cloud, on the phone and on the watch. */
export class DailyTargetScreen extends ScreenModel<DailyTargetState> {
  private goals: Goals | undefined;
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

  private notifyProfileTab(): void {
    this.navigation.params.onChangeTargetCallback?.(this.state.rows);
  }

  /** Loads the goals from the cloud and shows them. */
  readonly _onQueryUserInfoData = async (): Promise<void> => {
    const { loginInfo } = this.navigation.params;
    if (!loginInfo) return;
    const { userId } = loginInfo.userVO;
    this.setState({ isLoading: true, hasFailed: false });
    try {
      const goals = await readStableProfile(this.session, () => this.requestGoals(userId));
      // Goals that haven't been uploaded yet take precedence over those in the cloud.
      this.updateGoals({ ...goals, ...(await loadSavedGoals(userId))?.unsent });
      await saveCloudGoals(userId, goals);
    } catch (failure) {
      showError(failure);
      this.setState({ hasFailed: true });
    }
    this.setState({ isLoading: false });
  };

  private async requestGoals(userId: number): Promise<Goals> {
    const { _onQueryUserNewInfoData } = new VmWatchFetchAccess();
    const query = { userId: String(userId) };
    const { exercisePlan } = await callCloudAs(this.session, _onQueryUserNewInfoData, query, requireValue);
    const savedGoals = await loadSavedGoals(userId);
    return decryptGoals(exercisePlan, this.cache.dailyTargetCache, this.lengthUnit, savedGoals?.goals);
  }

  private updateGoals(goals: Goals): void {
    if (this.isUnmounted) return;
    const { pid, mineConnectingMac } = this.navigation.params;
    this.goals = goals;
    this.setState({ rows: createGoalRows(pid, goals, this.lengthUnit) });
    this.notifyProfileTab();
    // Also save the goals for this watch, because they are loaded when it connects again.
    const savedTarget = toDailyTarget(this.cache.dailyTargetCache, goals, this.lengthUnit);
    for (const key of new Set([APP_DAILY_TARGET_KEY + mineConnectingMac, APP_DAILY_TARGET_KEY]))
      this.cache.saveDailyTargetToQIV(key, savedTarget);
  }

  /** Opens the wheel that changes a goal. */
  readonly _onItemClick = (selectedRow: DailyTargetRow): void => this.setState({ selectedRow });
  readonly closeWheel = (): void => this.setState({ selectedRow: undefined });

  readonly changeGoal = (value: string): void => {
    const { selectedRow } = this.state;
    const { loginInfo } = this.navigation.params;
    if (!selectedRow || !this.goals || !loginInfo) return;
    const changedGoals = { [selectedRow.goalKey]: parseGoal(selectedRow.goalKey, value, this.lengthUnit) };
    const goals = { ...this.goals, ...changedGoals };
    this.updateGoals(goals);
    saveAndUploadGoals(this.session, loginInfo.userVO.userId, goals, changedGoals).catch(showError);
  };
}
