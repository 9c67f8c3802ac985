/*
 * Loads the products from the helpdesk when the screen mounts, and lets the user mark one of them.
 * The screen asks its presenter to load, the presenter passes the request on to the model, and the
 * answer returns through the callback into the state, either as a list or as a failure. The marked
 * product is also kept in the base class, which hands it to the callback from the params when the
 * user goes back.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import UrlUtils, { feedbackBaseURL } from '../../cloud/UrlUtils';
import { BaseModel, type ModelCallback, RequestType } from '../../platform/BaseModel';
import { BasePresenter } from '../../platform/BaseView';
import { callHelpdesk, reportResult } from '../helpdesk';
import { _onParseDeviceList, type FeedbackDeviceBean, selectOnly } from './feedbackOptions';
import { OptionPickerScreen } from './OptionPickerScreen';

export interface SelectDeviceParams {
  loginInfo?: LoginInfo;
  onChooseDeviceFun?: (device: Partial<FeedbackDeviceBean>) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    feedbackSelectDeviceScreen: SelectDeviceParams;
  }
}

class FeedbackSelectDeviceModel extends BaseModel {
  /** Requests the products. */
  _getFeedbackDevices(callback: ModelCallback<RequestType>): void {
    const responsePromise = callHelpdesk(feedbackBaseURL + UrlUtils._getFeedbackProducts());
    reportResult(callback, this.currentScreen, RequestType.FEEDBACKDEVICE, responsePromise);
  }
}

class FeedbackSelectDevicePresenter extends BasePresenter {
  private readonly selectDeviceModel: FeedbackSelectDeviceModel;

  constructor(private readonly view: FeedbackSelectDeviceScreen) {
    super();
    this.selectDeviceModel = new FeedbackSelectDeviceModel(view.constructor.name);
  }

  /** Loads the products and shows them. */
  _onGetFeedbackDevices(): void {
    this.view._onShowOrHiddenLoadingDialog(true);
    this.selectDeviceModel._getFeedbackDevices({
      // An answer without data counts as an empty list. The cast checks nothing at runtime, so
      // parsing relies on the helpdesk's answer having the expected shape.
      onSuccess: (_screen, _type, _code, data) =>
        this.showDevices(_onParseDeviceList((data ?? []) as Parameters<typeof _onParseDeviceList>[0])),
      onFailed: () => this.view.setState({ hasFailed: true, loading: false }),
    });
  }

  private showDevices(devices: FeedbackDeviceBean[]): void {
    // The list is set before the overlay disappears, so the overlay doesn't uncover an outdated
    // list.
    this.view._onSetFeedbackDevices(devices);
    this.view._onShowOrHiddenLoadingDialog(false);
  }
}

interface SelectDeviceState {
  devices: FeedbackDeviceBean[];
  loading: boolean;
  hasFailed: boolean;
}

/** Lets the user select the product that the feedback is about. */
export class FeedbackSelectDeviceScreen extends OptionPickerScreen<
  FeedbackDeviceBean,
  SelectDeviceState,
  FeedbackSelectDevicePresenter
> {
  constructor(navigation: ScreenNavigation<SelectDeviceParams>) {
    super({ devices: [], loading: false, hasFailed: false }, navigation, navigation.params.onChooseDeviceFun);
  }

  protected initPresenter() {
    return new FeedbackSelectDevicePresenter(this);
  }

  override onMount(): void {
    // The base class registers the back handler here. Without this call, going back wouldn't pass
    // on the selected product.
    super.onMount();
    this.loadDevices();
  }

  loadDevices = (): void => {
    // Clears an earlier failure, because this method also serves to try again.
    this.setState({ hasFailed: false });
    this._onGetPresenter()._onGetFeedbackDevices();
  };

  selectDevice = (device: FeedbackDeviceBean): void => {
    // Kept apart from the list, because the base class passes on this field and doesn't look at
    // the marks in the state.
    this.selectedOption = device;
    this.setState({ devices: selectOnly(this.state.devices, device) });
  };

  /** Shows or hides the loading overlay. */
  _onShowOrHiddenLoadingDialog(loading: boolean): void {
    this.setState({ loading });
  }

  _onSetFeedbackDevices(devices: FeedbackDeviceBean[]): void {
    this.setState({ devices });
  }
}
