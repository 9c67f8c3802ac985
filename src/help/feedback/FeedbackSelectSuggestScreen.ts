/*
 * Offers the topics of a suggestion and remembers the one that the user tapped last. The topics
 * are available as soon as the screen is constructed, so there is no request and no loading or
 * failure state. The base class returns the selection to the form.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { type FeedbackSuggestBean, getSuggestions, selectOnly } from './feedbackOptions';
import { OptionPickerScreen } from './OptionPickerScreen';

export interface SelectSuggestParams {
  loginInfo?: LoginInfo;
  onChooseSuggestFun?: (suggestion: Partial<FeedbackSuggestBean>) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    feedbackSelectSuggestScreen: SelectSuggestParams;
  }
}

/** Lets the user select the topic of a suggestion. */
export class FeedbackSelectSuggestScreen extends OptionPickerScreen<
  FeedbackSuggestBean,
  { suggestions: FeedbackSuggestBean[] }
> {
  constructor(navigation: ScreenNavigation<SelectSuggestParams>) {
    super({ suggestions: getSuggestions() }, navigation, navigation.params.onChooseSuggestFun);
  }

  protected initPresenter() {
    // Without a request there is nothing for a presenter to do.
    return undefined;
  }

  selectSuggestion = (suggestion: FeedbackSuggestBean): void => {
    this.selectedOption = suggestion;
    this.setState({ suggestions: selectOnly(this.state.suggestions, suggestion) });
  };
}
