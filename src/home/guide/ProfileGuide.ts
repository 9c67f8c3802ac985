import { showError } from '../../app/widgets/showError';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { encryptFields } from '../../cloud/access/requestHelpers';
import type { ProfileParams } from '../../cloud/access/VmUserInfoAccess';
import { callCloudAs } from '../../cloud/callCloud';
import { needsNewTokens } from '../../cloud/endSession';
import { getErrorCode } from '../../cloud/http';
import { updateProfile } from '../../cloud/profileQueue';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { getPersonalValues, type SelectInfoData } from './selectInfoData';

const LAST_PAGE_INDEX = 4;
const DOUBLE_TAP_MS = 300;

/** Until the user chooses others. */
const defaultExercisePlan = { step: 5000, heat: 400, distance: 4 };

/** Walks a new account through its first profile. */
export class ProfileGuide {
  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'profileLoader'>,
  ) {}

  /** A double tap counts once. */
  readonly _onClickNextFirstView = (values?: SelectInfoData): void => {
    if (!TouchFilter.filter(DOUBLE_TAP_MS, 'guide')) return;
    const { firstTimeViewPage } = this.homeScreen.state;
    if (firstTimeViewPage < LAST_PAGE_INDEX)
      this.homeScreen.setState({ firstTimeViewPage: firstTimeViewPage + 1 });
    else if (values) void this.saveAndClose(values);
  };

  /** Back to the page before. */
  readonly _onClickLastFirstView = (): void => {
    const { firstTimeViewPage } = this.homeScreen.state;
    if (firstTimeViewPage > 0) this.homeScreen.setState({ firstTimeViewPage: firstTimeViewPage - 1 });
  };

  readonly _onClickSkipFirstView = (): void => {
    this.homeScreen.setState({ isNewAccount: false });
    const units = { unitLength: 0, unitWeight: 0, unitTemp: 0, unitTime: 0 };
    // Whoever has a birthday, a height and a weight after all keeps them.
    void this.uploadProfile({}, { ...units, gender: 2 });
  };

  /** The guide keeps the answers until the cloud has taken them. */
  private async saveAndClose(values: SelectInfoData): Promise<void> {
    const { homeScreen } = this;
    const { lengthUnit, weightUnit, tempUnit, unitTime, genderData } = values;
    const units = { unitLength: lengthUnit, unitWeight: weightUnit, unitTemp: tempUnit, unitTime };
    homeScreen.setState({ isSavingProfile: true });
    const isSaved = await this.uploadProfile(getPersonalValues(values), {
      ...units,
      gender: String(genderData),
    });
    homeScreen.setState({ isSavingProfile: false, isNewAccount: !isSaved });
    if (!isSaved || homeScreen.isUnmounted) return;
    homeScreen.log('the first profile is stored: its units are saved');
    const cache = DataCache.getInstance();
    cache.saveLengthUnit(lengthUnit);
    cache.saveWeightUnit(weightUnit);
    cache.saveTempUnit(tempUnit);
  }

  /** Sends a profile, once its personal values are enciphered. Whether the cloud has it. */
  private async uploadProfile(
    personalValues: Record<string, string>,
    otherValues: ProfileParams,
  ): Promise<boolean> {
    const session = getCurrentSession();
    try {
      const profile = {
        ...otherValues,
        ...(await encryptFields(personalValues)),
        exercisePlan: defaultExercisePlan,
      };
      const { loginInfo } = this.homeScreen;
      if (!loginInfo || this.homeScreen.isUnmounted) return false;
      const userId = String(loginInfo.userVO.userId);
      const profileChange = { ...profile, userId };
      await updateProfile(session, () =>
        callCloudAs(session, new VmWatchFetchAccess()._onUpdateUserInfoData, profileChange),
      );
      if (!this.homeScreen.isUnmounted) this.services.profileLoader._getGuideUserInfo();
      return true;
    } catch (error) {
      // The end of a session is told by itself.
      if (!this.homeScreen.isUnmounted && !needsNewTokens(getErrorCode(error))) showError(error);
      return false;
    }
  }
}
