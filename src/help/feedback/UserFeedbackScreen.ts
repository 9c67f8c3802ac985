import { ruleEmail } from '../../account/inputRules';
import { confirmUnsavedChanges } from '../../app/navigation/confirmUnsavedChanges';
import type { ScreenNavigation } from '../../app/navigation/types';
import { deleteImageFile, pickImage } from '../../app/widgets/pictures/pickImage';
import { showError } from '../../app/widgets/showError';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import type { LoginInfo } from '../../cloud/loginInfo';
import { getCurrentSession } from '../../cloud/UserSession';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import { userNameInputRegex, userNameRegex } from '../../platform/texts';
import type { CategoryItemBean, FeedbackDeviceBean, FeedbackSuggestBean } from './feedbackOptions';
import { addToScreenshots, type Screenshot, uploadScreenshot } from './screenshots';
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

interface FeedbackInput extends Omit<Feedback, 'appVersion'> {
  /** Name of the product in the form. */
  deviceCategory: string;
  /** Name of the category in the form, from either tab. */
  feedbackCategory: string;
}

interface FeedbackState {
  feedback: FeedbackInput;
  /** Whether a screenshot is being uploaded, or the feedback is being sent. The loading overlay is visible then. */
  loading: boolean;
  showTakePicDialog: boolean;
}

const emptyFeedback: FeedbackInput = {
  userNameText: '',
  userEmailText: '',
  tabIndex: 0,
  deviceModel: '',
  deviceCategory: '',
  feedbackCategory: '',
  feedbackSuggestBean: {},
  categoryItemBean: {},
  screenshots: [],
  descriptionContent: '',
};

/** Wait until the sheet has closed, because phones can't show the image picker above it. */
const SHEET_CLOSE_DELAY_MS = 600;
const SCREENSHOT_SIZE = { width: 400, height: 400 };

/** Returns the translation key of the message about the first value that is missing or invalid. */
function getInputErrorKey(feedback: FeedbackInput): TranslationKey | undefined {
  if (!feedback.userNameText) return 'feedback_input_name';
  if (!userNameRegex.test(feedback.userNameText)) return 'illegal_input_user';
  if (!feedback.userEmailText) return 'feedback_input_email';
  if (!feedback.deviceCategory) return 'feedback_your_device';
  if (!feedback.feedbackCategory) return 'feedback_select_category';
  if (!feedback.descriptionContent) return 'feedback_input_content';
  return ruleEmail.test(feedback.userEmailText) ? undefined : 'feedback_input_email';
}

/** The form with which users send suggestions, issues and screenshots to the helpdesk. */
export class UserFeedbackScreen extends ScreenModel<FeedbackState> {
  private readonly session = getCurrentSession();
  private appVersion: string | undefined;
  /** Whether the feedback is being sent. `loading` is also true while a screenshot is uploaded. */
  private isSending = false;

  constructor(private readonly navigation: ScreenNavigation<FeedbackParams>) {
    super({ feedback: emptyFeedback, loading: false, showTakePicDialog: false });
  }

  override onMount(): void {
    confirmUnsavedChanges(this.navigation, () => !this.isSending && this.hasContent, this._editBack);
    Iot.appManager.getVersion().then(
      (appVersion) => {
        this.appVersion = appVersion;
      },
      () => log("could not get the app's version"),
    );
  }

  override onUnmount(): void {
    this.updateScreenshots([]);
    super.onUnmount();
  }

  /** Whether there is a description or a screenshot. The user can quickly fill in the other fields again. */
  private get hasContent(): boolean {
    const { descriptionContent, screenshots } = this.state.feedback;
    return descriptionContent.trim() !== '' || screenshots.length > 0;
  }

  /** Closes the screen. If the feedback is being sent, this continues in the background. */
  _editBack = (): void => this.navigation.pop();

  private updateFeedback(changes: Partial<FeedbackInput>): void {
    this.setState({ feedback: { ...this.state.feedback, ...changes } });
  }

  // Text fields

  /** Changes the user's name. Spaces are removed, and names with other forbidden characters are rejected. */
  _onUserName = (text: string): void => {
    const userNameText = text.replaceAll(' ', '');
    if (!userNameText || userNameInputRegex.test(userNameText)) this.updateFeedback({ userNameText });
    else toastShort(Strings('illegal_input_user'), { position: 'center' });
  };

  /** Changes the user's email address. Removes spaces around it, because some keyboards add one. */
  _onUserEmail = (text: string): void => this.updateFeedback({ userEmailText: text.trim() });
  /** Changes the description. */
  _onContentChanged = (descriptionContent: string): void => this.updateFeedback({ descriptionContent });

  // Selections

  /** Selects the tab for suggestions (0) or issues (1). */
  _onTabClick = (tabIndex: number): void => this.updateFeedback({ tabIndex });

  /** Opens the screen on which the user selects a product. */
  _onDeviceClick = (): void => {
    this.warnIfOffline();
    const { loginInfo } = this.navigation.params;
    this.navigation.navigate('feedbackSelectDeviceScreen', {
      loginInfo,
      onChooseDeviceFun: this._onChooseDeviceFun,
    });
  };

  openCategoryPicker = (): void => {
    const { loginInfo } = this.navigation.params;
    const { tabIndex, deviceModel: model } = this.state.feedback;
    if (tabIndex === 0) {
      this.navigation.navigate('feedbackSelectSuggestScreen', {
        loginInfo,
        onChooseSuggestFun: this._onChooseFeedbackSuggestFun,
      });
    } else if (model) {
      this.warnIfOffline();
      this.navigation.navigate('feedbackSelectCategoryScreen', {
        loginInfo,
        model,
        onChooseFeedbackCategoryFun: this._onChooseFeedbackCategoryFun,
      });
    } else toastShort(Strings('feedback_your_device'));
  };

  /** Adds the selected product to the feedback. */
  private readonly _onChooseDeviceFun = (device: Partial<FeedbackDeviceBean>) =>
    this.updateFeedback({ deviceModel: device.deviceModel ?? '', deviceCategory: device.deviceName ?? '' });

  /** Adds the selected topic of a suggestion to the feedback. */
  private readonly _onChooseFeedbackSuggestFun = (feedbackSuggestBean: Partial<FeedbackSuggestBean>) =>
    this.updateFeedback({ feedbackSuggestBean, feedbackCategory: feedbackSuggestBean.suggestValue ?? '' });

  /** Adds the selected issue to the feedback. */
  private readonly _onChooseFeedbackCategoryFun = (categoryItemBean: Partial<CategoryItemBean>) =>
    this.updateFeedback({ categoryItemBean, feedbackCategory: categoryItemBean.categoryItemName ?? '' });

  // Screenshots

  openImageSourceDialog = (): void => {
    if (TouchFilter.filter()) this.setState({ showTakePicDialog: true });
  };

  closeImageSourceDialog = (): void => this.setState({ showTakePicDialog: false });

  /** Opens the camera or the image library. */
  _onSelectType = (usesCamera: boolean): void => {
    this.closeImageSourceDialog();
    this.runAfter(SHEET_CLOSE_DELAY_MS, () => void this.addScreenshot(usesCamera));
  };

  private async addScreenshot(usesCamera: boolean): Promise<void> {
    const uri = await pickImage({ usesCamera, size: SCREENSHOT_SIZE });
    if (!uri) return;
    this.setState({ loading: true });
    const screenshot = await uploadScreenshot(uri);
    this.setState({ loading: false });
    if (screenshot && !this.isUnmounted) {
      this.updateScreenshots(addToScreenshots(this.state.feedback.screenshots, screenshot));
    } else {
      deleteImageFile(uri);
      if (!this.isUnmounted) toastShort(Strings('requestFailed'));
    }
  }

  /** Replaces the screenshots, and deletes the files of those that are no longer needed. */
  private updateScreenshots(screenshots: readonly Screenshot[]): void {
    const removedScreenshots = this.state.feedback.screenshots.filter(
      (screenshot) => !screenshots.includes(screenshot),
    );
    for (const { uri } of removedScreenshots) deleteImageFile(uri);
    this.updateFeedback({ screenshots });
  }

  /** Deletes a screenshot. A double tap counts once, because the next screenshot moves to the same position. */
  _onDeletePic = (index: number): void => {
    if (!TouchFilter.filter()) return;
    const { screenshots } = this.state.feedback;
    this.updateScreenshots(screenshots.filter((_, screenshotIndex) => screenshotIndex !== index));
  };

  // Sending the feedback

  /** Sends the feedback, or shows which value is missing. */
  _onSubmitFeedback = async (): Promise<void> => {
    const { feedback, loading } = this.state;
    if (loading) return;
    this.warnIfOffline();
    const errorKey = getInputErrorKey(feedback);
    if (errorKey) return toastShort(Strings(errorKey));
    this.isSending = true;
    this.setState({ loading: true });
    try {
      await sendTicket({ ...feedback, appVersion: this.appVersion });
      log('feedback sent');
      if (!this.session.hasEnded) this.showThanks(feedback.userEmailText);
    } catch (error) {
      log(`sending the feedback failed: ${error}`);
      if (!this.session.hasEnded) showError(error);
    } finally {
      this.isSending = false;
      this.setState({ loading: false });
    }
  };

  private showThanks(userEmail: string): void {
    if (!this.isUnmounted && this.navigation.isFocused()) {
      this.navigation.navigate('userFeedbackSuccessScreen', { userEmail });
    } else toastShort(Strings('feedback_thank'));
  }

  /** Shows a message if the phone is offline. The caller continues anyway, because this check can be slow or wrong. */
  private warnIfOffline(): void {
    systemServices.isOnline().then(
      (isOnline) => {
        if (!isOnline && !this.isUnmounted) toastShort(Strings('no_network'));
      },
      () => {},
    );
  }
}

function log(message: string): void {
  ConsoleLog._onConsoleLog('UserFeedbackScreen', message);
}
