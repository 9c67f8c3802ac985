/*
 * Tests that a screen creates its presenter on construction, that the presenter can show toasts
 * through the screen, and that asking for a missing presenter throws an error.
 */
import { BasePresenter, BaseView } from './BaseView';
import { setToastHandler } from './showToast';

class CardPresenter extends BasePresenter {
  constructor(private readonly view: CardScreen) {
    super();
  }

  fail(): void {
    this.view._onShowToast(500, 'No cards');
  }
}

class CardScreen extends BaseView<object, CardPresenter> {
  protected initPresenter() {
    return new CardPresenter(this);
  }
}

class UnfinishedScreen extends BaseView<object, BasePresenter> {
  protected initPresenter() {
    return undefined;
  }
}

it("creates the screen's presenter, which can show messages through the screen", () => {
  const toastHandler = jest.fn();
  setToastHandler(toastHandler);
  const screen = new CardScreen({});
  screen._onGetPresenter().fail();
  // The code 500 is dropped on the way, so the handler gets the text alone.
  expect(toastHandler).toHaveBeenCalledWith('No cards');
  expect(screen._onGetPresenter()).toBe(screen.presenter);
});

it('throws an error if a screen has no presenter', () => {
  // Keeps the warning that precedes the error out of the test output.
  jest.spyOn(console, 'warn').mockImplementation();
  expect(() => new UnfinishedScreen({})._onGetPresenter()).toThrow('Method not implemented.');
});
