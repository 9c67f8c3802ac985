import { showError } from '../../app/widgets/showError';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { encryptFields } from '../../cloud/access/requestHelpers';
import type { ProfileChange } from '../../cloud/access/VmUserInfoAccess';
import { callCloudAs } from '../../cloud/callCloud';
import { needsNewTokens } from '../../cloud/endSession';
import { getErrorCode } from '../../cloud/http';
import { updateProfile } from '../../cloud/profileQueue';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { personalValues, type SelectInfoData } from './selectInfo';

const lastPage = 4;
const DOUBLE_TAP = 300;

/** Until the user chooses others. */
const exercisePlan = { step: 5000, heat: 400, distance: 4 };

/** Walks a new account through its first profile. */
export class ProfileGuide {
  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'profile'>,
  ) {}

  /** A double tap counts once. */
  readonly _onClickNextFirstView = (values?: SelectInfoData): void => {
    if (!TouchFilter.filter(DOUBLE_TAP, 'guide')) return;
    const { firstTimeViewPage } = this.home.state;
    if (firstTimeViewPage < lastPage) this.home.setState({ firstTimeViewPage: firstTimeViewPage + 1 });
    else if (values) void this.finish(values);
  };

  /** Back to the page before. */
  readonly _onClickLastFirstView = (): void => {
    const { firstTimeViewPage } = this.home.state;
    if (firstTimeViewPage > 0) this.home.setState({ firstTimeViewPage: firstTimeViewPage - 1 });
  };

  readonly _onClickSkipFirstView = (): void => {
    this.home.setState({ isNewAccount: false });
    const units = { unitLength: 0, unitWeight: 0, unitTemp: 0, unitTime: 0 };
    // Whoever has a birthday, a height and a weight after all keeps them.
    void this.store({}, { ...units, gender: 2 });
  };

  /** The guide keeps the answers until the cloud has taken them. */
  private async finish(values: SelectInfoData): Promise<void> {
    const { home } = this;
    const { lengthUnit, weightUnit, tempUnit, unitTime, genderData } = values;
    const units = { unitLength: lengthUnit, unitWeight: weightUnit, unitTemp: tempUnit, unitTime };
    home.setState({ isProfileSent: true });
    const isStored = await this.store(personalValues(values), { ...units, gender: String(genderData) });
    home.setState({ isProfileSent: false, isNewAccount: !isStored });
    if (!isStored || home.isUnmounted) return;
    home.log('the first profile is stored: its units are saved');
    const cache = DataCache.getInstance();
    cache.saveLengthUnit(lengthUnit);
    cache.saveWeightUnit(weightUnit);
    cache.saveTempUnit(tempUnit);
  }

  /** Sends a profile, once its personal values are enciphered. Whether the cloud has it. */
  private async store(personal: Record<string, string>, others: ProfileChange): Promise<boolean> {
    const signIn = getCurrentSession();
    try {
      const profile = { ...others, ...(await encryptFields(personal)), exercisePlan };
      const { loginInfo } = this.home;
      if (!loginInfo || this.home.isUnmounted) return false;
      const userId = String(loginInfo.userVO.userId);
      const change = { ...profile, userId };
      await updateProfile(signIn, () =>
        callCloudAs(signIn, new VmWatchFetchAccess()._onUpdateUserInfoData, change),
      );
      if (!this.home.isUnmounted) this.parts.profile._getGuideUserInfo();
      return true;
    } catch (failure) {
      // The end of a session is told by itself.
      if (!this.home.isUnmounted && !needsNewTokens(getErrorCode(failure))) showError(failure);
      return false;
    }
  }
}
