/*
 * Holds the state of the article list for one watch model and connects the view with the
 * presenter. On mounting it asks for the sections, and the presenter answers through the `_onSet`
 * methods, first with all sections and then with the articles of one section after another. A
 * section can therefore be visible while its articles are still missing. `getVisibleSections`
 * turns the state into what the view draws.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { BaseView } from '../../platform/BaseView';
import { type FAQArticle, type FAQSection, isSameId } from './FAQModel';
import { type ArticleListView, FAQPresenter, firstIds, secondIds } from './FAQPresenter';

/**
 * `pid` decides which section IDs are looked up, and `categoryId` decides what is requested and
 * where the presenter puts the articles. Both have to belong to the same watch model, or the
 * sections and articles don't match.
 */
export interface FAQDeviceItem {
  pid: string;
  name: string;
  categoryId: string;
}

export interface FAQListParams {
  deviceItem: FAQDeviceItem;
  loginInfo?: LoginInfo;
}

declare module '../../app/navigation/types' {
  interface Routes {
    faqListScreen: FAQListParams;
  }
}

interface FAQListState {
  /**
   * Counts the visible tabs, not the lists of articles below. If the section for features is
   * missing, 0 stands for troubleshooting.
   */
  tabIndex: number;
  sections: FAQSection[];
  articlesFeature: FAQArticle[];
  articlesTrouble: FAQArticle[];
  articlesHow: FAQArticle[];
  showLoadingDialog: boolean;
  hasFailed: boolean;
}

/**
 * Some sections are only for the helpdesk's staff. If there are fewer sections than this, none of them is meant for
 * users.
 */
const MIN_SECTIONS = 3;

/**
 * Returns the sections for the tabs, and the section below them. Sections that the help centre doesn't have are left
 * out.
 */
export function getVisibleSections(state: FAQListState, sectionIds: readonly string[]) {
  const { sections, articlesFeature, articlesTrouble, articlesHow } = state;
  if (sections.length < MIN_SECTIONS) return { tabs: [], howToSection: undefined };
  // The position of an ID decides its role: the first two become tabs, and the third goes below
  // them.
  const [featureId, troubleId, howToId] = sectionIds;
  const findSection = (sectionId: string | undefined, articles: FAQArticle[]) => {
    const section = sections.find(({ id }) => isSameId(id, sectionId));
    // A missing section gives `undefined`, which the filter below removes from the tabs.
    return section && { section, articles };
  };
  const tabs = [findSection(featureId, articlesFeature), findSection(troubleId, articlesTrouble)];
  return {
    tabs: tabs.filter((tab) => tab !== undefined),
    howToSection: findSection(howToId, articlesHow),
  };
}

/** Shows the articles about a watch model. */
export class FAQListScreen extends BaseView<FAQListState, FAQPresenter> implements ArticleListView {
  readonly idList: readonly string[];

  constructor(
    private readonly navigation: ScreenNavigation<FAQListParams>,
    private readonly languageId: string,
  ) {
    super({
      tabIndex: 0,
      sections: [],
      articlesFeature: [],
      articlesTrouble: [],
      articlesHow: [],
      showLoadingDialog: false,
      hasFailed: false,
    });
    const { pid } = navigation.params.deviceItem;
    this.idList = isSecondWatchModel(pid) ? secondIds : firstIds;
  }

  protected initPresenter() {
    return new FAQPresenter(this);
  }

  override onMount(): void {
    this.loadSections();
  }

  /**
   * An arrow function keeps `this` when the view passes it on as a callback. The same holds for
   * `selectTab` and `openArticle`.
   */
  loadSections = (): void => {
    // Takes away the retry message of an earlier attempt. Sections and articles that have already
    // arrived stay until new ones replace them.
    this.setState({ hasFailed: false });
    const { categoryId } = this.navigation.params.deviceItem;
    this._onGetPresenter()._onGetFAQProductsSections(this.languageId, categoryId);
  };

  selectTab = (tabIndex: number): void => this.setState({ tabIndex });

  openArticle = (article: FAQArticle): void => {
    // The detail screen takes its title from the section, so a press does nothing if the article's
    // section isn't among the loaded ones.
    const section = this.state.sections.find(({ id }) => isSameId(id, article.section_id));
    const { loginInfo } = this.navigation.params;
    if (section) this.navigation.navigate('faqDeatilScreen', { article, section, loginInfo });
  };

  // Methods that the presenter calls

  /** Shows or hides the loading overlay. */
  _onShowOrHiddenLoadingDialog(showLoadingDialog: boolean): void {
    this.setState({ showLoadingDialog });
  }

  /** Offers to load the articles again after a request has failed. */
  _onRefused(): void {
    this.setState({ hasFailed: true });
  }

  _onSetFAQSections(sections: FAQSection[]): void {
    this.setState({ sections });
  }

  _onSetArticlesFeature(articlesFeature: FAQArticle[]): void {
    this.setState({ articlesFeature });
  }

  _onSetArticlesTrouble(articlesTrouble: FAQArticle[]): void {
    this.setState({ articlesTrouble });
  }

  _onSetArticlesHow(articlesHow: FAQArticle[]): void {
    this.setState({ articlesHow });
  }
}
