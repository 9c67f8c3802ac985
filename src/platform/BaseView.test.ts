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

it('gives a screen its presenter, which can speak through the screen', () => {
  const toastHandler = jest.fn();
  setToastHandler(toastHandler);
  const screen = new CardScreen({});
  screen._onGetPresenter().fail();
  expect(toastHandler).toHaveBeenCalledWith('No cards');
  expect(screen._onGetPresenter()).toBe(screen.presenter);
});

it('refuses to go on without a presenter', () => {
  jest.spyOn(console, 'warn').mockImplementation();
  expect(() => new UnfinishedScreen({})._onGetPresenter()).toThrow('Method not implemented.');
});
