import { showError } from '../../app/widgets/showError';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { encryptFields } from '../../cloud/access/requestHelpers';
import type { ProfileParams } from '../../cloud/access/VmUserInfoAccess';
import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import { Gender } from '../../profile/person/personalProfile';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';
import { getPersonalValues, type SelectInfoData } from './selectInfoData';

const LAST_PAGE_INDEX = 4;
const MIN_TAP_INTERVAL_MS = 300;

/** The goals of a new account. */
const defaultExercisePlan = { step: 5000, heat: 400, distance: 4 };

/** Guides the user of a new account through their first profile. */
export class ProfileGuide {
  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'profileLoader'>,
  ) {}

  /** Opens the next page, or uploads the profile after the last one. A double tap counts as a single tap. */
  readonly _onClickNextFirstView = (values?: SelectInfoData): void => {
    if (!TouchFilter.filter(MIN_TAP_INTERVAL_MS, 'guide')) return;
    const { firstTimeViewPage } = this.homeScreen.state;
    if (firstTimeViewPage < LAST_PAGE_INDEX)
      this.homeScreen.setState({ firstTimeViewPage: firstTimeViewPage + 1 });
    else if (values) void this.saveAndClose(values);
  };

  /** Returns to the previous page. */
  readonly _onClickLastFirstView = (): void => {
    const { firstTimeViewPage } = this.homeScreen.state;
    if (firstTimeViewPage > 0) this.homeScreen.setState({ firstTimeViewPage: firstTimeViewPage - 1 });
  };

  /** Closes the guide, and uploads a neutral profile with the selected units. */
  readonly _onClickSkipFirstView = (values: SelectInfoData): void => {
    this.homeScreen.setState({ isNewAccount: false });
    // Leave the personal values out. If the account has some after all, they must be kept.
    void this.uploadProfile(values, Gender.notSet);
  };

  /** Uploads the entered values. The guide stays open until the cloud has stored them. */
  private async saveAndClose(values: SelectInfoData): Promise<void> {
    const { homeScreen } = this;
    homeScreen.setState({ isSavingProfile: true });
    const isSaved = await this.uploadProfile(values, String(values.genderData), getPersonalValues(values));
    homeScreen.setState({ isSavingProfile: false, isNewAccount: !isSaved });
  }

  /**
   * Encrypts the personal values and uploads them with the selected units. Then uses these units in the app. Returns
   * whether the cloud has stored the profile.
   */
  private async uploadProfile(
    { lengthUnit, weightUnit, tempUnit, unitTime }: SelectInfoData,
    gender: ProfileParams['gender'],
    valuesToEncrypt: Record<string, string> = {},
  ): Promise<boolean> {
    const { homeScreen } = this;
    const session = getCurrentSession();
    try {
      const profile = {
        userId: String(homeScreen.loginInfo?.userVO.userId),
        gender,
        unitLength: lengthUnit,
        unitWeight: weightUnit,
        unitTemp: tempUnit,
        unitTime,
        ...(await encryptFields(valuesToEncrypt)),
        exercisePlan: defaultExercisePlan,
      };
      const { _onUpdateUserInfoData } = new VmWatchFetchAccess();
      await session.taskQueue.run('profile', () => callCloudAs(session, _onUpdateUserInfoData, profile));
    } catch (error) {
      showError(error);
      return false;
    }
    if (homeScreen.isUnmounted) return true;
    homeScreen.log('the first profile was uploaded');
    const cache = DataCache.getInstance();
    cache.saveLengthUnit(lengthUnit);
    cache.saveWeightUnit(weightUnit);
    cache.saveTempUnit(tempUnit);
    this.services.profileLoader._getGuideUserInfo();
    return true;
  }
}
