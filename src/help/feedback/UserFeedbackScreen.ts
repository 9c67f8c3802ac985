import { ruleEmail } from '../../account/inputRules';
import type { ScreenNavigation } from '../../app/navigation/types';
import { pickPicture } from '../../app/widgets/pictures/pickPicture';
import { tellFailure } from '../../app/widgets/tellFailure';
import { toastShort } from '../../app/widgets/toast';
import type { LoginInfo } from '../../cloud/loginInfo';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';
import type { Clock } from '../../platform/clock';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import { userNameRegex } from '../../platform/texts';
import type { CategoryItemBean, FeedbackDeviceBean, FeedbackSuggestBean } from './choices';
import { storeScreenshot, withScreenshot } from './screenshots';
import { type Feedback, sendTicket } from './ticket';

export { userNameRegex } from '../../platform/texts';

export interface FeedbackParams {
  loginInfo?: LoginInfo;
}

declare module '../../app/navigation/types' {
  interface Routes {
    userFeedbackScreen: FeedbackParams;
    userFeedbackSuccessScreen: { userEmail: string };
  }
}

interface FeedbackState extends Feedback {
  /** What the product's field shows. */
  deviceCategory: string;
  /** What the category's field shows, whichever tab it was chosen on. */
  feedbackCategory: string;
  loading: boolean;
  showTakePicDialog: boolean;
  /** The ticket is on its way. */
  isSending: boolean;
}

/** The sheet slides out first: a phone shows no picker above it. */
const SHEET_DELAY = 600;
const PICTURE_SIZE = { width: 400, height: 400 };

/** What is still missing, in the order in which the user is told. */
function missingInput(feedback: FeedbackState): TranslationKey | undefined {
  if (!feedback.userNameText) return 'feedback_input_name';
  if (!feedback.userEmailText) return 'feedback_input_email';
  if (!feedback.deviceCategory) return 'feedback_your_device';
  if (!feedback.feedbackCategory) return 'feedback_select_category';
  if (!feedback.descriptionContent) return 'feedback_input_content';
  return ruleEmail.test(feedback.userEmailText) ? undefined : 'feedback_input_email';
}

/** The form for a suggestion or an issue, with pictures, that goes to the helpdesk. */
export class UserFeedbackScreen extends ScreenModel<FeedbackState> {
  constructor(
    private readonly navigation: ScreenNavigation<FeedbackParams>,
    clock?: Clock,
  ) {
    const entered = { userNameText: '', userEmailText: '', descriptionContent: '', screenshots: [] };
    const chosen = { deviceModel: '', deviceCategory: '', feedbackCategory: '' };
    const records = { feedbackSuggestBean: {}, categoryItemBean: {} };
    const shown = { tabIndex: 0, loading: false, showTakePicDialog: false, isSending: false };
    super({ ...entered, ...chosen, ...records, ...shown }, clock);
  }

  override open(): void {
    Iot.appManager.getVersion().then(
      (appVersion) => this.setState({ appVersion }),
      () => log('the app has not told its version'),
    );
  }

  // What is typed

  _onUserName = (text: string): void => {
    const userNameText = text.replaceAll(' ', '');
    if (!userNameText || userNameRegex.test(userNameText)) this.setState({ userNameText });
    else toastShort(Strings('illegal_input_user'), { position: 'center' });
  };

  _onUserEmail = (userEmailText: string): void => this.setState({ userEmailText });
  _onContentChanged = (descriptionContent: string): void => this.setState({ descriptionContent });

  // What is chosen

  _onTabClick = (tabIndex: number): void => this.setState({ tabIndex });

  _onDeviceClick = (): void => {
    this.checkNetwork();
    const { loginInfo } = this.navigation.params;
    this.navigation.navigate('feedbackSelectDeviceScreen', {
      loginInfo,
      onChooseDeviceFun: this._onChooseDeviceFun,
    });
  };

  chooseCategory = (): void => {
    const { loginInfo } = this.navigation.params;
    const { tabIndex, deviceModel: model } = this.state;
    if (tabIndex === 0) {
      this.navigation.navigate('feedbackSelectSuggestScreen', {
        loginInfo,
        onChooseSuggestFun: this._onChooseFeedbackSuggestFun,
      });
    } else if (model) {
      this.checkNetwork();
      this.navigation.navigate('feedbackSelectCategoryScreen', {
        loginInfo,
        model,
        onChooseFeedbackCategoryFun: this._onChooseFeedbackCategoryFun,
      });
    } else toastShort(Strings('feedback_your_device'));
  };

  private readonly _onChooseDeviceFun = (device: Partial<FeedbackDeviceBean>) =>
    this.setState({ deviceModel: device.deviceModel ?? '', deviceCategory: device.deviceName ?? '' });

  private readonly _onChooseFeedbackSuggestFun = (feedbackSuggestBean: Partial<FeedbackSuggestBean>) =>
    this.setState({ feedbackSuggestBean, feedbackCategory: feedbackSuggestBean.suggestValue ?? '' });

  private readonly _onChooseFeedbackCategoryFun = (categoryItemBean: Partial<CategoryItemBean>) =>
    this.setState({ categoryItemBean, feedbackCategory: categoryItemBean.categoryItemName ?? '' });

  // Screenshots

  askForSource = (): void => this.setState({ showTakePicDialog: true });
  closeSources = (): void => this.setState({ showTakePicDialog: false });

  _onSelectType = (isCamera: boolean): void => {
    this.closeSources();
    this.after(SHEET_DELAY, () => void this.addPicture(isCamera));
  };

  private async addPicture(isCamera: boolean): Promise<void> {
    const uri = await pickPicture({ isCamera, size: PICTURE_SIZE });
    if (!uri || this.isClosed) return;
    this.setState({ loading: true });
    const added = await storeScreenshot(uri);
    this.setState({ loading: false });
    if (added) this.setState({ screenshots: withScreenshot(this.state.screenshots, added) });
  }

  _onDeletePic = (index: number): void =>
    this.setState({ screenshots: this.state.screenshots.filter((_, place) => place !== index) });

  // The ticket

  _onSubmitFeedback = async (): Promise<void> => {
    const { state } = this;
    if (state.isSending) return;
    this.checkNetwork();
    const missing = missingInput(state);
    if (missing) return toastShort(Strings(missing));
    this.setState({ isSending: true });
    try {
      await sendTicket(state);
      log('the helpdesk has the ticket');
      if (this.isClosed) return;
      this.navigation.navigate('userFeedbackSuccessScreen', { userEmail: state.userEmailText });
    } catch (error) {
      log(`the helpdesk has not taken the ticket: ${error}`);
      if (!this.isClosed) tellFailure(error);
    } finally {
      this.setState({ isSending: false });
    }
  };

  /** What needs the network goes on all the same: the answer may be late, or wrong. */
  private checkNetwork(): void {
    systemServices.isOnline().then(
      (isOnline) => {
        if (!isOnline && !this.isClosed) toastShort(Strings('no_network'));
      },
      () => {},
    );
  }
}

function log(message: string): void {
  ConsoleLog._onConsoleLog('UserFeedbackScreen', message);
}
