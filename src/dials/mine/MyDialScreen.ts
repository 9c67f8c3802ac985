import type { Dynamics } from '../../app/context/dynamics';
import type { ScreenNavigation } from '../../app/navigation/types';
import { getErrorMessage, showError } from '../../app/widgets/showError';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { ScreenModel } from '../../platform/ScreenModel';
import { CUSTOM_DIAL_ID, type DialItem, isSameFace, isStoreFace } from '../faces/DialItem';
import { getStoreRegion, getValidRecords, isSecondModel, toStoreFace } from '../faces/faceRecords';
import type { WatchFaces } from '../watch/WatchFaces';

export interface MyDialParams {
  faces: WatchFaces;
}

interface MyDialState {
  /**
   * Only for the first watch model: the store's watch faces in the user's account. The one on the watch comes first.
   */
  downloaded: DialItem[];
}

const cloud = new VmWatchFetchAccess();

/** Shows the watch faces on the watch. For the first watch model, it also shows others in the user's account. */
export class MyDialScreen extends ScreenModel<MyDialState> {
  readonly faces: WatchFaces;

  constructor(
    private readonly navigation: ScreenNavigation<MyDialParams>,
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
  ) {
    super({ downloaded: [] });
    this.faces = navigation.params.faces;
  }

  override onMount(): void {
    const focusSubscription = this.navigation.addListener('didFocus', () => this.refresh());
    this.addCleanup(() => focusSubscription.remove());
  }

  openFace = (dialItem: DialItem): void => {
    const { faces, navigation } = this;
    if (isSameFace(dialItem.id, CUSTOM_DIAL_ID)) {
      navigation.navigate('CustomDial', { faces });
    } else {
      const related = isStoreFace(dialItem) ? [] : this.allFaces;
      navigation.navigate('dialDetailScreen', { faces, dialItem, related });
    }
  };

  /** All watch faces in the order in which they are shown. */
  get allFaces(): DialItem[] {
    const { faces, customFace } = this.faces.state;
    if (isSecondModel(this.faces.watch.pid)) return faces;
    return [...faces, { ...customFace, id: CUSTOM_DIAL_ID }, ...this.state.downloaded];
  }

  private async refresh(): Promise<void> {
    const { mac, pid } = this.faces.watch;
    if (await checkWatchConnection(mac)) await this.faces.readFromWatch().catch(() => {});
    if (!isSecondModel(pid)) await this.loadDownloadedFaces();
  }

  private async loadDownloadedFaces(): Promise<void> {
    const installedFaces = await this.requestInstalledStoreFaces();
    const { pid } = this.faces.watch;
    const params = { pid, region: this.region };
    const accountFaces = await callCloud(cloud._onGetMyDials, params, (data) =>
      getValidRecords(data).map((record) => toStoreFace(record, pid, this.dynamics)),
    ).catch((error) => {
      showError(error);
      return this.state.downloaded;
    });
    const otherFaces = accountFaces.filter(
      ({ id }) => !installedFaces.some((face) => isSameFace(face.id, id)),
    );
    this.setState({ downloaded: [...installedFaces, ...otherFaces] });
  }

  /** Requests the details of the store's watch face on the watch. The list is empty if there is none. */
  private async requestInstalledStoreFaces(): Promise<DialItem[]> {
    const { state, watch } = this.faces;
    const id = state.ids.find((installedId) => isStoreFace({ id: installedId }));
    if (!id) return [];
    try {
      const record = await callCloud(cloud._onGetDialDetail, { id, pid: watch.pid, region: this.region });
      return record ? [toStoreFace(record, watch.pid, this.dynamics)] : [];
    } catch (error) {
      toastShort(`获取我的表盘失败：${getErrorMessage(error)}`);
      return [];
    }
  }

  private get region() {
    return getStoreRegion(this.dynamics.language.languageId);
  }
}
