import type { ScreenNavigation } from '../app/navigation/types';
import type { LoginInfo } from '../cloud/loginInfo';
import type { UserProfile } from '../cloud/userProfile';
import type { ConnectState } from '../device/ConnectDevicePresence';
import { ConsoleLog } from '../platform/ConsoleLog';
import { type Clock, systemClock } from '../platform/clock';
import { isDeepEqual } from '../platform/isDeepEqual';
import { ScreenModel } from '../platform/ScreenModel';
import { type HomeState, initialHomeState } from './homeState';
import type { HomeList } from './records/cardFunctions';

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
export class HomeCore extends ScreenModel<HomeState> {
  loginInfo: LoginInfo | undefined;
  userInfo: Partial<UserProfile> = {};
  /** Percent; -1 until the watch has told. */
  battery = -1;

  constructor(
    readonly navigation: ScreenNavigation<HomeParams>,
    public languageId: string,
    clock: Clock = systemClock,
  ) {
    super(initialHomeState(navigation.getParam('clientId', '')), clock);
  }

  /** Watch and cloud tell the same again and again, each time in new records. */
  protected override hasChanged(value: unknown, known: unknown): boolean {
    return !isDeepEqual(value, known);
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
    return this.state.cardWatch ?? '';
  }

  /** Resolves with the first state of which this is true. */
  when(isTrue: (state: HomeState) => boolean): Promise<HomeState> {
    return new Promise((resolve) => {
      const look = (state: HomeState) => {
        if (!isTrue(state)) return;
        leave();
        resolve(state);
      };
      const leave = this.addCleanup(this.store.subscribe(look));
      look(this.state);
    });
  }

  /** It is known what there is for these cards. */
  endWaiting(lists: readonly HomeList[]): void {
    const awaited = new Set(this.state.awaited);
    for (const list of lists) awaited.delete(list);
    if (awaited.size < this.state.awaited.size) this.setState({ awaited });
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
  tellFirstState(connectState: ConnectState): void {
    if (this.navigation.params.connectState === undefined) this._setNaviConnectStateTitle(connectState);
  }

  log(message: string): void {
    ConsoleLog._onConsoleLog('HomeScreen', message);
  }
}
