import { createStore } from 'zustand/vanilla';
import type { SignIn } from '../../cloud/SignIn';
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

/** What a user has entered for the helpdesk. It stays until the ticket has arrived, also while no form is open. */
export class FeedbackDraft {
  readonly store = createStore<DraftState>(() => ({ feedback: nothing, isSending: false }));

  change(changes: Partial<FeedbackInput>): void {
    this.store.setState(({ feedback }) => ({ feedback: { ...feedback, ...changes } }));
  }

  /** Fails with the helpdesk's refusal, or when nobody answers. */
  async send(appVersion: string | undefined): Promise<void> {
    const { feedback } = this.store.getState();
    this.store.setState({ isSending: true });
    try {
      await sendTicket({ ...feedback, appVersion });
      const { descriptionContent } = this.store.getState().feedback;
      // What was written meanwhile has not arrived.
      if (descriptionContent === feedback.descriptionContent) this.store.setState({ feedback: nothing });
    } finally {
      this.store.setState({ isSending: false });
    }
  }
}

const drafts = new WeakMap<SignIn, FeedbackDraft>();

/** A user's draft goes with their session. */
export function draftOf(signIn: SignIn): FeedbackDraft {
  const draft = drafts.get(signIn) ?? new FeedbackDraft();
  drafts.set(signIn, draft);
  return draft;
}
