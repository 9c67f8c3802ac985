import { createStore, type StoreApi } from 'zustand/vanilla';
import type { Dynamics } from '../../app/context/dynamics';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { callCloud } from '../../cloud/callCloud';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { isConnectedEvent, isSameWatch } from '../../device/presence/connectTypes';
import type { ScreenLifecycle } from '../../device/transfer/onConnectionLost';
import type { CustomDialItem } from '../../platform/DataCache';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { type FaceOwner, getOwnerKey, getStoredDesign, saveStoredDesign } from '../custom/customFaceDesign';
import { finishFaceUpload, isBeingEdited, uploadPendingFace } from '../custom/customFaceUpload';
import { getFileName } from '../custom/imageFiles';
import { getInstalledFace, saveInstalledFace } from '../custom/installedCustomFace';
import { CUSTOM_DIAL_ID, type DialItem, isSameFace } from '../faces/DialItem';
import {
  CUSTOM_INDEX,
  createEmptyCustomFace,
  getValidRecords,
  isSecondModel,
  toInstalledFace,
  toStoreFace,
} from '../faces/faceRecords';
import { getBuiltInFaces } from '../faces/getBuiltInFaces';
import { FirstModelFaceCommands } from './FirstModelFaceCommands';
import { SecondModelFaceCommands } from './SecondModelFaceCommands';
import type { FacesOnWatch, WatchFaceCommands } from './WatchFaceCommands';

export interface WatchFacesState extends FacesOnWatch {
  /** Those that the watch holds for good, as far as the phone knows more of them than their ids. */
  faces: DialItem[];
  /** The user's picture, as the cloud has it. */
  customFace: DialItem;
  /** How the time looks on that picture. */
  design: CustomDialItem;
}

const cloud = new VmWatchFetchAccess();

/** The device tab has one, the market above it another. */
const openInstances = new Set<WatchFaces>();
/** How often they have asked for the user's picture. */
let requestCount = 0;

/**
 * What a watch holds and shows. The face market makes it, and every screen that it opens looks at the same one: so
 * they agree with the watch and with each other, also when a face is changed on the watch itself.
 */
export class WatchFaces {
  readonly store: StoreApi<WatchFacesState>;
  readonly commands: WatchFaceCommands;
  private readonly session = getCurrentSession();
  /** The question that has brought the user's picture. */
  private latestResponse = 0;

  constructor(
    screen: ScreenLifecycle,
    readonly watch: FaceOwner & { readonly mac: string },
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
    /** What the cloud has told of faces, the newest first. */
    private knownFaces: readonly DialItem[] = [],
  ) {
    const { mac, pid } = watch;
    this.commands = isSecondModel(pid)
      ? new SecondModelFaceCommands(mac, pid)
      : new FirstModelFaceCommands(mac, pid);
    const builtIn = isSecondModel(pid) ? [] : getBuiltInFaces(dynamics);
    this.store = createStore<WatchFacesState>(() => ({
      ids: builtIn.map(({ id }) => id),
      activeId: '',
      capacity: Number.POSITIVE_INFINITY,
      faces: builtIn,
      customFace: createEmptyCustomFace(pid, dynamics),
      design: getStoredDesign(watch),
    }));
    openInstances.add(this);
    screen.addCleanup(() => openInstances.delete(this));
    screen.listen('ChangeDiaEvent', (event) => {
      if (event.category !== 'ChangeDiaEvent') return;
      this.setFacesOnWatch(this.commands.applyChangeEvent(event, this.state));
      this.requestUnknownFaces().catch(() => {});
    });
    // The wearer may have chosen another one while the link was gone.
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

  /** One place is always kept free, and the user's picture needs none. */
  get isFull(): boolean {
    const { ids, capacity } = this.state;
    return ids.filter((id) => id !== CUSTOM_DIAL_ID).length >= capacity - 1;
  }

  has(id: string): boolean {
    return this.state.ids.some((installedId) => isSameFace(installedId, id));
  }

  /** Asks the watch. Fails when it doesn't answer. */
  async readFromWatch(): Promise<void> {
    this.setFacesOnWatch(await withTimeout(DEFAULT_TIMEOUT_MS, this.commands.read()));
  }

  private async requestUnknownFaces(): Promise<void> {
    if (this.unknownIds.length > 0) await this.requestFaceDetails();
  }

  /** Asks the cloud what the faces on the watch are. Fails when it doesn't know all of them; the others are shown. */
  async requestFaceDetails(): Promise<void> {
    const { ids } = this.state;
    if (!isSecondModel(this.watch.pid) || ids.join() === CUSTOM_DIAL_ID) return;
    const records = await callCloud(cloud._onGetDialBatch, { ids: ids.join() }, (list: FaceRecord[]) =>
      getValidRecords({ list }).map((record) => toInstalledFace(record, this.dynamics.language.languageId)),
    );
    this.knownFaces = [...records, ...this.knownFaces];
    this.updateFaceList();
    if (records.length === 0 || this.unknownIds.length > 0)
      throw new Error('The cloud does not know all faces of the watch.');
  }

  /** The picture face as the cloud has it. One that still waits for the cloud then goes up, which nobody waits for. */
  async syncCustomFace(): Promise<void> {
    await this.requestCustomFace();
    this.uploadPendingImage().catch(() => {});
  }

  /** Whether there was something to give to the cloud. Fails as the request does. */
  async uploadPendingImage(): Promise<boolean> {
    const face = await uploadPendingFace(this.watch, this.session);
    // The cloud would now tell of the next user's picture.
    this.session.assertActive();
    if (!face) return false;
    await this.requestCustomFace();
    const { icon: picture } = this.state.customFace;
    if (typeof picture === 'string' && !isBeingEdited(this.watch)) {
      // It may have got another look since.
      const installedFace = getInstalledFace(face.mac);
      if (installedFace && getFileName(installedFace.picture) === getFileName(face.picture))
        saveInstalledFace({ ...installedFace, picture });
      finishFaceUpload(this.watch, face);
    }
    return true;
  }

  /** Without a record, or without the cloud, there is an empty face. */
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
    // Once the cloud has the photo, no draft has it any more: whoever shows the face must know of the new picture.
    const otherInstances = [...openInstances].filter(
      (faces) => faces !== this && getOwnerKey(faces.watch) === getOwnerKey(watch),
    );
    if (record) for (const faces of otherInstances) faces.setCustomFace(customFace, requestNumber);
  }

  /** A late answer replaces none to a later question. */
  private setCustomFace(customFace: DialItem, requestNumber: number): void {
    if (requestNumber < this.latestResponse) return;
    this.latestResponse = requestNumber;
    this.store.setState({ customFace, design: getStoredDesign(this.watch) });
    this.updateFaceList();
  }

  /** Has the watch show one of its faces. Fails with a `FaceRefusal`. */
  async activate(id: string): Promise<void> {
    const { state } = this;
    await this.commands.activate(id, state);
    this.setFacesOnWatch({ ids: this.state.ids, activeId: id, capacity: state.capacity });
  }

  /** The watch has taken a face and shows it. Its own report comes later. */
  add(face: DialItem, replacedId?: string): void {
    this.knownFaces = [face, ...this.knownFaces];
    this.setFacesOnWatch(this.commands.addInstalledFace(face.id, this.state, replacedId));
  }

  /** The watch has let go of a face. It shows the one that has come to the place of its active one. */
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

  /** The first model's faces never change: what it holds besides is not shown among them. */
  private updateFaceList(): void {
    const { pid } = this.watch;
    if (!isSecondModel(pid)) return;
    const { ids, customFace } = this.state;
    const customFaceItem = { ...customFace, id: CUSTOM_DIAL_ID };
    this.store.setState({
      faces: ids.flatMap((id) => (id === CUSTOM_DIAL_ID ? customFaceItem : (this.findFace(id) ?? []))),
    });
  }
}
