import { toastShort } from '../../../app/widgets/toast';
import { Strings } from '../../../i18n/lookup';
import type { TranslationKey } from '../../../i18n/registers';
import { log, type ModelCallback, RNType } from '../../../platform/BaseModel';
import { BasePresenter } from '../../../platform/BaseView';
import { RNDeviceManagerModel } from '../../../platform/RNDeviceManagerModel';
import { DEFAULT_TIMEOUT_MS } from '../../../platform/withTimeout';

export interface WidgetsView {
  /** Shows or hides the loading indicator, then calls `then`. */
  _onShowOrHiddenLoadingDialog(show: boolean, then?: () => void): void;
  /** Receives the IDs of the widgets on the watch, in their order. */
  _onSetCardListDataIds(ids: readonly string[]): void;
  /** Closes the screen. */
  _onNavBack(): void;
  runAfter(ms: number, action: () => void): () => void;
}

const READ_TIMEOUT_MS = 10_000;
/**
 * When a request fails, the loading indicator stays at least this long. If it only flashed, it would look like a bug.
 */
const MIN_LOADING_MS = 500;

/** Reads the widgets of the watch, and saves them there. */
export class WidgetsPresenter extends BasePresenter {
  private readonly model = new RNDeviceManagerModel('WidgetsScreen');
  private cancelTimeout = () => {};

  constructor(private readonly view: WidgetsView) {
    super();
  }

  /** Requests the widgets of the watch. */
  _onGetCardInfo(mac: string): void {
    this.showLoading(READ_TIMEOUT_MS, 'sync_alarm_fail');
    this.model._onGetCardInfo(mac, this.appRNManagerCallback);
  }

  /** Sends the widgets to the watch. `widgetIds` contains their IDs, separated by commas. */
  _onSetCardInfo(mac: string, widgetIds: string, flag = true, widgetCount = 10): void {
    this.showLoading(DEFAULT_TIMEOUT_MS, 'set_fail');
    this.model._onSetCardInfo(mac, widgetIds, flag, widgetCount, this.appRNManagerCallback);
  }

  private showLoading(timeoutMs: number, errorKey: TranslationKey): void {
    this.view._onShowOrHiddenLoadingDialog(true);
    this.cancelTimeout = this.view.runAfter(timeoutMs, () => {
      log('WidgetsPresenter', 'the watch did not respond');
      this.showFailure(errorKey);
    });
  }

  private readonly appRNManagerCallback: ModelCallback<RNType> = {
    onSuccess: (_screen, type, response) => {
      log('WidgetsPresenter', `${RNType[type]}: ${response}`);
      this.cancelTimeout();
      if (type === RNType.CardGet) {
        this.view._onShowOrHiddenLoadingDialog(false, () => this.handleWidgetList(String(response)));
      } else {
        this.view._onShowOrHiddenLoadingDialog(false, () => {
          toastShort(Strings('set_success'));
          this.view._onNavBack();
        });
      }
    },
    onFailed: (_screen, type, error) => {
      log('WidgetsPresenter', `${RNType[type]} failed: ${error}`);
      this.cancelTimeout();
      const errorKey = type === RNType.CardGet ? 'sync_alarm_fail' : 'set_fail';
      this.view.runAfter(MIN_LOADING_MS, () => this.showFailure(errorKey));
    },
  };

  private handleWidgetList(response: string): void {
    const fields = response.split(':');
    if (fields.length === 4) this.view._onSetCardListDataIds((fields[3] ?? '').split(','));
  }

  private showFailure(errorKey: TranslationKey): void {
    this.view._onShowOrHiddenLoadingDialog(false, () => toastShort(Strings(errorKey)));
  }
}
