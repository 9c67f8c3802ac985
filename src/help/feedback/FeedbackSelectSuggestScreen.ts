import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { ChoicePicker } from './ChoicePicker';
import { type FeedbackSuggestBean, markOnly, suggestions } from './choices';

export interface SelectSuggestParams {
  loginInfo?: LoginInfo;
  onChooseSuggestFun?: (suggestion: Partial<FeedbackSuggestBean>) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    feedbackSelectSuggestScreen: SelectSuggestParams;
  }
}

/** What a suggestion is about. */
export class FeedbackSelectSuggestScreen extends ChoicePicker<
  FeedbackSuggestBean,
  { suggestions: FeedbackSuggestBean[] }
> {
  constructor(navigation: ScreenNavigation<SelectSuggestParams>) {
    super({ suggestions: suggestions() }, navigation, navigation.params.onChooseSuggestFun);
  }

  protected initPresenter() {
    return undefined;
  }

  choose = (suggestion: FeedbackSuggestBean): void => {
    this.choice = suggestion;
    this.setState({ suggestions: markOnly(this.state.suggestions, suggestion) });
  };
}
