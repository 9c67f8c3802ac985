import type { Dynamics } from '../../app/context/dynamics';
import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConfigDeviceEpoPresence } from '../../device/ConfigDeviceEpoPresence';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { onConnectionLost } from '../../device/transfer/onConnectionLost';
import { TRANSFER_PROBLEMS } from '../../device/transfer/problems';
import { TransferFailure } from '../../device/transfer/TransferJob';
import { NO_TRANSFER, type TransferState } from '../../device/transfer/TransferState';
import { WatchTransfer } from '../../device/transfer/WatchTransfer';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { StorageUtils } from '../../platform/StorageUtils';
import { DIAL } from '../../platform/storageKeys';
import { CUSTOM_DIAL_ID, type DialItem, isMarketFace, isSameFace } from '../faces/DialItem';
import { faceRegion, marketFace } from '../faces/faceRecords';
import { type FaceDelivery, FaceRefusal } from '../watch/FaceLink';
import { FaceRow } from '../watch/FaceRow';
import { downloadFace, faceFilePath, hasFace } from '../watch/faceFile';
import type { WatchFaces } from '../watch/WatchFaces';
import type { FaceFile } from './faceAction';

export interface DialDetailParams {
  faces: WatchFaces;
  dialItem: DialItem;
  /** What the user may like as well. */
  related: DialItem[];
}

interface DialDetailState {
  dialDetailItem: DialItem;
  file: FaceFile;
  transfer: TransferState;
  /** What the user is asked: to download the face, to use it, or which other one it shall replace. */
  question: 'download' | 'use' | 'replace' | undefined;
  /** The face that is to make room. */
  replaceDialId: string;
  isDeleting: boolean;
}

const ATTEMPTS = 2;
const cloud = new VmWatchFetchAccess();
const tell = (text: TranslationKey) => toastShort(Strings(text));

/** One face, and everything that can be done with it. */
export class DialDetailScreen extends ScreenModel<DialDetailState> {
  readonly faces: WatchFaces;
  private readonly transfer = new WatchTransfer(this, (transfer) => this.setState({ transfer }));

  constructor(
    private readonly navigation: ScreenNavigation<DialDetailParams>,
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
  ) {
    super({
      dialDetailItem: navigation.params.dialItem,
      file: 'unknown',
      transfer: NO_TRANSFER,
      question: undefined,
      replaceDialId: '',
      isDeleting: false,
    });
    this.faces = navigation.params.faces;
  }

  override onMount(): void {
    onConnectionLost(this, this.faces.watch.mac, () => {
      // A transfer tells by itself what the loss means to it.
      if (this.state.transfer.phase === 'idle') tell('connect_device_tip');
    });
    // A face was removed on the watch itself: there is room again.
    this.addCleanup(
      this.faces.store.subscribe(() => {
        if (this.state.question === 'replace' && !this.faces.isFull) this.setState({ question: undefined });
      }),
    );
    void this.fetchDetail();
  }

  get related(): DialItem[] {
    const { id } = this.state.dialDetailItem;
    return this.navigation.params.related.filter(
      (face) => !isSameFace(face.id, id) && !isSameFace(face.id, CUSTOM_DIAL_ID),
    );
  }

  /** Those that can make room for another one. */
  get replaceable(): DialItem[] {
    return this.faces.state.faces.filter(({ id }) => !isSameFace(id, CUSTOM_DIAL_ID));
  }

  openRelated = (face: DialItem): void => {
    if (!TouchFilter.filter(1000, `face ${face.id}`)) return;
    if (TouchFilter.filter(800)) {
      this.setState({ dialDetailItem: face, file: 'unknown' });
      void this.fetchDetail();
    } else {
      tell('click_too_fast');
    }
  };

  closeQuestion = (): void => this.setState({ question: undefined });
  chooseReplaced = (replaceDialId: string): void => this.setState({ replaceDialId });

  /** "download_and_use". */
  askForDownload = async (): Promise<void> => {
    if (!TouchFilter.filter(600, 'downAndUser')) return;
    this.checkAssistance();
    if (!(await this.isWatchFree())) return;
    if (this.faces.isFull) this.askForReplacement();
    else if (this.state.dialDetailItem.fileUrl) this.setState({ question: 'download' });
    else tell('stay_tuned');
  };

  /** "dia_use". */
  askForUse = async (): Promise<void> => {
    if (!TouchFilter.filter(600, 'diaUser')) return;
    if (await this.isWatchFree()) this.setState({ question: 'use' });
  };

  /** Who taps again while the watch is slow to answer need not be asked once it takes the face. */
  private async isWatchFree(): Promise<boolean> {
    const isThere = await checkWatchConnection(this.faces.watch.mac);
    const { phase } = this.state.transfer;
    return isThere && phase !== 'starting' && phase !== 'sending';
  }

  download = (): Promise<void> => this.send({ prepare: this.fetchFile });

  replace = (): Promise<void> => this.send({ prepare: this.fetchFile, replacedId: this.state.replaceDialId });

  use = async (): Promise<void> => {
    this.closeQuestion();
    if (this.faces.has(this.state.dialDetailItem.id)) return this.switchTo();
    if (this.faces.isFull) return this.askForReplacement();
    this.checkAssistance();
    await this.send({});
  };

  /** "switch_dial". */
  switchTo = async (): Promise<void> => {
    const { dialDetailItem } = this.state;
    if (!(await checkWatchConnection(this.faces.watch.mac))) return;
    try {
      await this.faces.show(dialDetailItem.id);
    } catch (error) {
      return tell(error instanceof FaceRefusal ? error.text : 'dia_failed');
    }
    tell('change_dia_sucessful');
    if (!isMarketFace(dialDetailItem)) this.navigation.pop();
  };

  /** Takes the face from the user's own, and its file from the phone. */
  delete = async (): Promise<void> => {
    const { id, fileUrl } = this.state.dialDetailItem;
    const { mac } = this.faces.watch;
    try {
      await callCloud(cloud._onDeleteDial, { idList: [id] });
    } catch {
      return tell('delete_failed');
    }
    const path = faceFilePath(fileUrl);
    if (path) Iot.devicesManager.deleteFile(mac, path).catch(() => {});
    const isGone = await this.deleteOnWatch(id);
    if (isGone === undefined) return;
    tell(isGone ? 'successfully_deleted' : 'delete_failed');
    if (!this.isUnmounted) this.navigation.pop();
  };

  /** The face may have come onto the watch while it was shown here. Undefined when the watch is away. */
  private async deleteOnWatch(id: string): Promise<boolean | undefined> {
    const { link, state, watch } = this.faces;
    if (!(link instanceof FaceRow) || !this.faces.has(id) || state.ids.length < 2) return true;
    this.setState({ isDeleting: true });
    const isThere = await checkWatchConnection(watch.mac);
    const isGone = isThere ? await link.delete(id).catch(() => false) : undefined;
    this.setState({ isDeleting: false });
    return isGone;
  }

  private askForReplacement(): void {
    this.setState({ question: 'replace', replaceDialId: this.replaceable[0]?.id ?? '' });
  }

  private async send(wish: Pick<FaceDelivery, 'prepare' | 'replacedId'>): Promise<void> {
    this.closeQuestion();
    const face = this.state.dialDetailItem;
    const path = faceFilePath(face.fileUrl);
    if (!path) return tell('dial_download_failed');
    const end = await this.transfer.send(this.faces.link.deliver({ id: face.id, path, ...wish }));
    if (end === 'stopped') return;
    if (end !== 'sent') return tell(TRANSFER_PROBLEMS[end]);
    tell('useDia_successful');
    this.faces.add(face, wish.replacedId);
    if (this.isShown(face.id)) this.setState({ file: 'there' });
    void StorageUtils.getInstance()._sava3(DIAL, face, null);
  }

  /** The face becomes one of the user's own before the watch gets it. */
  private readonly fetchFile = async (): Promise<void> => {
    const { id, fileUrl } = this.state.dialDetailItem;
    const { pid } = this.faces.watch;
    const abort = new AbortController();
    this.addCleanup(() => abort.abort());
    await downloadFace(fileUrl, abort.signal);
    for (let attempt = 1; ; attempt++) {
      // The user has left the screen. Someone else may be signed in by now, who must not get the face.
      if (this.isUnmounted) return;
      try {
        await callCloud(cloud._onAddMyDial, { id, pid });
        break;
      } catch {
        if (attempt === ATTEMPTS) throw new TransferFailure('notRecorded');
      }
    }
    this.setState({ file: 'there' });
    // One download more.
    void this.fetchRecord(id);
  };

  private async fetchDetail(): Promise<void> {
    const { dialDetailItem } = this.state;
    if (!isMarketFace(dialDetailItem)) return;
    await this.fetchRecord(dialDetailItem.id);
    const isThere = await hasFace(this.state.dialDetailItem.fileUrl).catch(() => false);
    if (this.isShown(dialDetailItem.id)) this.setState({ file: isThere ? 'there' : 'missing' });
  }

  /** Without an answer, the face stays as the screen before has handed it over. */
  private async fetchRecord(id: string): Promise<void> {
    const { pid } = this.faces.watch;
    const region = faceRegion(this.dynamics.language.languageId);
    const record = await callCloud(cloud._onGetDialDetail, { id, pid, region }).catch(() => undefined);
    if (record && this.isShown(id)) this.setState({ dialDetailItem: marketFace(record, pid, this.dynamics) });
  }

  /** The user may have gone on to another face meanwhile. */
  private isShown(id: string): boolean {
    return this.state.dialDetailItem.id === id;
  }

  /** The watch may have no time for a face: the user knows, and can still try. */
  private checkAssistance(): void {
    const isOwn = this.state.transfer.phase !== 'idle';
    if (!isOwn && ConfigDeviceEpoPresence.getInstance().isSending) tell('device_gallery_error');
  }
}
