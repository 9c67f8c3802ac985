import type { ScreenNavigation } from '../../app/navigation/types';
import { deleteImageFile, pickImage } from '../../app/widgets/pictures/pickImage';
import { getErrorMessage } from '../../app/widgets/showError';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import { CloudFailure } from '../../cloud/http';
import { LoggedOutFailure } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConfigDeviceEpoPresence } from '../../device/ConfigDeviceEpoPresence';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { TRANSFER_FAILURE_KEYS } from '../../device/transfer/failureReasons';
import { IDLE_TRANSFER_STATE, type TransferState } from '../../device/transfer/TransferState';
import { WatchTransfer } from '../../device/transfer/WatchTransfer';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import type { CustomDialItem, InstalledCustomFace } from '../../platform/DataCache';
import { ScreenModel } from '../../platform/ScreenModel';
import { CUSTOM_DIAL_ID, isSameFace } from '../faces/DialItem';
import type { WatchFaces } from '../watch/WatchFaces';
import { warnWhenDisconnected } from '../watch/warnWhenDisconnected';
import { createCustomFaceJob, type FaceImage } from './createCustomFaceJob';
import { getStoredDesign, isSameDesign } from './customFaceDesign';
import { getPreviewMargins } from './getPreviewMargins';
import { deleteUnusedImages, getCurrentImagePath, saveImage } from './imageFiles';
import { getInstalledFace, hasAppearance, saveInstalledFace } from './installedCustomFace';

export interface CustomDialParams {
  watchFaces: WatchFaces;
}

interface CustomDialState {
  image: FaceImage | undefined;
  /** The design that the user is editing. */
  customDialItem: CustomDialItem;
  transferState: TransferState;
  /** The dialogs ask for the source of an image, whether to install the watch face, and whether to save the draft. */
  visibleDialog: 'source' | 'install' | 'save' | undefined;
  isSaving: boolean;
}

/** Sizes of the display in pixels, by watch model. */
const IMAGE_SIZES = { first: { width: 410, height: 502 }, second: { width: 466, height: 466 } };
/** Time for the sheet to close before the phone's image picker covers it. */
const SHEET_CLOSE_DELAY_MS = 600;

const cloud = new VmWatchFetchAccess();
const showMessage = (messageKey: TranslationKey) => toastShort(Strings(messageKey));

/** Creates a watch face from an image of the user. */
export class CustomDialScreen extends ScreenModel<CustomDialState> {
  readonly watchFaces: WatchFaces;
  private readonly transfer = new WatchTransfer(this, (transferState) => this.setState({ transferState }));
  /** ID of the cloud's image that the user has deleted. It's deleted from the cloud when the user saves the draft. */
  private deletedDialId: string | undefined;

  constructor(private readonly navigation: ScreenNavigation<CustomDialParams>) {
    const { watchFaces } = navigation.params;
    const customDialItem = getStoredDesign(watchFaces.watch);
    super({
      image: getInitialImage(watchFaces, customDialItem),
      customDialItem,
      transferState: IDLE_TRANSFER_STATE,
      visibleDialog: undefined,
      isSaving: false,
    });
    this.watchFaces = watchFaces;
  }

  override onMount(): void {
    this.navigation.setParams({ back: this._editBack });
    warnWhenDisconnected(this, this.watchFaces.watch.mac);
    deleteUnusedImages(this.watchFaces.watch).catch(() => {});
    void this.refreshInstalledFaces();
  }

  private async refreshInstalledFaces(): Promise<void> {
    if (await checkWatchConnection(this.watchFaces.watch.mac))
      await this.watchFaces.readFromWatch().catch(() => {});
  }

  closeDialog = (): void => this.setState({ visibleDialog: undefined });

  // Selecting the image

  openImageSourceDialog = (): void => this.setState({ visibleDialog: 'source' });

  /** Opens the camera or the image library. */
  _onSelectType = (usesCamera: boolean): void => {
    this.closeDialog();
    this.runAfter(SHEET_CLOSE_DELAY_MS, () => void this.addImage(usesCamera));
  };

  deleteImage = (): void => {
    if (this.state.image?.isFromService) this.deletedDialId = this.watchFaces.state.customFace.serverId;
    this.setState({ image: undefined });
    this.updateDesign({ icons: [] });
  };

  private async addImage(usesCamera: boolean): Promise<void> {
    const { pid } = this.watchFaces.watch;
    const isRound = isSecondWatchModel(pid);
    const size = isRound ? IMAGE_SIZES.second : IMAGE_SIZES.first;
    const pickedUri = await pickImage({ usesCamera, size, isRound });
    if (!pickedUri || this.isUnmounted) return;
    try {
      const image = { uri: await saveImage(this.watchFaces.watch, pickedUri, this.clock.now()) };
      this.setState({ image });
      this.updateDesign({ icons: [image, ...this.state.customDialItem.icons] });
    } catch {
      showMessage('get_image_error');
    } finally {
      deleteImageFile(pickedUri);
    }
  }

  // Design of the time

  setColor = (color: string, index: number): void => this.updateDesign({ colorItem: { color, index } });
  setStyle = (styleIndex: number): void => this.setStyleAndPosition(styleIndex, 0);
  setPosition = (positionIndex: number): void =>
    this.setStyleAndPosition(this.state.customDialItem.defaultSelectIndex, positionIndex);

  private setStyleAndPosition(defaultSelectIndex: number, textPositionIndex: number): void {
    const margins = getPreviewMargins(this.watchFaces.watch.pid, defaultSelectIndex, textPositionIndex);
    this.updateDesign({ defaultSelectIndex, textPositionIndex, ...margins });
  }

  private updateDesign(changes: Partial<CustomDialItem>): void {
    this.setState({ customDialItem: { ...this.state.customDialItem, ...changes } });
  }

  // Sending the watch face to the watch

  /** Whether the watch shows this watch face with the same image and design. */
  get isShownOnWatch(): boolean {
    const { installedFace, watchFaces } = this;
    const { image, customDialItem } = this.state;
    if (!image || !installedFace || !isSameFace(watchFaces.state.activeId, CUSTOM_DIAL_ID)) return false;
    return hasAppearance(installedFace, image.uri, customDialItem);
  }

  /**
   * The custom watch face on the watch. If this phone hasn't sent one, it's assumed to be the cloud's image with the
   * stored design.
   */
  private get installedFace(): InstalledCustomFace | undefined {
    const { watch, state } = this.watchFaces;
    const { icon: picture } = state.customFace;
    const faceFromCloud =
      typeof picture === 'string' ? { mac: watch.mac, picture, look: getStoredDesign(watch) } : undefined;
    return getInstalledFace(watch.mac) ?? faceFromCloud;
  }

  openInstallDialog = (): void => {
    if (TouchFilter.filter(1000) && this.state.image && !this.isShownOnWatch)
      this.setState({ visibleDialog: 'install' });
  };

  install = async (): Promise<void> => {
    const { image, customDialItem } = this.state;
    this.closeDialog();
    if (!image) return;
    if (ConfigDeviceEpoPresence.getInstance().isSending) return showMessage('device_gallery_error');
    const result = await this.transfer.send(
      createCustomFaceJob(this.watchFaces.watch, image, customDialItem),
    );
    if (result === 'stopped') return;
    if (result !== 'sent') return showMessage(TRANSFER_FAILURE_KEYS[result]);
    this.saveInstallation(image, customDialItem);
    this.setState({ isSaving: true });
    await this.uploadToCloud(image);
    this.setState({ isSaving: false });
    // The user can change the design while the watch isn't ready for the transfer. The screen then stays open.
    if (this.state.customDialItem === customDialItem) this.closeScreen();
  };

  /** Saves the custom watch face that is now on the watch. The draft keeps the image until it's uploaded. */
  private saveInstallation(image: FaceImage, design: CustomDialItem): void {
    const { watchFaces } = this;
    saveInstalledFace({ mac: watchFaces.watch.mac, picture: image.uri, look: design });
    watchFaces.add(watchFaces.state.customFace);
    watchFaces.saveDesign(design);
    // A new image replaces the old one in the cloud.
    this.deletedDialId = undefined;
  }

  /** Uploads the image unless it's from the cloud, and shows whether everything was successful. */
  private async uploadToCloud({ isFromService }: FaceImage): Promise<void> {
    try {
      if (!isFromService) await this.watchFaces.uploadPendingImage();
    } catch (error) {
      if (error instanceof LoggedOutFailure) return;
      const errorMessage = (error instanceof CloudFailure && error.response.msg) || getErrorMessage(error);
      return toastShort(`error message: ${errorMessage}`);
    }
    showMessage('useDia_successful');
  }

  // Leaving the screen

  /** Asks whether to save changes before the screen closes. */
  _editBack = (): void => {
    const isUnchanged = isSameDesign(this.state.customDialItem, getStoredDesign(this.watchFaces.watch));
    if (isUnchanged && !this.deletedDialId) this.closeScreen();
    else this.setState({ visibleDialog: 'save' });
  };

  closeScreen = (): void => {
    if (!this.isUnmounted) this.navigation.pop();
  };

  saveDraft = async (): Promise<void> => {
    this.closeDialog();
    const { installedFace, deletedDialId } = this;
    // Save what is on the watch, because the stored design is about to change.
    if (installedFace) saveInstalledFace(installedFace);
    this.watchFaces.saveDesign(this.state.customDialItem);
    this.deletedDialId = undefined;
    if (deletedDialId) await this.deleteFromCloud(deletedDialId);
    this.closeScreen();
  };

  private async deleteFromCloud(dialId: string): Promise<void> {
    this.setState({ isSaving: true });
    try {
      await callCloud(cloud._onDeleteCustomDial, { dialId });
      await this.watchFaces.syncCustomFace();
    } catch {
      showMessage('delete_failed');
    }
  }
}

/**
 * Returns the draft's image, or the cloud's if there is no draft. A draft is always newer, because it's removed after
 * its upload.
 */
function getInitialImage({ state }: WatchFaces, { icons }: CustomDialItem): FaceImage | undefined {
  const [draftImage] = icons;
  if (draftImage) return { uri: getCurrentImagePath(draftImage.uri) };
  const { icon } = state.customFace;
  return typeof icon === 'string' ? { uri: icon, isFromService: true } : undefined;
}
