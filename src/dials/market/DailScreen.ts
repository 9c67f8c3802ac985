import type { Dynamics } from '../../app/context/dynamics';
import { showExpiredAccount } from '../../app/navigation/refreshSession';
import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { toastShort } from '../../app/widgets/toast';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { callCloud } from '../../cloud/callCloud';
import { endSession, isSessionEnded } from '../../cloud/endSession';
import { getErrorCode } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { isConnectedEvent } from '../../device/presence/connectTypes';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { ScreenModel } from '../../platform/ScreenModel';
import type { DialItem, DialSection } from '../faces/DialItem';
import { faceRegion, facesIn, isSecondModel, marketFace } from '../faces/faceRecords';
import { WatchFaces } from '../watch/WatchFaces';

export interface DailParams {
  userId: string;
  mac: string;
  pid: string;
  loginInfo: LoginInfo;
  /** Gets the faces of the watch when the market is left, or nothing when it never came so far. */
  callback?(faces?: DialItem[]): void;
  /** Set by the market for its header. */
  openSearch?(): void;
}

interface DailState {
  showLoading: boolean;
  /** The cloud's faces by their styles; nothing is shown before they are there, or could not be had. */
  styles: DialSection[] | undefined;
  isMarketMissing: boolean;
  /** Why there is nothing to show. */
  problem: TranslationKey | undefined;
  isDialSearchView: boolean;
}

/** The face market: what the watch has, the user's own picture, and everything that there is. */
export class DailScreen extends ScreenModel<DailState> {
  readonly faces: WatchFaces;
  /** The watch has come back since it was asked and may not have heard the question. */
  private isBack = false;

  constructor(
    private readonly navigation: ScreenNavigation<DailParams>,
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
  ) {
    super({
      showLoading: false,
      styles: undefined,
      isMarketMissing: false,
      problem: undefined,
      isDialSearchView: false,
    });
    const { mac, pid, userId } = navigation.params;
    this.faces = new WatchFaces(this, { mac, pid: String(pid), userId }, dynamics);
  }

  override onMount(): void {
    this.navigation.setParams({ openSearch: this.openSearch });
    void this.build();
    // Somebody may have opened the market while the watch was away.
    this.listen('ConnectEvent', (event) => {
      if (!isConnectedEvent(event)) return;
      this.isBack = true;
      if (!this.state.styles && !this.state.showLoading) void this.build();
    });
  }

  override onUnmount(): void {
    super.onUnmount();
    this.navigation.params.callback?.(this.state.styles && this.faces.state.faces);
  }

  openSearch = (): void => this.setState({ isDialSearchView: true });
  closeSearch = (): void => this.setState({ isDialSearchView: false });
  search = (resultTag: string): void => {
    this.closeSearch();
    this.navigation.navigate('DialsSearchResult', { faces: this.faces, resultTag });
  };

  openMine = (): void => this.navigation.navigate('MyDialScreen', { faces: this.faces });
  openEditor = (): void => this.navigation.navigate('CustomDial', { faces: this.faces });
  openStyle = (section: DialSection): void =>
    this.navigation.navigate('dialMoreScreen', { faces: this.faces, section });
  openFace = (dialItem: DialItem, related: DialItem[]): void =>
    this.navigation.navigate('dialDetailScreen', { faces: this.faces, dialItem, related });

  readonly build = async (): Promise<void> => {
    this.setState({ showLoading: true });
    this.isBack = false;
    const problem = await this.readWatch();
    if (problem && this.isBack && !this.isUnmounted) return this.build();
    this.setState({ problem });
    if (!problem) {
      const [styles] = await Promise.all([this.fetchStyles(), this.faces.fetchCustomFace()]);
      this.setState({ styles: styles ?? [], isMarketMissing: !styles });
    }
    this.setState({ showLoading: false });
  };

  /** The first model has the same faces for everybody: the market opens without it. */
  private async readWatch(): Promise<TranslationKey | undefined> {
    const { mac, pid } = this.faces.watch;
    if (!isSecondModel(pid)) {
      this.faces.read().catch((error) => log(error));
      return undefined;
    }
    if (!(await checkWatchConnection(mac))) return 'connect_device_tip';
    let problem: TranslationKey = 'device_gallery_error';
    try {
      await this.faces.read();
      problem = 'network_error';
      await this.faces.fetchRecords();
      return undefined;
    } catch (error) {
      log(error);
      toastShort(Strings(problem));
      return problem;
    }
  }

  private async fetchStyles(): Promise<DialSection[] | undefined> {
    const { pid } = this.faces.watch;
    const wish = { pid, region: faceRegion(this.dynamics.language.languageId) };
    try {
      const records = await callCloud(new VmWatchFetchAccess()._onGetAllDials, wish, facesIn);
      return inStyles(records, (record) => marketFace(record, pid, this.dynamics));
    } catch (error) {
      this.onMarketFailure(error);
      return undefined;
    }
  }

  private onMarketFailure(error: unknown): void {
    log(error);
    if (isSessionEnded('faceMarket', getErrorCode(error))) {
      endSession({ forgetLoginType: true });
      showExpiredAccount(this.navigation);
    } else {
      showError(error);
    }
  }
}

/** In the order in which each style comes up first. */
function inStyles(records: FaceRecord[], toFace: (record: FaceRecord) => DialItem): DialSection[] {
  const styles = new Map<string, DialItem[]>();
  for (const record of records) {
    const faces = styles.get(record.style) ?? [];
    styles.set(record.style, [...faces, toFace(record)]);
  }
  return [...styles].map(([title, data]) => ({ title, data }));
}

function log(error: unknown): void {
  ConsoleLog._onConsoleLog('DailScreen', String(error));
}
