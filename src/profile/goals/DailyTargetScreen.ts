import type { ScreenNavigation } from '../../app/navigation/types';
import { tellFailure } from '../../app/widgets/tellFailure';
import { encipheredFields } from '../../cloud/access/calling';
import { ask, askAs, present } from '../../cloud/ask';
import type { LoginInfo } from '../../cloud/loginInfo';
import { currentSignIn } from '../../cloud/SignIn';
import type { UserProfile } from '../../cloud/userProfile';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { APP_DAILY_TARGET_KEY, DataCache } from '../../platform/DataCache';
import { ScreenModel } from '../../platform/ScreenModel';
import { type DailyTargetRow, goalRows } from './goalRows';
import { chosenGoal, type Goals, keptGoals, readGoals } from './goals';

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
}

/** What the user wants to reach every day. Each change goes to the cloud, to the phone's own record and to the watch. */
export class DailyTargetScreen extends ScreenModel<DailyTargetState> {
  private profile: Partial<UserProfile> = {};
  private goals: Goals | undefined;
  private readonly signIn = currentSignIn();
  private readonly cache = DataCache.getInstance();

  constructor(private readonly navigation: ScreenNavigation<DailyTargetParams>) {
    super({ rows: [], chosen: undefined, isLoading: navigation.params.loginInfo !== undefined });
  }

  get lengthUnit() {
    return this.cache.unitProps.lengthUnitType;
  }

  override open(): void {
    void this._onQueryUserInfoData();
  }

  override close(): void {
    this.tellTab();
    super.close();
  }

  private tellTab(): void {
    this.navigation.params.onChangeTargetCallback?.(this.state.rows);
  }

  private async _onQueryUserInfoData(): Promise<void> {
    const { loginInfo } = this.navigation.params;
    if (!loginInfo) return;
    const userId = String(loginInfo.userVO.userId);
    try {
      this.profile = await ask(new VmWatchFetchAccess()._onQueryUserNewInfoData, { userId }, present);
      const { exercisePlan } = this.profile;
      this.show(await readGoals(exercisePlan, this.cache.dailyTargetCache, this.lengthUnit));
    } catch (failure) {
      tellFailure(failure);
    }
    this.setState({ isLoading: false });
  }

  private show(goals: Goals): void {
    if (this.isClosed) return;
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
    if (!chosen || !this.goals) return;
    this.show({ ...this.goals, [chosen.goal]: chosenGoal(chosen.goal, value, this.lengthUnit) });
    void this.signIn.turns.take('goals', () => this._onUpdateUserInfoData());
  };

  private async _onUpdateUserInfoData(): Promise<void> {
    const { loginInfo } = this.navigation.params;
    if (!loginInfo || !this.goals) return;
    const { gender, height, weight, weightLb, unitLength, unitWeight, unitTemp, unitTime } = this.profile;
    const others = { gender, height, weight, weightLb, unitLength, unitWeight, unitTemp, unitTime };
    try {
      const exercisePlan = await encipheredFields(this.goals);
      const change = { userId: loginInfo.userVO.userId, ...others, exercisePlan };
      await askAs(this.signIn, new VmWatchFetchAccess()._onUpdateUserInfoNewData, change);
    } catch (failure) {
      tellFailure(failure);
    }
  }
}
