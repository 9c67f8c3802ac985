import { ScreenModel } from './ScreenModel';
import { showToast } from './showToast';

/** Stands between a screen and its models. Each keeps the screen that it serves, and has its own members. */
export class BasePresenter {}

/** A screen whose requests are made and answered by a presenter. */
export abstract class BaseView<
  State extends object,
  Presenter extends BasePresenter,
> extends ScreenModel<State> {
  readonly presenter = this.initPresenter();

  /** Runs while the screen is still being made: the presenter may keep the screen, but not use it yet. */
  protected abstract initPresenter(): Presenter | undefined;

  _onShowToast(_code: unknown, message: string): void {
    showToast(message);
  }

  _onGetPresenter(): Presenter {
    if (this.presenter) return this.presenter;
    console.warn(`${this.constructor.name} has no presenter.`);
    throw new Error('Method not implemented.');
  }
}
