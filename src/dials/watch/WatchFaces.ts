import { createStore, type StoreApi } from 'zustand/vanilla';
import type { Dynamics } from '../../app/context/dynamics';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { callCloud, callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { isConnectedEvent, isSameWatch } from '../../device/presence/connectTypes';
import type { ScreenLifecycle } from '../../device/transfer/onConnectionLost';
import type { CustomDialItem } from '../../platform/DataCache';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { type FaceOwner, getStoredDesign, saveStoredDesign } from '../custom/customFaceDesign';
import { getPendingImage, replaceUploadedImage, uploadImage } from '../custom/customFaceUpload';
import { CUSTOM_DIAL_ID, type DialItem, isSameFace } from '../faces/DialItem';
import { CUSTOM_INDEX, getValidRecords, toCustomFace, toInstalledFace } from '../faces/faceRecords';
import { getBuiltInFaces } from '../faces/getBuiltInFaces';
import { FirstModelFaceCommands } from './FirstModelFaceCommands';
import { SecondModelFaceCommands } from './SecondModelFaceCommands';
import type { FacesOnWatch, WatchFaceCommands } from './WatchFaceCommands';

export interface WatchFacesState extends FacesOnWatch {
  /** The user's custom watch face, with the image from the cloud. */
  customFace: DialItem;
  /** The stored design of the custom watch face. */
  design: CustomDialItem;
  /** Watch faces whose details are known, the newest first. They may no longer be on the watch. */
  knownFaces: readonly DialItem[];
  /** The watch faces on the watch, without those whose details are unknown. `setState` updates them. */
  faces: DialItem[];
}

const cloud = new VmWatchFetchAccess();

/**
 * The watch faces on a watch. The store creates an instance and passes it to all screens that it opens. This way, they
 * all show the same, even after a change on the watch itself.
 */
export class WatchFaces {
  readonly store: StoreApi<WatchFacesState>;
  readonly commands: WatchFaceCommands;
  private readonly session = getCurrentSession();

  constructor(
    screen: ScreenLifecycle,
    readonly watch: FaceOwner & { readonly mac: string },
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
    /** Watch faces that are shown until the watch responds. */
    previousFaces: readonly DialItem[] = [],
  ) {
    const { mac, pid } = watch;
    this.commands = isSecondWatchModel(pid)
      ? new SecondModelFaceCommands(mac, pid)
      : new FirstModelFaceCommands(mac, pid);
    const builtInFaces = isSecondWatchModel(pid) ? [] : getBuiltInFaces(dynamics);
    this.store = createStore<WatchFacesState>(() => ({
      ids: builtInFaces.map(({ id }) => id),
      activeId: '',
      capacity: Number.POSITIVE_INFINITY,
      customFace: toCustomFace(undefined, pid, dynamics),
      design: getStoredDesign(watch),
      knownFaces: previousFaces,
      faces: builtInFaces,
    }));
    if (previousFaces.length > 0) this.setState({ ids: previousFaces.map(({ id }) => id) });
    screen.listen('ChangeDiaEvent', (event) => {
      if (event.category !== 'ChangeDiaEvent') return;
      this.setState(this.commands.getFacesAfterEvent(event, this.state));
      this.requestUnknownFaces();
    });
    // The wearer may have selected another watch face while the watch was disconnected.
    screen.listen('ConnectEvent', (event) => {
      if (!isConnectedEvent(event) || !isSameWatch(event.mac, mac)) return;
      this.readFromWatch()
        .then(() => this.requestUnknownFaces())
        .catch(() => {});
    });
  }

  get state(): WatchFacesState {
    return this.store.getState();
  }

  /** Changes the state, and updates `faces`. For the first watch model, these are always the built-in ones. */
  setState(changes: Partial<Omit<WatchFacesState, 'faces'>>): void {
    const state = { ...this.state, ...changes };
    if (isSecondWatchModel(this.watch.pid)) {
      // `customFace` comes first, because `knownFaces` may contain an older one, even of another user.
      const allFaces = [state.customFace, ...state.knownFaces];
      state.faces = state.ids.flatMap((id) => allFaces.find((face) => isSameFace(face.id, id)) ?? []);
    }
    this.store.setState(state);
  }

  /**
   * Whether no more watch faces can be installed. One slot always stays free. The custom watch face doesn't need a
   * slot.
   */
  get isFull(): boolean {
    const { ids, capacity } = this.state;
    return ids.filter((id) => id !== CUSTOM_DIAL_ID).length >= capacity - 1;
  }

  has(id: string): boolean {
    return this.state.ids.some((installedId) => isSameFace(installedId, id));
  }

  /** Requests the watch faces from the watch. Fails if it doesn't respond. */
  async readFromWatch(): Promise<void> {
    this.setState(await withTimeout(DEFAULT_TIMEOUT_MS, this.commands.readFaces()));
  }

  /** Whether the details of a watch face on the watch are unknown. */
  private get hasUnknownFaces(): boolean {
    return this.state.faces.length < this.state.ids.length;
  }

  private requestUnknownFaces(): void {
    if (this.hasUnknownFaces) this.requestFaceDetails().catch(() => {});
  }

  /**
   * Requests the details of the watch faces from the cloud. If the cloud doesn't know all of them, this fails, but the
   * others are shown.
   */
  async requestFaceDetails(): Promise<void> {
    const { ids } = this.state;
    if (!isSecondWatchModel(this.watch.pid) || ids.join() === CUSTOM_DIAL_ID) return;
    const records = await callCloud(cloud._onGetDialBatch, { ids: ids.join() }, (list: FaceRecord[]) =>
      getValidRecords({ list }).map((record) => toInstalledFace(record, this.dynamics.language.languageId)),
    );
    this.setState({ knownFaces: [...records, ...this.state.knownFaces] });
    if (records.length === 0 || this.hasUnknownFaces)
      throw new Error("The cloud doesn't know all watch faces on the watch.");
  }

  /** Requests the custom watch face from the cloud. Starts a pending upload without waiting for it. */
  async syncCustomFace(): Promise<void> {
    const isUploadPending = getPendingImage(this.watch) !== undefined;
    await this.requestCustomFace();
    if (isUploadPending) this.uploadPendingImage().catch(() => {});
  }

  /**
   * Uploads the image of the custom watch face, and then requests its record. Another instance may have uploaded the
   * image in the meantime, because the device tab has one, and the store has another. Fails if the upload fails.
   */
  async uploadPendingImage(): Promise<void> {
    const { watch, session } = this;
    await session.taskQueue.run('custom watch face', async () => {
      const imagePath = getPendingImage(watch);
      if (imagePath) await uploadImage(watch.pid, imagePath, session);
      await this.requestCustomFace();
      const { icon: imageUrl } = this.state.customFace;
      if (imagePath && typeof imageUrl === 'string') replaceUploadedImage(watch, imagePath, imageUrl);
    });
  }

  /** Requests the custom watch face from the cloud. It's empty if there is none, or if the request fails. */
  private async requestCustomFace(): Promise<void> {
    const { watch, dynamics } = this;
    const params = { pid: watch.pid, customIndex: CUSTOM_INDEX };
    const record = await callCloudAs(
      this.session,
      cloud._onGetCustomDial,
      params,
      ({ list }) => list[0],
    ).catch(() => undefined);
    this.setState({
      customFace: toCustomFace(record, watch.pid, dynamics),
      design: getStoredDesign(watch),
    });
  }

  /** Shows a watch face that is already on the watch. Fails with `ActivateFaceFailure`. */
  async activate(id: string): Promise<void> {
    await this.commands.activate(id, this.state);
    this.setState({ activeId: id });
  }

  /** Call this after a watch face was installed, because the watch reports the change only later. */
  add(face: DialItem, replacedId?: string): void {
    this.setState({
      ...this.commands.getFacesAfterInstall(face.id, this.state, replacedId),
      knownFaces: [face, ...this.state.knownFaces],
    });
  }

  /**
   * Call this after a watch face was deleted. The watch keeps the index of its active watch face, so it may now show
   * another one.
   */
  remove(id: string): void {
    const { ids, activeId } = this.state;
    const remainingIds = ids.filter((installedId) => !isSameFace(installedId, id));
    const activeIndex = Math.min(ids.indexOf(activeId), remainingIds.length - 1);
    this.setState({ ids: remainingIds, activeId: remainingIds[activeIndex] ?? '' });
  }

  saveDesign(design: CustomDialItem): void {
    saveStoredDesign(this.watch, design);
    this.setState({ design });
  }
}
