import type { ScreenNavigation } from '../../app/navigation/types';
import { deleteImageFile, pickImage } from '../../app/widgets/pictures/pickImage';
import { getErrorMessage } from '../../app/widgets/showError';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import { CloudFailure } from '../../cloud/http';
import { SignedOutFailure } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConfigDeviceEpoPresence } from '../../device/ConfigDeviceEpoPresence';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { onConnectionLost } from '../../device/transfer/onConnectionLost';
import { TRANSFER_PROBLEMS } from '../../device/transfer/problems';
import { NO_TRANSFER, type TransferState } from '../../device/transfer/TransferState';
import { WatchTransfer } from '../../device/transfer/WatchTransfer';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import type { CustomDialItem, TakenFace } from '../../platform/DataCache';
import { ScreenModel } from '../../platform/ScreenModel';
import { CUSTOM_DIAL_ID, isSameFace } from '../faces/DialItem';
import { isSecondModel } from '../faces/faceRecords';
import type { WatchFaces } from '../watch/WatchFaces';
import { isSameLook, storedLook } from './look';
import { keepPicture, pathOf, releasePictures, tidyPictures } from './pictureFiles';
import { type FaceImage, pictureJob } from './pictureJob';
import { beginEdit, isWaiting, uploadLater, withdrawUpload } from './pictureUpload';
import { previewMargins } from './previewMargins';
import { isTaken, noteTaken, takenFace } from './takenFace';

export interface CustomDialParams {
  faces: WatchFaces;
}

interface CustomDialState {
  picture: FaceImage | undefined;
  /** How the time looks on it. */
  customDialItem: CustomDialItem;
  transfer: TransferState;
  /** Where a picture is to come from, whether to send the face, and whether to keep the draft. */
  question: 'source' | 'send' | 'save' | undefined;
  isSaving: boolean;
}

/** In pixels, as the watches show them. */
const PICTURE_SIZES = { first: { width: 410, height: 502 }, second: { width: 466, height: 466 } };
/** Lets the sheet go before the phone's own picker covers it. */
const SOURCE_DELAY_MS = 600;

const cloud = new VmWatchFetchAccess();
const tell = (text: TranslationKey) => toastShort(Strings(text));

/** Makes a watch face from a picture of the user's own. */
export class CustomDialScreen extends ScreenModel<CustomDialState> {
  readonly faces: WatchFaces;
  private readonly transfer = new WatchTransfer(this, (transfer) => this.setState({ transfer }));
  /** Takes the picture from the cloud, too, if the user keeps the draft. */
  private deletion: (() => Promise<unknown>) | undefined;
  private endEdit = () => {};
  private readonly picked: string[] = [];
  private isSending = false;

  constructor(private readonly navigation: ScreenNavigation<CustomDialParams>) {
    const { faces } = navigation.params;
    const customDialItem = storedLook(faces.watch);
    super({
      picture: firstPicture(faces, customDialItem),
      customDialItem,
      transfer: NO_TRANSFER,
      question: undefined,
      isSaving: false,
    });
    this.faces = faces;
  }

  override onMount(): void {
    const { mac } = this.faces.watch;
    this.navigation.setParams({ back: this._editBack });
    this.endEdit = this.addCleanup(beginEdit(this.faces.watch));
    onConnectionLost(this, mac, () => {
      if (this.state.transfer.phase === 'idle') tell('connect_device_tip');
    });
    void this.readWatch();
  }

  override onUnmount(): void {
    super.onUnmount();
    if (!this.isSending) this.tidy();
  }

  private tidy(): void {
    releasePictures(this.picked);
    tidyPictures(this.faces.watch).catch(() => {});
  }

  private async readWatch(): Promise<void> {
    if (await checkWatchConnection(this.faces.watch.mac)) await this.faces.read().catch(() => {});
  }

  closeQuestion = (): void => this.setState({ question: undefined });

  // The picture

  askForSource = (): void => this.setState({ question: 'source' });

  _onSelectType = (isCamera: boolean): void => {
    this.closeQuestion();
    this.runAfter(SOURCE_DELAY_MS, () => void this.pick(isCamera));
  };

  deletePicture = (): void => {
    const { watch, state } = this.faces;
    const { picture } = this.state;
    const { serverId: dialId } = state.customFace;
    if (picture?.isFromService && dialId)
      this.deletion = () => callCloud(cloud._onDeleteCustomDial, { dialId });
    else if (picture && isWaiting(watch, picture.uri))
      this.deletion = () => withdrawUpload(watch, picture.uri);
    this.setState({ picture: undefined });
    this.change({ icons: [] });
  };

  private async pick(isCamera: boolean): Promise<void> {
    const { pid } = this.faces.watch;
    const isRound = isSecondModel(pid);
    const size = isRound ? PICTURE_SIZES.second : PICTURE_SIZES.first;
    const address = await pickImage({ isCamera, size, isRound });
    if (!address || this.isUnmounted) return;
    try {
      const picture = { uri: await keepPicture(this.faces.watch, address, this.clock.now()) };
      this.picked.push(picture.uri);
      this.setState({ picture });
      this.change({ icons: [picture, ...this.state.customDialItem.icons] });
    } catch {
      tell('get_image_error');
    } finally {
      deleteImageFile(address);
    }
  }

  // The time

  changeColour = (color: string, index: number): void => this.change({ colorItem: { color, index } });
  changeStyle = (style: number): void => this.place(style, 0);
  changePosition = (position: number): void =>
    this.place(this.state.customDialItem.defaultSelectIndex, position);

  private place(defaultSelectIndex: number, textPositionIndex: number): void {
    const margins = previewMargins(this.faces.watch.pid, defaultSelectIndex, textPositionIndex);
    this.change({ defaultSelectIndex, textPositionIndex, ...margins });
  }

  private change(changed: Partial<CustomDialItem>): void {
    this.setState({ customDialItem: { ...this.state.customDialItem, ...changed } });
  }

  // The watch

  /** The watch shows the face as it is here. */
  get isCurrent(): boolean {
    const { faces, state } = this;
    const { picture, customDialItem } = state;
    const isActive = isSameFace(faces.state.activeId, CUSTOM_DIAL_ID);
    if (!isActive || !picture) return false;
    return isTaken(faces.watch.mac, picture.uri, customDialItem, this.onWatch);
  }

  /** Without a record of what this phone has sent, it is the cloud's picture, with the look that is kept here. */
  private get onWatch(): TakenFace | undefined {
    const { watch, state } = this.faces;
    const { icon: picture } = state.customFace;
    const kept =
      typeof picture === 'string' ? { mac: watch.mac, picture, look: storedLook(watch) } : undefined;
    return takenFace(watch.mac) ?? kept;
  }

  askToSend = (): void => {
    if (TouchFilter.filter(1000) && this.state.picture && !this.isCurrent)
      this.setState({ question: 'send' });
  };

  send = async (): Promise<void> => {
    const { picture, customDialItem } = this.state;
    this.closeQuestion();
    if (!picture) return;
    if (ConfigDeviceEpoPresence.getInstance().isSending) return tell('device_gallery_error');
    this.isSending = true;
    await this.bring(picture, customDialItem);
    this.isSending = false;
    if (this.isUnmounted) this.tidy();
  };

  /** To the watch, and then to the cloud, also when the user has left meanwhile. */
  private async bring(picture: FaceImage, look: CustomDialItem): Promise<void> {
    const { faces } = this;
    const end = await this.transfer.send(pictureJob(faces.watch, picture, look));
    if (end === 'stopped') return;
    if (end !== 'sent') return tell(TRANSFER_PROBLEMS[end]);
    const taken = { mac: faces.watch.mac, picture: picture.uri, look };
    noteTaken(taken);
    faces.add({ ...faces.state.customFace, id: CUSTOM_DIAL_ID });
    // Until the cloud has taken it, it stays a draft.
    faces.setLook(look);
    this.setState({ isSaving: true });
    if (!picture.isFromService) uploadLater(faces.watch, taken);
    if (this.state.customDialItem === look) this.endEdit();
    await this.upload();
    // The user may have gone on while the watch was busy.
    if (this.state.customDialItem === look) this.leave();
    else this.setState({ isSaving: false });
  }

  private async upload(): Promise<void> {
    try {
      // The new picture has taken the place of the old one there.
      if (await this.faces.uploadPicture()) this.deletion = undefined;
    } catch (error) {
      if (error instanceof SignedOutFailure) return;
      const reason = (error instanceof CloudFailure && error.reply.msg) || getErrorMessage(error);
      return toastShort(`error message: ${reason}`);
    }
    tell('useDia_successful');
  }

  // The way out

  _editBack = (): void => {
    const isUnchanged = isSameLook(this.state.customDialItem, storedLook(this.faces.watch));
    if (isUnchanged && !this.deletion) this.leave();
    else this.setState({ question: 'save' });
  };

  leave = (): void => {
    if (!this.isUnmounted) this.navigation.pop();
  };

  saveDraft = async (): Promise<void> => {
    this.closeQuestion();
    const { onWatch, deletion } = this;
    // The kept look is from now on another than the watch's.
    if (onWatch) noteTaken(onWatch);
    this.faces.setLook(this.state.customDialItem);
    this.deletion = undefined;
    if (deletion) await this.deleteOnCloud(deletion);
    this.leave();
  };

  private async deleteOnCloud(deletion: () => Promise<unknown>): Promise<void> {
    this.setState({ isSaving: true });
    try {
      await deletion();
      await this.faces.fetchCustomFace();
    } catch {
      tell('delete_failed');
    }
  }
}

/** A draft is newer than what the cloud has: it goes once the cloud has taken it. */
function firstPicture({ state }: WatchFaces, { icons }: CustomDialItem): FaceImage | undefined {
  const [draft] = icons;
  if (draft) return { uri: pathOf(draft.uri) };
  const { icon } = state.customFace;
  return typeof icon === 'string' ? { uri: icon, isFromService: true } : undefined;
}
