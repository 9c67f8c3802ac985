import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { callCloudAs, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { readProfile } from '../../cloud/profileQueue';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { APP_DAILY_TARGET_KEY, DataCache } from '../../platform/DataCache';
import { ScreenModel } from '../../platform/ScreenModel';
import { type DailyTargetRow, goalRows } from './goalRows';
import { chosenGoal, type Goals, keptGoals, readGoals } from './goals';
import { loadPickedGoals, noteGoals, pickGoals } from './pickedGoals';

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
  chosen: DailyTargetRow | undefined;
  isLoading: boolean;
  /** The cloud has not told the goals. */
  hasFailed: boolean;
}

/** What the user wants to reach every day. Each change goes to the cloud, to the phone's own record and to the watch. */
export class DailyTargetScreen extends ScreenModel<DailyTargetState> {
  private goals: Goals | undefined;
  private readonly signIn = getCurrentSession();
  private readonly cache = DataCache.getInstance();

  constructor(private readonly navigation: ScreenNavigation<DailyTargetParams>) {
    super({ rows: [], chosen: undefined, isLoading: false, hasFailed: false });
  }

  get lengthUnit() {
    return this.cache.unitProps.lengthUnitType;
  }

  override onMount(): void {
    void this._onQueryUserInfoData();
  }

  override onUnmount(): void {
    this.tellTab();
    super.onUnmount();
  }

  private tellTab(): void {
    this.navigation.params.onChangeTargetCallback?.(this.state.rows);
  }

  readonly _onQueryUserInfoData = async (): Promise<void> => {
    const { loginInfo } = this.navigation.params;
    if (!loginInfo) return;
    const { userId } = loginInfo.userVO;
    this.setState({ isLoading: true, hasFailed: false });
    try {
      const goals = await readProfile(this.signIn, () => this.askForGoals(userId));
      // What the cloud has still to hear holds.
      this.show({ ...goals, ...(await loadPickedGoals(userId))?.unsent });
      await noteGoals(userId, goals);
    } catch (failure) {
      showError(failure);
      this.setState({ hasFailed: true });
    }
    this.setState({ isLoading: false });
  };

  private async askForGoals(userId: number): Promise<Goals> {
    const { _onQueryUserNewInfoData } = new VmWatchFetchAccess();
    const query = { userId: String(userId) };
    const { exercisePlan } = await callCloudAs(this.signIn, _onQueryUserNewInfoData, query, requireValue);
    return readGoals(exercisePlan, this.cache.dailyTargetCache, this.lengthUnit);
  }

  private show(goals: Goals): void {
    if (this.isUnmounted) return;
    const { pid, mineConnectingMac } = this.navigation.params;
    this.goals = goals;
    this.setState({ rows: goalRows(pid, goals, this.lengthUnit) });
    this.tellTab();
    // Also for the next connection of this watch, which brings its own record back.
    const kept = keptGoals(this.cache.dailyTargetCache, goals, this.lengthUnit);
    for (const key of new Set([APP_DAILY_TARGET_KEY + mineConnectingMac, APP_DAILY_TARGET_KEY]))
      this.cache.saveDailyTargetToQIV(key, kept);
  }

  readonly _onItemClick = (chosen: DailyTargetRow): void => this.setState({ chosen });
  readonly closeWheel = (): void => this.setState({ chosen: undefined });

  readonly choose = (value: string): void => {
    const { chosen } = this.state;
    const { loginInfo } = this.navigation.params;
    if (!chosen || !this.goals || !loginInfo) return;
    const edited = { [chosen.goal]: chosenGoal(chosen.goal, value, this.lengthUnit) };
    const goals = { ...this.goals, ...edited };
    this.show(goals);
    pickGoals(this.signIn, loginInfo.userVO.userId, goals, edited).catch(showError);
  };
}
