import { ScreenModel } from './ScreenModel';
import { showToast } from './showToast';

/**
 * The base class of presenters. A presenter sends a screen's requests through models and passes the results to the
 * screen.
 */
export class BasePresenter {}

/** A screen model that leaves its requests to a presenter. */
export abstract class BaseView<
  State extends object,
  Presenter extends BasePresenter,
> extends ScreenModel<State> {
  readonly presenter = this.initPresenter();

  /**
   * Creates the presenter. It runs within the screen's constructor, so the presenter can store the screen but can't use
   * it yet.
   */
  protected abstract initPresenter(): Presenter | undefined;

  /** Shows the message as a toast. The code isn't used. */
  _onShowToast(_code: unknown, message: string): void {
    showToast(message);
  }

  /** Returns the presenter, or throws an error if the screen has none. */
  _onGetPresenter(): Presenter {
    if (this.presenter) return this.presenter;
    console.warn(`${this.constructor.name} has no presenter.`);
    throw new Error('Method not implemented.');
  }
}
