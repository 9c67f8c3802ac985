import { createStore } from 'zustand/vanilla';
import { deleteImageFile } from '../../app/widgets/pictures/pickImage';
import type { UserSession } from '../../cloud/UserSession';
import { storeScreenshot, withScreenshot } from './screenshots';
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
  arriving: number;
}

const nothing: FeedbackInput = {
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
const parts = [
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
function withoutSent(feedback: FeedbackInput, sent: FeedbackInput): FeedbackInput {
  const changed = parts.filter((fields) => fields.some((field) => feedback[field] !== sent[field])).flat();
  return {
    ...nothing,
    ...Object.fromEntries(changed.map((field) => [field, feedback[field]])),
    screenshots: feedback.screenshots.filter((picture) => !sent.screenshots.includes(picture)),
  };
}

/** What a user has entered for the helpdesk. It stays until the ticket has arrived, also while no form is open. */
export class FeedbackDraft {
  readonly store = createStore<DraftState>(() => ({ feedback: nothing, isSending: false, arriving: 0 }));

  constructor(private readonly signIn: UserSession) {
    this.store.subscribe(({ feedback }, { feedback: former }) => {
      const gone = former.screenshots.filter((picture) => !feedback.screenshots.includes(picture));
      for (const { uri } of gone) deleteImageFile(uri);
    });
    signIn.onEnd(() => this.store.setState({ feedback: nothing }));
  }

  change(changes: Partial<FeedbackInput>): void {
    this.store.setState(({ feedback }) => ({ feedback: { ...feedback, ...changes } }));
  }

  /** A picture that does not reach the helpdesk is not added. */
  async addScreenshot(uri: string): Promise<void> {
    this.store.setState(({ arriving }) => ({ arriving: arriving + 1 }));
    const added = await storeScreenshot(uri);
    this.store.setState(({ arriving }) => ({ arriving: arriving - 1 }));
    if (added && !this.signIn.hasEnded) {
      this.change({ screenshots: withScreenshot(this.store.getState().feedback.screenshots, added) });
    } else deleteImageFile(uri);
  }

  /** Fails with the helpdesk's refusal, or when nobody answers. */
  async send(appVersion: string | undefined): Promise<void> {
    const { feedback: sent } = this.store.getState();
    this.store.setState({ isSending: true });
    try {
      await sendTicket({ ...sent, appVersion });
      this.store.setState(({ feedback }) => ({ feedback: withoutSent(feedback, sent) }));
    } finally {
      this.store.setState({ isSending: false });
    }
  }
}

const drafts = new WeakMap<UserSession, FeedbackDraft>();

/** A user's draft goes with their session. */
export function draftOf(signIn: UserSession): FeedbackDraft {
  const draft = drafts.get(signIn) ?? new FeedbackDraft(signIn);
  drafts.set(signIn, draft);
  return draft;
}
