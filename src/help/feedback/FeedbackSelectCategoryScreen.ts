import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import UrlUtils, { feedbackBaseURL } from '../../cloud/UrlUtils';
import { BaseModel, type ModelCallback, RequestType } from '../../platform/BaseModel';
import { BasePresenter } from '../../platform/BaseView';
import { callHelpdesk, reportResult } from '../helpdesk';
import {
  _onParseCategory,
  type CategoryItemBean,
  type FeedbackCategorySection,
  selectOnly,
} from './feedbackOptions';
import { OptionPickerScreen } from './OptionPickerScreen';

export interface SelectCategoryParams {
  loginInfo?: LoginInfo;
  /** The product, as the helpdesk knows it. */
  model: string;
  onChooseFeedbackCategoryFun?: (category: Partial<CategoryItemBean>) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    feedbackSelectCategoryScreen: SelectCategoryParams;
  }
}

/** The helpdesk wants a region with Arabic, and doesn't know Filipino. */
const HELPDESK_LANGUAGE_CODES: Readonly<Record<string, string>> = { ar: 'ar-ae', fil: 'en-us' };

export const getHelpdeskLanguage = (languageId: string) =>
  (HELPDESK_LANGUAGE_CODES[languageId] ?? languageId).toLowerCase();

class FeedbackSelectCategoryModel extends BaseModel {
  _getFeedbackCategories(languageId: string, model: string, callback: ModelCallback<RequestType>): void {
    const headers = { model, language: getHelpdeskLanguage(languageId) };
    const request = callHelpdesk(feedbackBaseURL + UrlUtils._getFeedbackIssueCategories(), { headers });
    reportResult(callback, this.currentScreen, RequestType.FEEDBACKCATEGORY, request);
  }
}

class FeedbackSelectCategoryPresenter extends BasePresenter {
  private readonly selectCategoryModel: FeedbackSelectCategoryModel;

  constructor(private readonly view: FeedbackSelectCategoryScreen) {
    super();
    this.selectCategoryModel = new FeedbackSelectCategoryModel(view.constructor.name);
  }

  _onGetFeedbackCategories(languageId: string, model: string): void {
    this.view._onShowOrHiddenLoadingDialog(true);
    this.selectCategoryModel._getFeedbackCategories(languageId, model, {
      onSuccess: (_screen, _type, _code, data) =>
        this.showSections(_onParseCategory((data ?? []) as Parameters<typeof _onParseCategory>[0])),
      onFailed: () => this.view.setState({ hasFailed: true, loading: false }),
    });
  }

  private showSections(sections: FeedbackCategorySection[]): void {
    this.view._onSetFeedbackCategories(sections);
    this.view._onShowOrHiddenLoadingDialog(false);
  }
}

interface SelectCategoryState {
  sections: FeedbackCategorySection[];
  loading: boolean;
  hasFailed: boolean;
}

/** Which issue the user reports. */
export class FeedbackSelectCategoryScreen extends OptionPickerScreen<
  CategoryItemBean,
  SelectCategoryState,
  FeedbackSelectCategoryPresenter
> {
  /** The sections with all their items, none of them marked. */
  private allData: readonly FeedbackCategorySection[] = [];

  constructor(
    private readonly navigation: ScreenNavigation<SelectCategoryParams>,
    private readonly languageId: string,
  ) {
    super(
      { sections: [], loading: false, hasFailed: false },
      navigation,
      navigation.params.onChooseFeedbackCategoryFun,
    );
  }

  protected initPresenter() {
    return new FeedbackSelectCategoryPresenter(this);
  }

  override onMount(): void {
    super.onMount();
    this.loadCategories();
  }

  loadCategories = (): void => {
    this.setState({ hasFailed: false });
    this._onGetPresenter()._onGetFeedbackCategories(this.languageId, this.navigation.params.model);
  };

  /** Expands a section, or collapses it, which takes its mark. */
  toggleSection = ({ key, isShow }: FeedbackCategorySection): void => {
    const completeSection = this.allData.find((section) => section.key === key);
    this.updateSection(key, { isShow: !isShow, data: isShow ? [] : (completeSection?.data ?? []) });
  };

  selectItem = (section: FeedbackCategorySection, item: CategoryItemBean): void => {
    this.selectedOption = item;
    this.updateSection(section.key, { data: selectOnly(section.data, item) });
  };

  private updateSection(key: string, changes: Partial<FeedbackCategorySection>): void {
    const { sections } = this.state;
    this.setState({
      sections: sections.map((section) => (section.key === key ? { ...section, ...changes } : section)),
    });
  }

  _onShowOrHiddenLoadingDialog(loading: boolean): void {
    this.setState({ loading });
  }

  _onSetFeedbackCategories(sections: FeedbackCategorySection[]): void {
    this.allData = sections;
    this.setState({ sections: sections.map((section) => ({ ...section, isShow: false, data: [] })) });
  }
}
