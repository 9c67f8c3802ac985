import { ruleEmail } from '../../account/inputRules';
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
import type { Clock } from '../../platform/clock';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import { userNameInputRegex, userNameRegex } from '../../platform/texts';
import { type DraftState, type FeedbackInput, getFeedbackDraft } from './FeedbackDraft';
import type { CategoryItemBean, FeedbackDeviceBean, FeedbackSuggestBean } from './feedbackOptions';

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

interface FeedbackState extends DraftState {
  /** Whether the loading overlay is visible, during an upload or while the feedback is being sent. */
  loading: boolean;
  showTakePicDialog: boolean;
}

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
  private readonly draft = getFeedbackDraft(this.session);
  private appVersion: string | undefined;

  constructor(
    private readonly navigation: ScreenNavigation<FeedbackParams>,
    clock?: Clock,
  ) {
    super(
      { ...getFeedbackDraft(getCurrentSession()).store.getState(), loading: false, showTakePicDialog: false },
      clock,
    );
  }

  override onMount(): void {
    this.addCleanup(this.draft.store.subscribe((draft) => this.setState(draft)));
    this.navigation.setParams({ back: this._editBack });
    Iot.appManager.getVersion().then(
      (appVersion) => {
        this.appVersion = appVersion;
      },
      () => log("could not get the app's version"),
    );
  }

  /** Hides the loading overlay, or closes the screen. What is being sent continues in the background. */
  _editBack = (): void => {
    if (this.state.loading) this.setState({ loading: false });
    else this.navigation.pop();
  };

  // Text fields

  /** Changes the user's name. Spaces are removed, and names with other forbidden characters are rejected. */
  _onUserName = (text: string): void => {
    const userNameText = text.replaceAll(' ', '');
    if (!userNameText || userNameInputRegex.test(userNameText)) this.draft.update({ userNameText });
    else toastShort(Strings('illegal_input_user'), { position: 'center' });
  };

  /** Changes the user's email address. Removes spaces around it, because some keyboards add one. */
  _onUserEmail = (text: string): void => this.draft.update({ userEmailText: text.trim() });
  /** Changes the description. */
  _onContentChanged = (descriptionContent: string): void => this.draft.update({ descriptionContent });

  // Selections

  /** Selects the tab for suggestions (0) or issues (1). */
  _onTabClick = (tabIndex: number): void => this.draft.update({ tabIndex });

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
    this.draft.update({ deviceModel: device.deviceModel ?? '', deviceCategory: device.deviceName ?? '' });

  /** Adds the selected topic of a suggestion to the feedback. */
  private readonly _onChooseFeedbackSuggestFun = (feedbackSuggestBean: Partial<FeedbackSuggestBean>) =>
    this.draft.update({ feedbackSuggestBean, feedbackCategory: feedbackSuggestBean.suggestValue ?? '' });

  /** Adds the selected issue to the feedback. */
  private readonly _onChooseFeedbackCategoryFun = (categoryItemBean: Partial<CategoryItemBean>) =>
    this.draft.update({ categoryItemBean, feedbackCategory: categoryItemBean.categoryItemName ?? '' });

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
    if (this.isUnmounted) return deleteImageFile(uri);
    this.setState({ loading: true });
    await this.draft.addScreenshot(uri);
    this.setState({ loading: false });
  }

  /** Deletes a screenshot. A double tap counts once, because the next screenshot moves to the same position. */
  _onDeletePic = (index: number): void => {
    if (!TouchFilter.filter()) return;
    const { screenshots } = this.state.feedback;
    this.draft.update({ screenshots: screenshots.filter((_, screenshotIndex) => screenshotIndex !== index) });
  };

  // Sending the feedback

  /** Whether the feedback can be sent. It has to wait for screenshots that are still being uploaded. */
  get canSubmit(): boolean {
    return !this.state.isSending && this.state.pendingScreenshotCount === 0;
  }

  /** Sends the feedback, or shows which value is missing. */
  _onSubmitFeedback = async (): Promise<void> => {
    const { feedback } = this.state;
    if (!this.canSubmit) return;
    this.warnIfOffline();
    const errorKey = getInputErrorKey(feedback);
    if (errorKey) return toastShort(Strings(errorKey));
    this.setState({ loading: true });
    try {
      await this.draft.send(this.appVersion);
      log('feedback sent');
      if (!this.session.hasEnded) this.showThanks(feedback.userEmailText);
    } catch (error) {
      log(`sending the feedback failed: ${error}`);
      if (!this.session.hasEnded) showError(error);
    } finally {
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
