import type { Dynamics } from '../../app/context/dynamics';
import { showSessionExpired } from '../../app/navigation/refreshSession';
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
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { isConnectedEvent } from '../../device/presence/connectTypes';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { ScreenModel } from '../../platform/ScreenModel';
import type { DialItem, DialSection } from '../faces/DialItem';
import { getFaceLanguage, getValidRecords, toStoreFace } from '../faces/faceRecords';
import { WatchFaces } from '../watch/WatchFaces';

export interface DailParams {
  userId: string;
  mac: string;
  pid: string;
  loginInfo: LoginInfo;
  /** Called with the watch faces on the watch when the store closes, or without an argument if it never loaded. */
  callback?(faces?: DialItem[]): void;
  /** Set by the screen itself, for the button in its header. */
  openSearch?(): void;
}

interface DailState {
  showLoading: boolean;
  /** The store's watch faces by style. Undefined until they are loaded. */
  sections: DialSection[] | undefined;
  isStoreUnavailable: boolean;
  /** Translation key of the reason why nothing can be shown. */
  errorKey: TranslationKey | undefined;
  isDialSearchView: boolean;
}

/** The store for watch faces. It also shows those on the watch, and the user's custom watch face. */
export class DailScreen extends ScreenModel<DailState> {
  readonly watchFaces: WatchFaces;

  constructor(
    private readonly navigation: ScreenNavigation<DailParams>,
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
  ) {
    super({
      showLoading: false,
      sections: undefined,
      isStoreUnavailable: false,
      errorKey: undefined,
      isDialSearchView: false,
    });
    const { mac, pid, userId } = navigation.params;
    this.watchFaces = new WatchFaces(this, { mac, pid: String(pid), userId }, dynamics);
  }

  override onMount(): void {
    this.navigation.setParams({ openSearch: this.openSearch });
    void this.loadStore();
    // The watch may have been disconnected when the store was opened.
    this.listen('ConnectEvent', (event) => {
      if (isConnectedEvent(event) && !this.state.sections && !this.state.showLoading) void this.loadStore();
    });
  }

  override onUnmount(): void {
    super.onUnmount();
    this.navigation.params.callback?.(this.state.sections && this.watchFaces.state.faces);
  }

  openSearch = (): void => this.setState({ isDialSearchView: true });
  closeSearch = (): void => this.setState({ isDialSearchView: false });
  search = (resultTag: string): void => {
    this.closeSearch();
    this.navigation.navigate('DialsSearchResult', { watchFaces: this.watchFaces, resultTag });
  };

  openMyFaces = (): void => this.navigation.navigate('MyDialScreen', { watchFaces: this.watchFaces });
  openCustomFaceEditor = (): void => this.navigation.navigate('CustomDial', { watchFaces: this.watchFaces });
  openSection = (section: DialSection): void =>
    this.navigation.navigate('dialMoreScreen', { watchFaces: this.watchFaces, section });
  openFace = (dialItem: DialItem, relatedFaces: DialItem[]): void =>
    this.navigation.navigate('dialDetailScreen', { watchFaces: this.watchFaces, dialItem, relatedFaces });

  readonly loadStore = async (): Promise<void> => {
    this.setState({ showLoading: true });
    const errorKey = await this.loadInstalledFaces();
    this.setState({ errorKey });
    if (!errorKey) {
      const [sections] = await Promise.all([this.requestSections(), this.watchFaces.syncCustomFace()]);
      this.setState({ sections: sections ?? [], isStoreUnavailable: !sections });
    }
    this.setState({ showLoading: false });
  };

  /**
   * Returns the translation key of the error if the watch faces on the watch can't be loaded. The store also works
   * without the first watch model, which has the same watch faces for all users.
   */
  private async loadInstalledFaces(): Promise<TranslationKey | undefined> {
    const { mac, pid } = this.watchFaces.watch;
    if (!isSecondWatchModel(pid)) {
      this.watchFaces.readFromWatch().catch((error) => log(error));
      return undefined;
    }
    if (!(await checkWatchConnection(mac))) return 'connect_device_tip';
    let errorKey: TranslationKey = 'device_gallery_error';
    try {
      await this.watchFaces.readFromWatch();
      errorKey = 'network_error';
      await this.watchFaces.requestFaceDetails();
      return undefined;
    } catch (error) {
      log(error);
      toastShort(Strings(errorKey));
      return errorKey;
    }
  }

  private async requestSections(): Promise<DialSection[] | undefined> {
    const { pid } = this.watchFaces.watch;
    const params = { pid, region: getFaceLanguage(this.dynamics.language.languageId) };
    try {
      const records = await callCloud(new VmWatchFetchAccess()._onGetAllDials, params, getValidRecords);
      return groupByStyle(records, (record) => toStoreFace(record, pid, this.dynamics));
    } catch (error) {
      this.handleStoreError(error);
      return undefined;
    }
  }

  private handleStoreError(error: unknown): void {
    log(error);
    if (isSessionEnded('faceStore', getErrorCode(error))) {
      endSession({ forgetLoginType: true });
      showSessionExpired(this.navigation);
    } else {
      showError(error);
    }
  }
}

/** Groups watch faces by style, in the order in which the styles first appear. */
function groupByStyle(records: FaceRecord[], toFace: (record: FaceRecord) => DialItem): DialSection[] {
  const facesByStyle = new Map<string, DialItem[]>();
  for (const record of records) {
    const faces = facesByStyle.get(record.style) ?? [];
    facesByStyle.set(record.style, [...faces, toFace(record)]);
  }
  return [...facesByStyle].map(([title, data]) => ({ title, data }));
}

function log(error: unknown): void {
  ConsoleLog._onConsoleLog('DailScreen', String(error));
}
