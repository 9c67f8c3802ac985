import type { ScreenNavigation } from '../../app/navigation/types';
import { type BasePresenter, BaseView } from '../../platform/BaseView';

/**
 * Base class of screens that let the user select an option. When the user goes back, the screen passes the last
 * selected option to `onSelect`, or an empty object if the user has never selected one.
 */
export abstract class OptionPickerScreen<
  Option extends object,
  State extends object,
  Presenter extends BasePresenter = BasePresenter,
> extends BaseView<State, Presenter> {
  protected selectedOption: Partial<Option> = {};

  constructor(
    state: State,
    private readonly pickerNavigation: Pick<ScreenNavigation, 'setParams' | 'pop'>,
    private readonly onSelect: ((option: Partial<Option>) => void) | undefined,
  ) {
    super(state);
  }

  override onMount(): void {
    this.pickerNavigation.setParams({ back: this._editBack });
  }

  /** Closes the screen, and passes the last selected option to the previous one. */
  _editBack = (): void => {
    this.onSelect?.(this.selectedOption);
    this.pickerNavigation.pop();
  };
}
