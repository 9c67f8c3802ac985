/*
 * Puts together the list of faces that the user has, whenever the screen gets the focus. It first
 * reads the watch into the shared WatchFaces, then, for the first model, asks the cloud for the
 * store face on the watch and for the faces in the account, and merges the two answers. The
 * screen's own state holds just that merged part; allFaces joins it with what WatchFaces knows.
 */
import type { Dynamics } from '../../app/context/dynamics';
import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { ScreenModel } from '../../platform/ScreenModel';
import { CUSTOM_DIAL_ID, type DialItem, isSameFace, isStoreFace } from '../faces/DialItem';
import { getFaceLanguage, getValidRecords, toStoreFace } from '../faces/faceRecords';
import type { WatchFaces } from '../watch/WatchFaces';

export interface MyDialParams {
  watchFaces: WatchFaces;
}

interface MyDialState {
  /**
   * Only for the first watch model: the store's watch faces in the user's account. The one on the watch comes first.
   */
  downloadedFaces: DialItem[];
}

const cloud = new VmWatchFetchAccess();

/** Shows the watch faces on the watch. For the first watch model, it also shows others in the user's account. */
export class MyDialScreen extends ScreenModel<MyDialState> {
  readonly watchFaces: WatchFaces;

  constructor(
    private readonly navigation: ScreenNavigation<MyDialParams>,
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
  ) {
    super({ downloadedFaces: [] });
    this.watchFaces = navigation.params.watchFaces;
  }

  override onMount(): void {
    // Focus is used instead of mounting, so the list is also refreshed when the user comes back
    // from a face or from the editor.
    const focusSubscription = this.navigation.addListener('didFocus', () => this.refreshFaces());
    this.addCleanup(() => focusSubscription.remove());
  }

  openFace = (dialItem: DialItem): void => {
    const { watchFaces, navigation } = this;
    if (isSameFace(dialItem.id, CUSTOM_DIAL_ID)) {
      navigation.navigate('CustomDial', { watchFaces });
    } else {
      // Built-in faces take the whole list along, including the store's; a store face is opened
      // with an empty one.
      const relatedFaces = isStoreFace(dialItem) ? [] : this.allFaces;
      navigation.navigate('dialDetailScreen', { watchFaces, dialItem, relatedFaces });
    }
  };

  /** All watch faces in the order in which they are shown. */
  get allFaces(): DialItem[] {
    const { faces, customFace } = this.watchFaces.state;
    // The custom face isn't added here, because the second model has it in its own list, at the
    // place where the watch keeps it.
    if (isSecondWatchModel(this.watchFaces.watch.pid)) return faces;
    return [...faces, customFace, ...this.state.downloadedFaces];
  }

  private async refreshFaces(): Promise<void> {
    const { mac, pid } = this.watchFaces.watch;
    // The read must come first, since the installed store face is looked up in the IDs of
    // WatchFaces. If the watch is away or the read fails, the last known faces are used.
    if (await checkWatchConnection(mac)) await this.watchFaces.readFromWatch().catch(() => {});
    if (!isSecondWatchModel(pid)) await this.loadDownloadedFaces();
  }

  private async loadDownloadedFaces(): Promise<void> {
    // Never rejects: a failure gives an empty list, and the account's faces are still requested.
    const installedFaces = await this.requestInstalledStoreFaces();
    const { pid } = this.watchFaces.watch;
    const params = { pid, region: this.faceLanguage };
    const accountFaces = await callCloud(cloud._onGetMyDials, params, (data) =>
      getValidRecords(data).map((record) => toStoreFace(record, pid, this.dynamics)),
    ).catch((error) => {
      // Keeps the faces from the previous load, so a failed refresh doesn't empty the list.
      showError(error);
      return this.state.downloadedFaces;
    });
    // The installed face is usually in the account too. With 120 installed and 119 and 120 in the
    // account, 120 is dropped here and the result is 120, 119.
    const otherFaces = accountFaces.filter(
      ({ id }) => !installedFaces.some((face) => isSameFace(face.id, id)),
    );
    this.setState({ downloadedFaces: [...installedFaces, ...otherFaces] });
  }

  /** Requests the details of the store's watch face on the watch. The list is empty if there is none. */
  private async requestInstalledStoreFaces(): Promise<DialItem[]> {
    const { state, watch } = this.watchFaces;
    // Takes the first store ID. Without one, as when a built-in face is in use, no request is
    // made.
    const storeFaceId = state.ids.find((installedId) => isStoreFace({ id: installedId }));
    if (!storeFaceId) return [];
    try {
      const record = await callCloud(cloud._onGetDialDetail, {
        id: storeFaceId,
        pid: watch.pid,
        region: this.faceLanguage,
      });
      // The cloud may answer without a record, which counts as no installed store face.
      return record ? [toStoreFace(record, watch.pid, this.dynamics)] : [];
    } catch (error) {
      showError(error);
      return [];
    }
  }

  /**
   * A getter, so that a request uses the language set at that moment.
   */
  private get faceLanguage() {
    return getFaceLanguage(this.dynamics.language.languageId);
  }
}
