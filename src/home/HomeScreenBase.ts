import type { ScreenNavigation } from '../app/navigation/types';
import type { LoginInfo } from '../cloud/loginInfo';
import type { UserProfile } from '../cloud/userProfile';
import type { ConnectState } from '../device/ConnectDevicePresence';
import { ConsoleLog } from '../platform/ConsoleLog';
import { isDeepEqual } from '../platform/isDeepEqual';
import { ScreenModel } from '../platform/ScreenModel';
import { waitForForeground } from '../platform/waitForForeground';
import { createInitialHomeState, type HomeState } from './homeState';
import type { CardDataType } from './records/cardDataTypes';

export interface HomeParams {
  /** The phone's ID, from the login. */
  clientId?: string;
  connectState?: ConnectState;
  homeAddDevice?: () => void;
}

declare module '../app/navigation/types' {
  interface Routes {
    /** The tab navigator. It passes the params to its first tab, `home`. */
    Home: HomeParams;
    home: HomeParams;
  }
}

/**
 * The part of the home tab that its services use: the state, timers and listeners that end with the tab, the user, and
 * the watch whose records the cards show.
 */
export class HomeScreenBase extends ScreenModel<HomeState> {
  loginInfo: LoginInfo | undefined;
  userInfo: Partial<UserProfile> = {};
  /** Battery level of the watch in percent, or -1 if it isn't known yet. */
  battery = -1;

  constructor(
    readonly navigation: ScreenNavigation<HomeParams>,
    public languageId: string,
  ) {
    super(createInitialHomeState(navigation.getParam('clientId', '')));
  }

  /** Compares by content, because the watch and the cloud often send the same data again in new objects. */
  protected override hasChanged(newValue: unknown, previousValue: unknown): boolean {
    return !isDeepEqual(newValue, previousValue);
  }

  /** Whether the home tab has the focus. */
  get homeFlag(): boolean {
    return this.state.homeFlag;
  }

  set homeFlag(homeFlag: boolean) {
    this.setState({ homeFlag });
  }

  /** MAC address of the watch whose records the cards show. Empty if there is none. */
  get getCardDataDeviceId(): string {
    return this.state.cardWatchMac ?? '';
  }

  /** Resolves to the first state that meets the condition. */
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

  /**
   * Runs the action after a delay, or when the user returns if the app is in the background by then. The returned
   * function cancels it. Use this for attempts that are repeated without a limit: in the background, their timers would
   * keep the phone awake.
   */
  runInForegroundAfter(ms: number, action: () => void): () => void {
    let isCancelled = false;
    const cancelTimer = this.runAfter(ms, async () => {
      await waitForForeground();
      if (!isCancelled && !this.isUnmounted) action();
    });
    return () => {
      isCancelled = true;
      cancelTimer();
    };
  }

  /** Call when the cards show these data types, or when there is no such data. */
  finishLoading(dataTypes: readonly CardDataType[]): void {
    const loadingCardData = new Set(this.state.loadingCardData);
    for (const dataType of dataTypes) loadingCardData.delete(dataType);
    if (loadingCardData.size < this.state.loadingCardData.size) this.setState({ loadingCardData });
  }

  /** Shows (1) or hides (0) the firmware notice. */
  _onAnimStart(updateAnimateState: 0 | 1): void {
    if (updateAnimateState !== this.state.updateAnimateState) this.setState({ updateAnimateState });
  }

  /** Shows the state of the connection in the header. */
  _setNaviConnectStateTitle(connectState: ConnectState): void {
    this.setState({ connectState });
  }

  /** Shows the state of the connection in the header, unless the header shows one already. */
  showInitialConnectState(connectState: ConnectState): void {
    if (this.state.connectState === undefined) this._setNaviConnectStateTitle(connectState);
  }

  log(message: string): void {
    ConsoleLog._onConsoleLog('HomeScreen', message);
  }
}
