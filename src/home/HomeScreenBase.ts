import type { ScreenNavigation } from '../app/navigation/types';
import type { LoginInfo } from '../cloud/loginInfo';
import type { UserProfile } from '../cloud/userProfile';
import type { ConnectState } from '../device/ConnectDevicePresence';
import { ConsoleLog } from '../platform/ConsoleLog';
import { type Clock, systemClock } from '../platform/clock';
import { isDeepEqual } from '../platform/isDeepEqual';
import { ScreenModel } from '../platform/ScreenModel';
import { createInitialHomeState, type HomeState } from './homeState';
import type { CardDataType } from './records/cardDataTypes';

export interface HomeParams {
  /** The phone's identifier, from the login. */
  clientId?: string;
  connectState?: ConnectState;
  homeAddDevice?: () => void;
}

declare module '../app/navigation/types' {
  interface Routes {
    /** The tabs. Their first screen takes the params. */
    Home: HomeParams;
    home: HomeParams;
  }
}

/**
 * What the parts of the home tab share: the drawn state, timers and listeners that end with the tab, and
 * what is known of the user and of the watch whose records the cards show.
 */
export class HomeScreenBase extends ScreenModel<HomeState> {
  loginInfo: LoginInfo | undefined;
  userInfo: Partial<UserProfile> = {};
  /** Percent; -1 until the watch has told. */
  battery = -1;

  constructor(
    readonly navigation: ScreenNavigation<HomeParams>,
    public languageId: string,
    clock: Clock = systemClock,
  ) {
    super(createInitialHomeState(navigation.getParam('clientId', '')), clock);
  }

  /** Watch and cloud tell the same again and again, each time in new records. */
  protected override hasChanged(newValue: unknown, previousValue: unknown): boolean {
    return !isDeepEqual(newValue, previousValue);
  }

  /** The home tab is in front. */
  get homeFlag(): boolean {
    return this.state.homeFlag;
  }

  set homeFlag(homeFlag: boolean) {
    this.setState({ homeFlag });
  }

  /** The card watch's MAC address; empty while there is none. */
  get getCardDataDeviceId(): string {
    return this.state.cardWatchMac ?? '';
  }

  /** Resolves with the first state of which this is true. */
  waitForState(condition: (state: HomeState) => boolean): Promise<HomeState> {
    return new Promise((resolve) => {
      const checkState = (state: HomeState) => {
        if (!condition(state)) return;
        unsubscribe();
        resolve(state);
      };
      const unsubscribe = this.addCleanup(this.store.subscribe(checkState));
      checkState(this.state);
    });
  }

  /** It is known what there is for these cards. */
  finishLoading(dataTypes: readonly CardDataType[]): void {
    const loadingCardData = new Set(this.state.loadingCardData);
    for (const dataType of dataTypes) loadingCardData.delete(dataType);
    if (loadingCardData.size < this.state.loadingCardData.size) this.setState({ loadingCardData });
  }

  /** Shows (1) or hides (0) the firmware notice. */
  _onAnimStart(updateAnimateState: 0 | 1): void {
    if (updateAnimateState !== this.state.updateAnimateState) this.setState({ updateAnimateState });
  }

  /** The header tells the state of the connection. */
  _setNaviConnectStateTitle(connectState: ConnectState): void {
    this.navigation.setParams({ connectState });
  }

  /** What the header says until the connection changes. */
  showInitialConnectState(connectState: ConnectState): void {
    if (this.navigation.params.connectState === undefined) this._setNaviConnectStateTitle(connectState);
  }

  log(message: string): void {
    ConsoleLog._onConsoleLog('HomeScreen', message);
  }
}
