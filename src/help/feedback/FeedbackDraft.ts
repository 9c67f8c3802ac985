import { createStore } from 'zustand/vanilla';
import { deleteImageFile } from '../../app/widgets/pictures/pickImage';
import type { UserSession } from '../../cloud/UserSession';
import { addToScreenshots, uploadScreenshot } from './screenshots';
import { type Feedback, sendTicket } from './ticket';

export interface FeedbackInput extends Omit<Feedback, 'appVersion'> {
  /** What the product's field shows. */
  deviceCategory: string;
  /** What the category's field shows, whichever tab it was chosen on. */
  feedbackCategory: string;
}

export interface DraftState {
  feedback: FeedbackInput;
  /** The ticket is on its way. */
  isSending: boolean;
  /** How many pictures are on their way. */
  pendingScreenshots: number;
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

/** What is changed together goes together, so that no category is left on the wrong tab. */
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

/** What was changed while a ticket travelled has not arrived with it. */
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

/** What a user has entered for the helpdesk. It stays until the ticket has arrived, also while no form is open. */
export class FeedbackDraft {
  readonly store = createStore<DraftState>(() => ({
    feedback: emptyFeedback,
    isSending: false,
    pendingScreenshots: 0,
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

  /** A picture that does not reach the helpdesk is not added. */
  async addScreenshot(uri: string): Promise<void> {
    this.store.setState(({ pendingScreenshots }) => ({ pendingScreenshots: pendingScreenshots + 1 }));
    const screenshot = await uploadScreenshot(uri);
    this.store.setState(({ pendingScreenshots }) => ({ pendingScreenshots: pendingScreenshots - 1 }));
    if (screenshot && !this.session.hasEnded) {
      this.update({ screenshots: addToScreenshots(this.store.getState().feedback.screenshots, screenshot) });
    } else deleteImageFile(uri);
  }

  /** Fails with the helpdesk's refusal, or when nobody answers. */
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

/** A user's draft goes with their session. */
export function getFeedbackDraft(session: UserSession): FeedbackDraft {
  const draft = drafts.get(session) ?? new FeedbackDraft(session);
  drafts.set(session, draft);
  return draft;
}
