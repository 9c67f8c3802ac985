import type { Dynamics } from '../../app/context/dynamics';
import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConfigDeviceEpoPresence } from '../../device/ConfigDeviceEpoPresence';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { TRANSFER_FAILURE_KEYS } from '../../device/transfer/failureReasons';
import { TransferFailure, withFailureReason } from '../../device/transfer/TransferJob';
import { IDLE_TRANSFER_STATE, type TransferState } from '../../device/transfer/TransferState';
import { WatchTransfer } from '../../device/transfer/WatchTransfer';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { StorageUtils } from '../../platform/StorageUtils';
import { DIAL } from '../../platform/storageKeys';
import { CUSTOM_DIAL_ID, type DialItem, isSameFace, isStoreFace } from '../faces/DialItem';
import { getFaceLanguage, toStoreFace } from '../faces/faceRecords';
import { checkFaceFile, downloadFace, getFaceFilePath } from '../watch/faceFile';
import { SecondModelFaceCommands } from '../watch/SecondModelFaceCommands';
import { ActivateFaceFailure, type FaceInstallation } from '../watch/WatchFaceCommands';
import type { WatchFaces } from '../watch/WatchFaces';
import { warnWhenDisconnected } from '../watch/warnWhenDisconnected';
import type { FaceFileStatus } from './getFaceAction';

export interface DialDetailParams {
  watchFaces: WatchFaces;
  dialItem: DialItem;
  /** Watch faces shown as suggestions. */
  relatedFaces: DialItem[];
}

interface DialDetailState {
  dialDetailItem: DialItem;
  fileStatus: FaceFileStatus;
  transferState: TransferState;
  /** The dialogs ask whether to download the watch face, whether to use it, and which other one to replace. */
  visibleDialog: 'download' | 'use' | 'replace' | undefined;
  /** ID of the watch face that will be replaced. */
  replaceDialId: string;
  /** Where the watch face is being deleted. */
  deletionStep: 'cloud' | 'watch' | undefined;
}

const cloud = new VmWatchFetchAccess();
const showMessage = (messageKey: TranslationKey) => toastShort(Strings(messageKey));

/** Shows a watch face, and lets the user download, install, activate or delete it. */
export class DialDetailScreen extends ScreenModel<DialDetailState> {
  readonly watchFaces: WatchFaces;
  private readonly transfer = new WatchTransfer(this, (transferState) => this.setState({ transferState }));

  constructor(
    private readonly navigation: ScreenNavigation<DialDetailParams>,
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
  ) {
    super({
      dialDetailItem: navigation.params.dialItem,
      fileStatus: 'unknown',
      transferState: IDLE_TRANSFER_STATE,
      visibleDialog: undefined,
      replaceDialId: '',
      deletionStep: undefined,
    });
    this.watchFaces = navigation.params.watchFaces;
  }

  override onMount(): void {
    warnWhenDisconnected(this, this.watchFaces.watch.mac);
    // Close the dialog if a watch face was removed on the watch, because there is enough space now.
    this.addCleanup(
      this.watchFaces.store.subscribe(() => {
        if (this.state.visibleDialog === 'replace' && !this.watchFaces.isFull)
          this.setState({ visibleDialog: undefined });
      }),
    );
    void this.loadDetails();
  }

  get relatedFaces(): DialItem[] {
    const { id } = this.state.dialDetailItem;
    return this.navigation.params.relatedFaces.filter(
      (face) => !isSameFace(face.id, id) && !isSameFace(face.id, CUSTOM_DIAL_ID),
    );
  }

  /** The watch faces that can be replaced. */
  get replaceableFaces(): DialItem[] {
    return this.watchFaces.state.faces.filter(({ id }) => !isSameFace(id, CUSTOM_DIAL_ID));
  }

  showRelatedFace = (face: DialItem): void => {
    if (!TouchFilter.filter(1000, `face ${face.id}`)) return;
    if (TouchFilter.filter(800)) {
      this.setState({ dialDetailItem: face, fileStatus: 'unknown' });
      void this.loadDetails();
    } else {
      showMessage('click_too_fast');
    }
  };

  closeDialog = (): void => this.setState({ visibleDialog: undefined });
  selectFaceToReplace = (replaceDialId: string): void => this.setState({ replaceDialId });

  /** Asks whether to download the watch face, or which one to replace. Called by the button "download_and_use". */
  openDownloadDialog = async (): Promise<void> => {
    if (!TouchFilter.filter(600, 'downAndUser')) return;
    this.warnIfWatchIsBusy();
    if (!(await checkWatchConnection(this.watchFaces.watch.mac))) return;
    if (this.watchFaces.isFull) this.openReplaceDialog();
    else if (this.state.dialDetailItem.fileUrl) this.setState({ visibleDialog: 'download' });
    else showMessage('stay_tuned');
  };

  /** Asks whether to use the watch face. Called by the button "dia_use". */
  openUseDialog = async (): Promise<void> => {
    if (!TouchFilter.filter(600, 'diaUser')) return;
    if (await checkWatchConnection(this.watchFaces.watch.mac)) this.setState({ visibleDialog: 'use' });
  };

  downloadAndInstall = (): Promise<void> => this.install({ prepare: this.downloadAndAddFace });

  downloadAndReplace = (): Promise<void> =>
    this.install({ prepare: this.downloadAndAddFace, replacedId: this.state.replaceDialId });

  activateOrInstall = async (): Promise<void> => {
    this.closeDialog();
    if (this.watchFaces.has(this.state.dialDetailItem.id)) return this.activateFace();
    if (this.watchFaces.isFull) return this.openReplaceDialog();
    this.warnIfWatchIsBusy();
    await this.install({});
  };

  /** Makes the watch show this watch face, which it already has. Called by the button "switch_dial". */
  activateFace = async (): Promise<void> => {
    const { dialDetailItem } = this.state;
    if (!(await checkWatchConnection(this.watchFaces.watch.mac))) return;
    try {
      await this.watchFaces.activate(dialDetailItem.id);
    } catch (error) {
      return showMessage(error instanceof ActivateFaceFailure ? error.messageKey : 'dia_failed');
    }
    showMessage('change_dia_sucessful');
    if (!isStoreFace(dialDetailItem)) this.navigation.pop();
  };

  /** Deletes the watch face from the user's account, the phone and the watch. */
  deleteFace = async (): Promise<void> => {
    if (this.state.deletionStep) return;
    const { id, fileUrl } = this.state.dialDetailItem;
    const { watchFaces } = this;
    const { commands, watch } = watchFaces;
    try {
      this.setState({ deletionStep: 'cloud' });
      await callCloud(cloud._onDeleteDial, { idList: [id] });
      const path = getFaceFilePath(fileUrl);
      if (path) Iot.devicesManager.deleteFile(watch.mac, path).catch(() => {});

      let isDeleted = true;
      // The watch may have received the watch face in the meantime. It never deletes its last one.
      const needsCommand = watchFaces.has(id) && watchFaces.state.ids.length > 1;
      if (needsCommand && commands instanceof SecondModelFaceCommands) {
        this.setState({ deletionStep: 'watch' });
        if (!(await checkWatchConnection(watch.mac))) return;
        isDeleted = await commands.delete(id).catch(() => false);
      }
      showMessage(isDeleted ? 'successfully_deleted' : 'delete_failed');
      if (!this.isUnmounted) this.navigation.pop();
    } catch {
      // The watch face is still in the account, so the screen stays open.
      showMessage('delete_failed');
    } finally {
      this.setState({ deletionStep: undefined });
    }
  };

  private openReplaceDialog(): void {
    this.setState({ visibleDialog: 'replace', replaceDialId: this.replaceableFaces[0]?.id ?? '' });
  }

  /** Sends the watch face to the watch. */
  private async install(options: Pick<FaceInstallation, 'prepare' | 'replacedId'>): Promise<void> {
    this.closeDialog();
    const face = this.state.dialDetailItem;
    const path = getFaceFilePath(face.fileUrl);
    if (!path) return showMessage('dial_download_failed');
    const result = await this.transfer.send(
      this.watchFaces.commands.createInstallJob({ id: face.id, path, ...options }),
    );
    if (result === 'stopped') return;
    if (result !== 'sent') return showMessage(TRANSFER_FAILURE_KEYS[result]);
    showMessage('useDia_successful');
    this.watchFaces.add(face, options.replacedId);
    this.updateFace(face.id, { fileStatus: 'downloaded' });
    void StorageUtils.getInstance()._sava3(DIAL, face, null);
  }

  /** Downloads the watch face and adds it to the user's account. This is done before it's sent to the watch. */
  private readonly downloadAndAddFace = async (): Promise<void> => {
    const { id, fileUrl } = this.state.dialDetailItem;
    const { pid } = this.watchFaces.watch;
    const abortController = new AbortController();
    this.addCleanup(() => abortController.abort());
    await downloadFace(fileUrl, abortController.signal);
    const addToAccount = async () => {
      // If the user has left the screen, another user may be signed in by now, who must not get the watch face.
      if (this.isUnmounted) throw new TransferFailure('failed');
      await callCloud(cloud._onAddMyDial, { id, pid });
    };
    // Send a failed request once more.
    await withFailureReason('notSavedInCloud', addToAccount().catch(addToAccount));
    this.updateFace(id, { fileStatus: 'downloaded' });
    // Update the number of downloads.
    void this.requestDetails(id);
  };

  private async loadDetails(): Promise<void> {
    const { dialDetailItem } = this.state;
    if (!isStoreFace(dialDetailItem)) return;
    await this.requestDetails(dialDetailItem.id);
    const isDownloaded = await checkFaceFile(this.state.dialDetailItem.fileUrl).catch(() => false);
    this.updateFace(dialDetailItem.id, { fileStatus: isDownloaded ? 'downloaded' : 'missing' });
  }

  /** Requests the details from the cloud. If that fails, the screen keeps those of the previous screen. */
  private async requestDetails(id: string): Promise<void> {
    const { pid } = this.watchFaces.watch;
    const region = getFaceLanguage(this.dynamics.language.languageId);
    const record = await callCloud(cloud._onGetDialDetail, { id, pid, region }).catch(() => undefined);
    if (record) this.updateFace(id, { dialDetailItem: toStoreFace(record, pid, this.dynamics) });
  }

  /** Changes what the screen shows about a watch face, unless the user has opened a related one in the meantime. */
  private updateFace(id: string, changes: Partial<DialDetailState>): void {
    if (this.state.dialDetailItem.id === id) this.setState(changes);
  }

  /**
   * Warns the user that the watch may be busy with GPS assistance data. They can still try to install the watch face.
   */
  private warnIfWatchIsBusy(): void {
    const isSendingFace = this.state.transferState.phase !== 'idle';
    if (!isSendingFace && ConfigDeviceEpoPresence.getInstance().isSending)
      showMessage('device_gallery_error');
  }
}
