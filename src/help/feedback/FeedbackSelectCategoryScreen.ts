/*
 * Shows the issues that can be reported for a product, in sections that expand and collapse, and
 * hands the choice to the callback in the route parameters through its base class. Mounting starts
 * the request: the presenter shows the loading overlay, the model calls the helpdesk, and the
 * parsed sections come back to the screen. The screen holds them twice, complete in `allData` and
 * as currently displayed in its state, where a collapsed section has no items.
 */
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
  /** The helpdesk's name of the product. */
  model: string;
  onChooseFeedbackCategoryFun?: (category: Partial<CategoryItemBean>) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    feedbackSelectCategoryScreen: SelectCategoryParams;
  }
}

/** Languages with another code at the helpdesk. It doesn't know Filipino, so English is used. */
const HELPDESK_LANGUAGE_CODES: Readonly<Record<string, string>> = { ar: 'ar-ae', fil: 'en-us' };

/**
 * The lookup comes before the lower-casing, so its keys must match the app's language codes
 * exactly. "fil" becomes "en-us", while "de" isn't listed and stays "de".
 */
export const getHelpdeskLanguage = (languageId: string) =>
  (HELPDESK_LANGUAGE_CODES[languageId] ?? languageId).toLowerCase();

class FeedbackSelectCategoryModel extends BaseModel {
  /** Requests the issues of a product. */
  _getFeedbackCategories(languageId: string, model: string, callback: ModelCallback<RequestType>): void {
    // The product and the language travel as headers; the URL is the same for every product.
    const headers = { model, language: getHelpdeskLanguage(languageId) };
    const responsePromise = callHelpdesk(feedbackBaseURL + UrlUtils._getFeedbackIssueCategories(), {
      headers,
    });
    reportResult(callback, this.currentScreen, RequestType.FEEDBACKCATEGORY, responsePromise);
  }
}

class FeedbackSelectCategoryPresenter extends BasePresenter {
  private readonly selectCategoryModel: FeedbackSelectCategoryModel;

  constructor(private readonly view: FeedbackSelectCategoryScreen) {
    super();
    this.selectCategoryModel = new FeedbackSelectCategoryModel(view.constructor.name);
  }

  /** Loads the issues and shows them. */
  _onGetFeedbackCategories(languageId: string, model: string): void {
    this.view._onShowOrHiddenLoadingDialog(true);
    this.selectCategoryModel._getFeedbackCategories(languageId, model, {
      // A response without data counts as an empty list, not as a failure.
      onSuccess: (_screen, _type, _code, data) =>
        this.showSections(_onParseCategory((data ?? []) as Parameters<typeof _onParseCategory>[0])),
      // Failure ends the loading state here, because `showSections` runs only on success.
      onFailed: () => this.view.setState({ hasFailed: true, loading: false }),
    });
  }

  private showSections(sections: FeedbackCategorySection[]): void {
    // The sections are set before the overlay goes away, so an empty list doesn't show in between.
    this.view._onSetFeedbackCategories(sections);
    this.view._onShowOrHiddenLoadingDialog(false);
  }
}

interface SelectCategoryState {
  sections: FeedbackCategorySection[];
  loading: boolean;
  hasFailed: boolean;
}

/** Lets the user select the issue to report. */
export class FeedbackSelectCategoryScreen extends OptionPickerScreen<
  CategoryItemBean,
  SelectCategoryState,
  FeedbackSelectCategoryPresenter
> {
  /** All sections with all their items. None is selected. */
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
    // Clears an earlier failure before the new attempt. As an arrow function, this can be passed
    // on as a handler without losing `this`.
    this.setState({ hasFailed: false });
    this._onGetPresenter()._onGetFeedbackCategories(this.languageId, this.navigation.params.model);
  };

  /** Expands or collapses a section. Collapsing it clears the selection in it. */
  toggleSection = ({ key, isShow }: FeedbackCategorySection): void => {
    // The items have to come from `allData`, because collapsing removed them from the state.
    // `isShow` is the value before the tap: false leads to true with the full list, true leads to
    // false with an empty one.
    const completeSection = this.allData.find((section) => section.key === key);
    this.updateSection(key, { isShow: !isShow, data: isShow ? [] : (completeSection?.data ?? []) });
  };

  selectItem = (section: FeedbackCategorySection, item: CategoryItemBean): void => {
    // Keeps the item as it was passed in, while the list in the state is replaced by the one that
    // `selectOnly` returns for display.
    this.selectedOption = item;
    this.updateSection(section.key, { data: selectOnly(section.data, item) });
  };

  private updateSection(key: string, changes: Partial<FeedbackCategorySection>): void {
    const { sections } = this.state;
    // Builds a new array in which only the section with this key is a new object. A key that
    // doesn't occur changes nothing.
    this.setState({
      sections: sections.map((section) => (section.key === key ? { ...section, ...changes } : section)),
    });
  }

  /** Shows or hides the loading overlay. */
  _onShowOrHiddenLoadingDialog(loading: boolean): void {
    this.setState({ loading });
  }

  /** Shows the titles of the sections. All sections are collapsed at first. */
  _onSetFeedbackCategories(sections: FeedbackCategorySection[]): void {
    // Must hold the complete sections before any of them can be expanded, since the copies in the
    // state start without items.
    this.allData = sections;
    this.setState({ sections: sections.map((section) => ({ ...section, isShow: false, data: [] })) });
  }
}
