import { createStore, type StoreApi } from 'zustand/vanilla';
import type { Dynamics } from '../../app/context/dynamics';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { callCloud } from '../../cloud/callCloud';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { isConnectedEvent, isSameWatch } from '../../device/presence/connectTypes';
import type { ScreenLifecycle } from '../../device/transfer/onConnectionLost';
import type { CustomDialItem, InstalledCustomFace } from '../../platform/DataCache';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { type FaceOwner, getOwnerKey, getStoredDesign, saveStoredDesign } from '../custom/customFaceDesign';
import { finishFaceUpload, isEditorOpen, uploadPendingFace } from '../custom/customFaceUpload';
import { getFileName } from '../custom/imageFiles';
import { getInstalledFace, saveInstalledFace } from '../custom/installedCustomFace';
import { CUSTOM_DIAL_ID, type DialItem, isSameFace } from '../faces/DialItem';
import {
  CUSTOM_INDEX,
  createEmptyCustomFace,
  getValidRecords,
  toInstalledFace,
  toStoreFace,
} from '../faces/faceRecords';
import { getBuiltInFaces } from '../faces/getBuiltInFaces';
import { FirstModelFaceCommands } from './FirstModelFaceCommands';
import { SecondModelFaceCommands } from './SecondModelFaceCommands';
import type { FacesOnWatch, WatchFaceCommands } from './WatchFaceCommands';

export interface WatchFacesState extends FacesOnWatch {
  /** The watch faces on the watch, without those whose details are unknown. */
  faces: DialItem[];
  /** The user's custom watch face, with the image from the cloud. */
  customFace: DialItem;
  /** The stored design of the custom watch face. */
  design: CustomDialItem;
}

const cloud = new VmWatchFetchAccess();

/** All instances in use. The device tab has one, and the store has another. */
const openInstances = new Set<WatchFaces>();
/** Number of requests for the custom watch face, from all instances. */
let requestCount = 0;

/**
 * The watch faces on a watch. The store creates an instance and passes it to all screens that it opens. This way, they
 * all show the same, even after a change on the watch itself.
 */
export class WatchFaces {
  readonly store: StoreApi<WatchFacesState>;
  readonly commands: WatchFaceCommands;
  private readonly session = getCurrentSession();
  /** Number of the request whose response is shown. */
  private latestResponseNumber = 0;

  constructor(
    screen: ScreenLifecycle,
    readonly watch: FaceOwner & { readonly mac: string },
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
    /** Watch faces whose details are known, the newest first. */
    private knownFaces: readonly DialItem[] = [],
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
      faces: builtInFaces,
      customFace: createEmptyCustomFace(pid, dynamics),
      design: getStoredDesign(watch),
    }));
    openInstances.add(this);
    screen.addCleanup(() => openInstances.delete(this));
    screen.listen('ChangeDiaEvent', (event) => {
      if (event.category !== 'ChangeDiaEvent') return;
      this.setFacesOnWatch(this.commands.getFacesAfterEvent(event, this.state));
      this.requestUnknownFaces().catch(() => {});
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
    this.setFacesOnWatch(await withTimeout(DEFAULT_TIMEOUT_MS, this.commands.readFaces()));
  }

  private async requestUnknownFaces(): Promise<void> {
    if (this.unknownIds.length > 0) await this.requestFaceDetails();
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
    this.knownFaces = [...records, ...this.knownFaces];
    this.updateFaceList();
    if (records.length === 0 || this.unknownIds.length > 0)
      throw new Error("The cloud doesn't know all watch faces on the watch.");
  }

  /** Requests the custom watch face from the cloud, and then starts a pending upload without waiting for it. */
  async syncCustomFace(): Promise<void> {
    await this.requestCustomFace();
    this.uploadPendingImage().catch(() => {});
  }

  /** Uploads the custom watch face if it's pending. Returns false if there is none. Fails if the request fails. */
  async uploadPendingImage(): Promise<boolean> {
    const face = await uploadPendingFace(this.watch, this.session);
    // If another user has signed in, the cloud would return their custom watch face.
    this.session.assertActive();
    if (!face) return false;
    await this.requestCustomFace();
    this.replacePhoneImage(face);
    return true;
  }

  /**
   * Replaces the phone's copy of an uploaded image with the cloud's copy. Does nothing if the cloud hasn't returned its
   * URL, or if an editor is open. In both cases, the next call of `uploadPendingImage` tries again.
   */
  private replacePhoneImage(face: InstalledCustomFace): void {
    const { icon: picture } = this.state.customFace;
    if (typeof picture !== 'string' || isEditorOpen(this.watch)) return;
    // Replace only the image. The rest of the design may have changed during the upload.
    const installedFace = getInstalledFace(face.mac);
    if (installedFace && getFileName(installedFace.picture) === getFileName(face.picture))
      saveInstalledFace({ ...installedFace, picture });
    finishFaceUpload(this.watch, face);
  }

  /** Requests the custom watch face from the cloud. It's empty if there is none, or if the request fails. */
  private async requestCustomFace(): Promise<void> {
    const { watch, dynamics } = this;
    const requestNumber = ++requestCount;
    const params = { pid: watch.pid, customIndex: CUSTOM_INDEX };
    const record = await callCloud(cloud._onGetCustomDial, params, ({ list }) => list[0]).catch(
      () => undefined,
    );
    const customFace = record
      ? toStoreFace({ ...record, name: dynamics.language.strings('custom') }, watch.pid, dynamics)
      : createEmptyCustomFace(watch.pid, dynamics);
    this.setCustomFace(customFace, requestNumber);
    // Update the other instances, too. The draft's image is deleted after the upload, so they need the new URL.
    const otherInstances = [...openInstances].filter(
      (instance) => instance !== this && getOwnerKey(instance.watch) === getOwnerKey(watch),
    );
    if (record) for (const instance of otherInstances) instance.setCustomFace(customFace, requestNumber);
  }

  /** Ignores the response if a later request has already received one. */
  private setCustomFace(customFace: DialItem, requestNumber: number): void {
    if (requestNumber < this.latestResponseNumber) return;
    this.latestResponseNumber = requestNumber;
    this.store.setState({ customFace, design: getStoredDesign(this.watch) });
    this.updateFaceList();
  }

  /** Shows a watch face that is already on the watch. Fails with `ActivateFaceFailure`. */
  async activate(id: string): Promise<void> {
    const { state } = this;
    await this.commands.activate(id, state);
    this.setFacesOnWatch({ ids: this.state.ids, activeId: id, capacity: state.capacity });
  }

  /** Call this after a watch face was installed, because the watch reports the change only later. */
  add(face: DialItem, replacedId?: string): void {
    this.knownFaces = [face, ...this.knownFaces];
    this.setFacesOnWatch(this.commands.getFacesAfterInstall(face.id, this.state, replacedId));
  }

  /**
   * Call this after a watch face was deleted. The watch keeps the index of its active watch face, so it may now show
   * another one.
   */
  remove(id: string): void {
    const { ids, activeId, capacity } = this.state;
    const activeIndex = ids.indexOf(activeId);
    const remainingIds = ids.filter((installedId) => !isSameFace(installedId, id));
    this.setFacesOnWatch({
      ids: remainingIds,
      activeId: remainingIds[Math.min(activeIndex, remainingIds.length - 1)] ?? '',
      capacity,
    });
  }

  setFacesOnWatch(facesOnWatch: FacesOnWatch): void {
    this.store.setState(facesOnWatch);
    this.updateFaceList();
  }

  saveDesign(design: CustomDialItem): void {
    saveStoredDesign(this.watch, design);
    this.store.setState({ design });
  }

  private get unknownIds(): string[] {
    return this.state.ids.filter((id) => id !== CUSTOM_DIAL_ID && !this.findFace(id));
  }

  private findFace(id: string): DialItem | undefined {
    return this.knownFaces.find((face) => isSameFace(face.id, id));
  }

  /** Updates `faces`. For the first watch model, this list always shows the built-in watch faces. */
  private updateFaceList(): void {
    const { pid } = this.watch;
    if (!isSecondWatchModel(pid)) return;
    const { ids, customFace } = this.state;
    const customFaceItem = { ...customFace, id: CUSTOM_DIAL_ID };
    this.store.setState({
      faces: ids.flatMap((id) => (id === CUSTOM_DIAL_ID ? customFaceItem : (this.findFace(id) ?? []))),
    });
  }
}
