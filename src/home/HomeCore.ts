import type { ScreenNavigation } from '../app/navigation/types';
import type { LoginInfo } from '../cloud/loginInfo';
import type { UserProfile } from '../cloud/userProfile';
import type { ConnectState } from '../device/ConnectDevicePresence';
import { ConsoleLog } from '../platform/ConsoleLog';
import { type Clock, systemClock } from '../platform/clock';
import { ScreenModel } from '../platform/ScreenModel';
import { type HomeState, initialHomeState } from './homeState';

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

/** A watch that no account has, so that the first choice of a card watch always counts as a change. */
const NO_WATCH = '00000000';

/**
 * What the parts of the home tab share: the drawn state, timers and listeners that end with the tab, and
 * what is known of the user and of the watch whose records the cards show.
 */
export class HomeCore extends ScreenModel<HomeState> {
  loginInfo: LoginInfo | undefined;
  userInfo: Partial<UserProfile> = {};
  /** The card watch: the MAC address, in lower case, of the watch whose records the cards show. */
  getCardDataDeviceId = NO_WATCH;
  /** The day, as "YYYY-MM-DD", on which all cards were last asked for at the cloud; empty before. */
  getServerDataRefreshDate = '';
  /** Scores of the six days before today, in thousandths of a point. */
  lastSixDayVitalityScore = 0;
  /** Training load of the last seven days, as the cloud last told it. */
  tranloadValue = 0;
  /** Percent; -1 until the watch has told. */
  battery = -1;

  constructor(
    readonly navigation: ScreenNavigation<HomeParams>,
    public languageId: string,
    clock: Clock = systemClock,
  ) {
    super(initialHomeState(navigation.getParam('clientId', '')), clock);
  }

  /** The home tab is in front. */
  get homeFlag(): boolean {
    return this.state.homeFlag;
  }

  set homeFlag(homeFlag: boolean) {
    this.setState({ homeFlag });
  }

  /** Shows (1) or hides (0) the firmware notice. */
  _onAnimStart(updateAnimateState: 0 | 1): void {
    if (updateAnimateState !== this.state.updateAnimateState) this.setState({ updateAnimateState });
  }

  /** The header tells the state of the connection. */
  _setNaviConnectStateTitle(connectState: ConnectState): void {
    this.navigation.setParams({ connectState });
  }

  log(message: string): void {
    ConsoleLog._onConsoleLog('HomeScreen', message);
  }
}
