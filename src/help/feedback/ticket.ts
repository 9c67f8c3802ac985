import UrlUtils, { feedbackBaseURL } from '../../cloud/UrlUtils';
import { callHelpdesk } from '../helpdesk';
import type { CategoryItemBean, FeedbackSuggestBean } from './feedbackOptions';
import type { Screenshot } from './screenshots';

/** IDs of fields in the helpdesk's form. */
const APP_VERSION_FIELD = 4414912943121;
const LANGUAGE_FIELD = 4413352060305;

export interface Feedback {
  userNameText: string;
  userEmailText: string;
  /** 0 for a suggestion, 1 for an issue. */
  tabIndex: number;
  deviceModel: string;
  /** Topic of a suggestion. Empty if the user has only selected an issue. */
  feedbackSuggestBean: Partial<FeedbackSuggestBean>;
  /** Issue. Empty if the user has only selected the topic of a suggestion. */
  categoryItemBean: Partial<CategoryItemBean>;
  screenshots: readonly Screenshot[];
  descriptionContent: string;
  appVersion?: string;
}

/** Converts the feedback to the format of the helpdesk. */
export function createTicket(feedback: Feedback) {
  const { userNameText: name, userEmailText: email, tabIndex, descriptionContent, screenshots } = feedback;
  const { tag_id1, tag_value1 } = feedback.categoryItemBean;
  const isIssue = tabIndex === 1;
  const links = screenshots.map(({ link }) => link).join(',');
  return {
    inquiryType: isIssue
      ? 'TechnicalSupport'
      : (feedback.feedbackSuggestBean.suggestType ?? 'SuggestionOtherComplaint'),
    body: {
      comment: { body: `${descriptionContent}.${links}` },
      custom_fields: [
        ...(isIssue && tag_id1 !== undefined ? [{ id: tag_id1, value: [tag_value1] }] : []),
        { id: APP_VERSION_FIELD, value: [`app version ${feedback.appVersion ?? ''}`] },
        { id: LANGUAGE_FIELD, value: ['chinese'] },
      ],
      requester: { email, name },
    },
  };
}

/** Sends the feedback to the helpdesk. Fails if the helpdesk rejects it or doesn't respond. */
export async function sendTicket(feedback: Feedback): Promise<void> {
  const { inquiryType, body } = createTicket(feedback);
  await callHelpdesk(feedbackBaseURL + UrlUtils._createTicket(), {
    body,
    headers: { inquiry_type: inquiryType, model: feedback.deviceModel },
  });
}
