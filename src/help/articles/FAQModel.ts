/*
 * Sends requests to the help centre and reports each outcome to a callback instead of returning
 * it. The request methods join `faqBaseURL` with a path and hand the promise to
 * `reportToPresenter` together with a `RequestType`. One callback can serve several kinds of
 * request, and the type tells it which response it has received.
 */
import UrlUtils, { faqBaseURL } from '../../cloud/UrlUtils';
import { BaseModel, type ModelCallback, RequestType } from '../../platform/BaseModel';
import { callHelpdesk, reportResult } from '../helpdesk';

type Callback = ModelCallback<RequestType>;
/** IDs are numbers or texts, see `isSameId`. */
export type HelpdeskId = number | string;

export interface FAQSection {
  id: HelpdeskId;
  name: string;
}

export interface FAQArticle {
  id: HelpdeskId;
  title: string;
  /** HTML from the help centre. */
  body: string;
  section_id: HelpdeskId;
}

/**
 * Compares the IDs as texts, so the number 5 equals '5'. This matters because the section IDs in
 * the code are texts, while responses may contain numbers. Two undefined IDs also count as equal.
 */
export const isSameId = (first: HelpdeskId | undefined, second: HelpdeskId | undefined) =>
  String(first) === String(second);

/** Sends requests to the help centre. */
export class FAQModel extends BaseModel {
  /** Requests the products. */
  _getFAQProducts(callback: Callback, deviceType = 'all'): void {
    const url = faqBaseURL + UrlUtils._getFAQProductsUrl();
    this.reportToPresenter(
      RequestType.FAQProducts,
      callback,
      callHelpdesk(url, { body: { device_type: deviceType } }),
    );
  }

  /** Requests the sections of a product. */
  _getFAQProductsSections(language: string, categoryId: string, callback: Callback): void {
    const url = faqBaseURL + UrlUtils._getFAQProductsSectionUrl(language, categoryId);
    this.reportToPresenter(RequestType.FAQProductsSection, callback, callHelpdesk(url));
  }

  /** Requests the articles of a section. */
  _getFAQProductsArticles(language: string, sectionId: HelpdeskId, callback: Callback): void {
    const url = faqBaseURL + UrlUtils._getFAQProductsArticlesUrl(language, sectionId);
    this.reportToPresenter(RequestType.FAQProductsArticles, callback, callHelpdesk(url));
  }

  /** Sends the user's rating of an article. */
  _getFAQProductsArticlesVote(
    language: string,
    articleId: HelpdeskId,
    behavior: string,
    callback: Callback,
  ): void {
    const url = faqBaseURL + UrlUtils._getFAQProductsArticlesVoteUrl(language, articleId, behavior);
    this.reportToPresenter(RequestType.FAQProductsArticlesVote, callback, callHelpdesk(url));
  }

  /**
   * Returns before the response is there, so a caller can't wait for it and has to continue in the
   * callback.
   */
  private reportToPresenter(type: RequestType, callback: Callback, responsePromise: Promise<unknown>): void {
    reportResult(callback, this.currentScreen, type, responsePromise);
  }
}
