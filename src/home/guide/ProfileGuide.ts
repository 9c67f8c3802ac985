import { tellFailure } from '../../app/widgets/tellFailure';
import { encipheredFields } from '../../cloud/access/calling';
import type { ProfileChange } from '../../cloud/access/VmUserInfoAccess';
import { askAs } from '../../cloud/ask';
import { isSessionStale } from '../../cloud/endSession';
import { codeOf } from '../../cloud/http';
import { currentSignIn } from '../../cloud/SignIn';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { personalValues, type SelectInfoData } from './selectInfo';

const lastPage = 4;

/** Until the user chooses others. */
const exercisePlan = { step: 5000, heat: 400, distance: 4 };

/** Walks a new account through its first profile. */
export class ProfileGuide {
  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'profile'>,
  ) {}

  readonly _onClickNextFirstView = (values?: SelectInfoData): void => {
    const { firstTimeViewPage } = this.home.state;
    if (firstTimeViewPage < lastPage) this.home.setState({ firstTimeViewPage: firstTimeViewPage + 1 });
    else if (values) this.finish(values);
  };

  /** Back to the page before. */
  readonly _onClickLastFirstView = (): void => {
    const { firstTimeViewPage } = this.home.state;
    if (firstTimeViewPage > 0) this.home.setState({ firstTimeViewPage: firstTimeViewPage - 1 });
  };

  readonly _onClickSkipFirstView = (): void => {
    this.home.setState({ isNewAccount: false });
    const units = { unitLength: 0, unitWeight: 0, unitTemp: 0, unitTime: 0 };
    void this.store({ height: '0', weight: '0', weightLb: '0' }, { ...units, birth: '', gender: 2 });
  };

  private finish(values: SelectInfoData): void {
    this.home.setState({ isNewAccount: false });
    const { lengthUnit, weightUnit, tempUnit, unitTime, genderData } = values;
    const units = { unitLength: lengthUnit, unitWeight: weightUnit, unitTemp: tempUnit, unitTime };
    void this.store(personalValues(values), { ...units, gender: String(genderData) }, () => {
      this.home.log('the first profile is stored: its units are saved');
      const cache = DataCache.getInstance();
      cache.saveLengthUnit(lengthUnit);
      cache.saveWeightUnit(weightUnit);
      cache.saveTempUnit(tempUnit);
    });
  }

  /** Sends a profile, once its personal values are enciphered. */
  private async store(personal: Record<string, string>, others: ProfileChange, onSuccess?: () => void) {
    const signIn = currentSignIn();
    try {
      const profile = { ...others, ...(await encipheredFields(personal)), exercisePlan };
      const { loginInfo } = this.home;
      if (!loginInfo || this.home.isClosed) return;
      const userId = String(loginInfo.userVO.userId);
      await askAs(signIn, new VmWatchFetchAccess()._onUpdateUserInfoData, { ...profile, userId });
      if (this.home.isClosed) return;
      onSuccess?.();
      this.parts.profile._getGuideUserInfo();
    } catch (failure) {
      this.onFailure(failure);
    }
  }

  /** The cloud still has no plan then, so the guide opens again with the next look at the profile. */
  private onFailure(failure: unknown): void {
    // The end of a session is told by itself.
    if (!this.home.isClosed && !isSessionStale(codeOf(failure))) tellFailure(failure);
  }
}
