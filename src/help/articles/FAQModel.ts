import UrlUtils, { faqBaseURL } from '../../cloud/UrlUtils';
import { BaseModel, type ModelCallback, RequestType } from '../../platform/BaseModel';
import { askHelpdesk, reportTo } from '../helpdesk';

type Callback = ModelCallback<RequestType>;
/** Some come as numbers, some as texts: see `isSameId`. */
export type HelpId = number | string;

export interface FAQSection {
  id: HelpId;
  name: string;
}

export interface FAQArticle {
  id: HelpId;
  title: string;
  /** HTML from outside. */
  body: string;
  section_id: HelpId;
}

export const isSameId = (one: HelpId | undefined, other: HelpId | undefined) => String(one) === String(other);

/** What the help centre offers. */
export class FAQModel extends BaseModel {
  _getFAQProducts(callback: Callback, deviceType = 'all'): void {
    const url = faqBaseURL + UrlUtils._getFAQProductsUrl();
    this.report(RequestType.FAQProducts, callback, askHelpdesk(url, { body: { device_type: deviceType } }));
  }

  _getFAQProductsSections(language: string, categoryId: string, callback: Callback): void {
    const url = faqBaseURL + UrlUtils._getFAQProductsSectionUrl(language, categoryId);
    this.report(RequestType.FAQProductsSection, callback, askHelpdesk(url));
  }

  _getFAQProductsArticles(language: string, sectionId: HelpId, callback: Callback): void {
    const url = faqBaseURL + UrlUtils._getFAQProductsArticlesUrl(language, sectionId);
    this.report(RequestType.FAQProductsArticles, callback, askHelpdesk(url));
  }

  _getFAQProductsArticlesVote(
    language: string,
    articleId: HelpId,
    behavior: string,
    callback: Callback,
  ): void {
    const url = faqBaseURL + UrlUtils._getFAQProductsArticlesVoteUrl(language, articleId, behavior);
    this.report(RequestType.FAQProductsArticlesVote, callback, askHelpdesk(url));
  }

  private report(type: RequestType, callback: Callback, request: Promise<unknown>): void {
    reportTo(callback, this.currentScreen, type, request);
  }
}
