import { createStore } from 'zustand/vanilla';
import { deleteImageFile } from '../../app/widgets/pictures/pickImage';
import { toastShort } from '../../app/widgets/toast';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { Strings } from '../../i18n/lookup';
import { addToScreenshots, uploadScreenshot } from './screenshots';
import { type Feedback, sendTicket } from './ticket';

export interface FeedbackInput extends Omit<Feedback, 'appVersion'> {
  /** Name of the product in the form. */
  deviceCategory: string;
  /** Name of the category in the form, from either tab. */
  feedbackCategory: string;
}

export interface DraftState {
  feedback: FeedbackInput;
  /** Whether the feedback is being sent. */
  isSending: boolean;
  /** Number of screenshots that are being uploaded. */
  pendingScreenshotCount: number;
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

/**
 * Fields in the same group depend on each other. They are kept or cleared together, so that a category never ends up on
 * the wrong tab.
 */
const fieldGroups = [
  ['userNameText'],
  ['userEmailText'],
  [
    'tabIndex',
    'deviceModel',
    'deviceCategory',
    'feedbackCategory',
    'feedbackSuggestBean',
    'categoryItemBean',
  ],
  ['descriptionContent'],
] as const;

/** Clears what has been sent, and keeps what the user has changed since then. */
function removeSentFields(feedback: FeedbackInput, sentFeedback: FeedbackInput): FeedbackInput {
  const changedFields = fieldGroups
    .filter((fields) => fields.some((field) => feedback[field] !== sentFeedback[field]))
    .flat();
  return {
    ...emptyFeedback,
    ...Object.fromEntries(changedFields.map((field) => [field, feedback[field]])),
    screenshots: feedback.screenshots.filter((screenshot) => !sentFeedback.screenshots.includes(screenshot)),
  };
}

/** The feedback that the user is writing. It's kept until it has been sent, even if the form is closed. */
export class FeedbackDraft {
  readonly store = createStore<DraftState>(() => ({
    feedback: emptyFeedback,
    isSending: false,
    pendingScreenshotCount: 0,
  }));

  constructor(private readonly session: UserSession) {
    this.store.subscribe(({ feedback }, { feedback: previousFeedback }) => {
      const removedScreenshots = previousFeedback.screenshots.filter(
        (screenshot) => !feedback.screenshots.includes(screenshot),
      );
      for (const { uri } of removedScreenshots) deleteImageFile(uri);
    });
    session.onEnd(() => this.store.setState({ feedback: emptyFeedback }));
  }

  update(changes: Partial<FeedbackInput>): void {
    this.store.setState(({ feedback }) => ({ feedback: { ...feedback, ...changes } }));
  }

  /** Uploads a screenshot, and adds it to the feedback. If the upload fails, the user sees a message. */
  async addScreenshot(uri: string): Promise<void> {
    this.store.setState(({ pendingScreenshotCount }) => ({
      pendingScreenshotCount: pendingScreenshotCount + 1,
    }));
    const screenshot = await uploadScreenshot(uri);
    this.store.setState(({ pendingScreenshotCount }) => ({
      pendingScreenshotCount: pendingScreenshotCount - 1,
    }));
    if (screenshot && !this.session.hasEnded) {
      this.update({ screenshots: addToScreenshots(this.store.getState().feedback.screenshots, screenshot) });
    } else {
      deleteImageFile(uri);
      if (!this.session.hasEnded) toastShort(Strings('requestFailed'));
    }
  }

  /** Sends the feedback. Fails if the helpdesk rejects it or doesn't respond. */
  async send(appVersion: string | undefined): Promise<void> {
    const { feedback: sentFeedback } = this.store.getState();
    this.store.setState({ isSending: true });
    try {
      await sendTicket({ ...sentFeedback, appVersion });
      this.store.setState(({ feedback }) => ({ feedback: removeSentFields(feedback, sentFeedback) }));
    } finally {
      this.store.setState({ isSending: false });
    }
  }
}

const drafts = new WeakMap<UserSession, FeedbackDraft>();

/** Returns the draft of a session. It's deleted when the session ends. */
export function getFeedbackDraft(session: UserSession): FeedbackDraft {
  const draft = drafts.get(session) ?? new FeedbackDraft(session);
  drafts.set(session, draft);
  return draft;
}

/**
 * Whether the current user has a description or screenshots that haven't been sent yet. Other fields don't count,
 * because they are quickly filled in again.
 */
export function hasUnsentFeedback(): boolean {
  const { feedback, pendingScreenshotCount } = getFeedbackDraft(getCurrentSession()).store.getState();
  const { descriptionContent, screenshots } = feedback;
  return descriptionContent.trim() !== '' || screenshots.length + pendingScreenshotCount > 0;
}
