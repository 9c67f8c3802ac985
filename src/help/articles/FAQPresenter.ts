/*
 * Loads the sections of a category and then their articles, one request at a time, and passes the
 * results to the view. All responses arrive in `netCallback`: the sections start the chain, and
 * each list of articles is handled before the next one is requested. `sections` and `sectionIndex`
 * connect a list of articles with its section, so the index may move on only after the articles
 * have been shown. The loading overlay stays until the chain ends or a request fails.
 */
import { type ModelCallback, RequestType } from '../../platform/BaseModel';
import { BasePresenter } from '../../platform/BaseView';
import { type FAQArticle, FAQModel, type FAQSection, type HelpdeskId, isSameId } from './FAQModel';

/** IDs of the watch models in the help centre. */
export const categoryId_1 = '16933998127761';
export const categoryId_2 = '26042076152209';
/** IDs of the sections that are shown, by watch model: features, troubleshooting and instructions. */
export const firstIds = ['18394403876881', '18394469040145', '18394448938513'];
/**
 * Both lists need the same order, because their entries are read by position.
 */
export const secondIds = ['26042106068753', '26042104947601', '26042123585681'];

export interface ArticleListView {
  _onShowOrHiddenLoadingDialog(show: boolean): void;
  _onRefused(): void;
  _onSetFAQSections(sections: FAQSection[]): void;
  _onSetArticlesFeature(articles: FAQArticle[]): void;
  _onSetArticlesTrouble(articles: FAQArticle[]): void;
  _onSetArticlesHow(articles: FAQArticle[]): void;
}

/** Loads the sections of a watch model, and then the articles of each section. */
export class FAQPresenter extends BasePresenter {
  private readonly faqModel: FAQModel;
  private language = '';
  private categoryId = '';
  private sections: FAQSection[] = [];
  /**
   * Position in `sections` of the section whose articles are being loaded. It equals the number of
   * sections when all are done.
   */
  private sectionIndex = 0;

  constructor(private readonly view: ArticleListView) {
    super();
    this.faqModel = new FAQModel(view.constructor.name);
  }

  /** Loads the sections of a watch model and all their articles. */
  _onGetFAQProductsSections(language: string, categoryId: string): void {
    this.language = language;
    this.sectionIndex = 0;
    this.categoryId = categoryId;
    this.view._onShowOrHiddenLoadingDialog(true);
    this.faqModel._getFAQProductsSections(language, categoryId, this.netCallback);
  }

  /** Loads the articles of a section. */
  _onGetFAQProductsArticles(language: string, sectionId: HelpdeskId): void {
    this.faqModel._getFAQProductsArticles(language, sectionId, this.netCallback);
  }

  private readonly netCallback: ModelCallback<RequestType> = {
    onSuccess: (_screen, type, _code, data) => {
      // The presenter sends just two types of request, so anything else is a list of articles. A
      // response without data counts as an empty list, which lets the chain go on.
      if (type === RequestType.FAQProductsSection)
        this.handleSections((data as FAQSection[] | undefined) ?? []);
      else this.handleArticles((data as FAQArticle[] | undefined) ?? []);
    },
    // A failure ends the chain, because the next articles aren't requested. Articles that are
    // already on the screen stay there.
    onFailed: (_screen, type, error) => {
      console.debug(`Request ${type} to the help centre failed`, error);
      this.view._onShowOrHiddenLoadingDialog(false);
      this.view._onRefused();
    },
  };

  private handleSections(sections: FAQSection[]): void {
    this.sections = sections;
    this.view._onSetFAQSections(sections);
    this.loadNextArticles();
  }

  private handleArticles(articles: FAQArticle[]): void {
    const section = this.sections[this.sectionIndex];
    if (section) this.showArticles(section.id, articles);
    this.sectionIndex++;
    this.loadNextArticles();
  }

  /** Shows the articles, unless their section isn't meant for users. */
  private showArticles(sectionId: HelpdeskId, articles: FAQArticle[]): void {
    // Any category other than `categoryId_1` uses the second list. Articles of a section without a
    // matching ID have been requested too, but go no further than this.
    const [featureId, troubleId, howToId] = this.categoryId === categoryId_1 ? firstIds : secondIds;
    if (isSameId(sectionId, featureId)) this.view._onSetArticlesFeature(articles);
    if (isSameId(sectionId, troubleId)) this.view._onSetArticlesTrouble(articles);
    if (isSameId(sectionId, howToId)) this.view._onSetArticlesHow(articles);
  }

  /**
   * With three sections, the indexes 0, 1 and 2 each lead to a request. At index 3 there is no
   * section left, and the overlay disappears. An empty list of sections gets there at once.
   */
  private loadNextArticles(): void {
    const section = this.sections[this.sectionIndex];
    if (section) this._onGetFAQProductsArticles(this.language, section.id);
    else this.view._onShowOrHiddenLoadingDialog(false);
  }
}
