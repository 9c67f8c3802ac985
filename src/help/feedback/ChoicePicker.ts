import type { ScreenNavigation } from '../../app/navigation/types';
import { type BasePresenter, BaseView } from '../../platform/BaseView';

/** A page that hands the row marked last to whoever opened it, or an empty record when none was. */
export abstract class ChoicePicker<
  Choice extends object,
  State extends object,
  Presenter extends BasePresenter = BasePresenter,
> extends BaseView<State, Presenter> {
  protected choice: Partial<Choice> = {};

  constructor(
    state: State,
    private readonly page: Pick<ScreenNavigation, 'setParams' | 'pop'>,
    private readonly onChoose: ((choice: Partial<Choice>) => void) | undefined,
  ) {
    super(state);
  }

  override onMount(): void {
    this.page.setParams({ back: this._editBack });
  }

  _editBack = (): void => {
    this.onChoose?.(this.choice);
    this.page.pop();
  };
}
