import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { callCloudAs, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { readProfile } from '../../cloud/profileQueue';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { APP_DAILY_TARGET_KEY, DataCache } from '../../platform/DataCache';
import { ScreenModel } from '../../platform/ScreenModel';
import { decryptGoals, type Goals, parseGoal, toDailyTarget } from './goalConversions';
import { createGoalRows, type DailyTargetRow } from './goalRows';
import { loadSavedGoals, saveAndUploadGoals, saveCloudGoals } from './savedGoals';

export interface DailyTargetParams {
  /** The current watch's model, and its address if it is connected. */
  pid: string;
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
  /** Empty until the cloud has told the goals. */
  rows: readonly DailyTargetRow[];
  /** The goal that is being chosen. */
  selectedRow: DailyTargetRow | undefined;
  isLoading: boolean;
  /** The cloud has not told the goals. */
  hasFailed: boolean;
}

/** What the user wants to reach every day. Each change goes to the cloud, to the phone's own record and to the watch. */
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

  readonly _onQueryUserInfoData = async (): Promise<void> => {
    const { loginInfo } = this.navigation.params;
    if (!loginInfo) return;
    const { userId } = loginInfo.userVO;
    this.setState({ isLoading: true, hasFailed: false });
    try {
      const goals = await readProfile(this.session, () => this.requestGoals(userId));
      // What the cloud has still to hear holds.
      this.showGoals({ ...goals, ...(await loadSavedGoals(userId))?.unsent });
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
    return decryptGoals(exercisePlan, this.cache.dailyTargetCache, this.lengthUnit);
  }

  private showGoals(goals: Goals): void {
    if (this.isUnmounted) return;
    const { pid, mineConnectingMac } = this.navigation.params;
    this.goals = goals;
    this.setState({ rows: createGoalRows(pid, goals, this.lengthUnit) });
    this.notifyProfileTab();
    // Also for the next connection of this watch, which brings its own record back.
    const savedTarget = toDailyTarget(this.cache.dailyTargetCache, goals, this.lengthUnit);
    for (const key of new Set([APP_DAILY_TARGET_KEY + mineConnectingMac, APP_DAILY_TARGET_KEY]))
      this.cache.saveDailyTargetToQIV(key, savedTarget);
  }

  readonly _onItemClick = (selectedRow: DailyTargetRow): void => this.setState({ selectedRow });
  readonly closeWheel = (): void => this.setState({ selectedRow: undefined });

  readonly changeGoal = (value: string): void => {
    const { selectedRow } = this.state;
    const { loginInfo } = this.navigation.params;
    if (!selectedRow || !this.goals || !loginInfo) return;
    const changedGoals = { [selectedRow.goal]: parseGoal(selectedRow.goal, value, this.lengthUnit) };
    const goals = { ...this.goals, ...changedGoals };
    this.showGoals(goals);
    saveAndUploadGoals(this.session, loginInfo.userVO.userId, goals, changedGoals).catch(showError);
  };
}
