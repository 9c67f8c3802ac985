import { toastShort } from '../../../app/widgets/toast';
import { Strings } from '../../../i18n/lookup';
import type { TranslationKey } from '../../../i18n/registers';
import { log, type ModelCallback, RNType } from '../../../platform/BaseModel';
import { BasePresenter } from '../../../platform/BaseView';
import { RNDeviceManagerModel } from '../../../platform/RNDeviceManagerModel';
import { DEFAULT_TIMEOUT_MS } from '../../../platform/withTimeout';

export interface WidgetsView {
  _onShowOrHiddenLoadingDialog(show: boolean, then?: () => void): void;
  _onSetCardListDataIds(ids: readonly string[]): void;
  _onNavBack(): void;
  runAfter(ms: number, action: () => void): () => void;
}

const LONGEST_READING_MS = 10_000;
/** A waiting card that flashes by looks like a fault. */
const SHORTEST_WAIT = 500;

/** Reads the widgets of the watch, and writes them. */
export class WidgetsPresenter extends BasePresenter {
  private readonly model = new RNDeviceManagerModel('WidgetsScreen');
  private stopWaiting = () => {};

  constructor(private readonly view: WidgetsView) {
    super();
  }

  _onGetCardInfo(mac: string): void {
    this.wait(LONGEST_READING_MS, 'sync_alarm_fail');
    this.model._onGetCardInfo(mac, this.appRNManagerCallback);
  }

  _onSetCardInfo(mac: string, info: string, flag = true, count = 10): void {
    this.wait(DEFAULT_TIMEOUT_MS, 'set_fail');
    this.model._onSetCardInfo(mac, info, flag, count, this.appRNManagerCallback);
  }

  private wait(longestMs: number, reason: TranslationKey): void {
    this.view._onShowOrHiddenLoadingDialog(true);
    this.stopWaiting = this.view.runAfter(longestMs, () => {
      log('WidgetsPresenter', 'the watch did not answer');
      this.fail(reason);
    });
  }

  private readonly appRNManagerCallback: ModelCallback<RNType> = {
    onSuccess: (_screen, type, answer) => {
      log('WidgetsPresenter', `${RNType[type]}: ${answer}`);
      this.stopWaiting();
      if (type === RNType.CardGet) {
        this.view._onShowOrHiddenLoadingDialog(false, () => this.take(String(answer)));
      } else {
        this.view._onShowOrHiddenLoadingDialog(false, () => {
          toastShort(Strings('set_success'));
          this.view._onNavBack();
        });
      }
    },
    onFailed: (_screen, type, error) => {
      log('WidgetsPresenter', `${RNType[type]} failed: ${error}`);
      this.stopWaiting();
      const reason = type === RNType.CardGet ? 'sync_alarm_fail' : 'set_fail';
      this.view.runAfter(SHORTEST_WAIT, () => this.fail(reason));
    },
  };

  private take(answer: string): void {
    const fields = answer.split(':');
    if (fields.length === 4) this.view._onSetCardListDataIds((fields[3] ?? '').split(','));
  }

  private fail(reason: TranslationKey): void {
    this.view._onShowOrHiddenLoadingDialog(false, () => toastShort(Strings(reason)));
  }
}
