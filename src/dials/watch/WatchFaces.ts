import { createStore, type StoreApi } from 'zustand/vanilla';
import type { Dynamics } from '../../app/context/dynamics';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { callCloud } from '../../cloud/callCloud';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { isConnectedEvent, isSameWatch } from '../../device/presence/connectTypes';
import type { ScreenLife } from '../../device/transfer/onConnectionLost';
import type { CustomDialItem } from '../../platform/DataCache';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { type FaceOwner, ownerKey, saveLook, storedLook } from '../custom/look';
import { nameOf } from '../custom/pictureFiles';
import { endUpload, isEdited, uploadWaiting } from '../custom/pictureUpload';
import { noteTaken, takenFace } from '../custom/takenFace';
import { builtInFaces } from '../faces/builtInFaces';
import { CUSTOM_DIAL_ID, type DialItem, isSameFace } from '../faces/DialItem';
import {
  CUSTOM_INDEX,
  emptyCustomFace,
  facesIn,
  isSecondModel,
  marketFace,
  watchFace,
} from '../faces/faceRecords';
import type { FaceLink, FacesOnWatch } from './FaceLink';
import { FacePlaces } from './FacePlaces';
import { FaceRow } from './FaceRow';

export interface WatchFacesState extends FacesOnWatch {
  /** Those that the watch holds for good, as far as the phone knows more of them than their ids. */
  faces: DialItem[];
  /** The user's picture, as the cloud has it. */
  customFace: DialItem;
  /** How the time looks on that picture. */
  look: CustomDialItem;
}

const cloud = new VmWatchFetchAccess();

/** The device tab has one, the market above it another. */
const open = new Set<WatchFaces>();
/** How often they have asked for the user's picture. */
let questions = 0;

/**
 * What a watch holds and shows. The face market makes it, and every screen that it opens looks at the same one: so
 * they agree with the watch and with each other, also when a face is changed on the watch itself.
 */
export class WatchFaces {
  readonly store: StoreApi<WatchFacesState>;
  readonly link: FaceLink;
  private readonly signIn = getCurrentSession();
  /** The question that has brought the user's picture. */
  private answered = 0;

  constructor(
    screen: ScreenLife,
    readonly watch: FaceOwner & { readonly mac: string },
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
    /** What the cloud has told of faces, the newest first. */
    private records: readonly DialItem[] = [],
  ) {
    const { mac, pid } = watch;
    this.link = isSecondModel(pid) ? new FaceRow(mac, pid) : new FacePlaces(mac, pid);
    const builtIn = isSecondModel(pid) ? [] : builtInFaces(dynamics);
    this.store = createStore<WatchFacesState>(() => ({
      ids: builtIn.map(({ id }) => id),
      activeId: '',
      capacity: Number.POSITIVE_INFINITY,
      faces: builtIn,
      customFace: emptyCustomFace(pid, dynamics),
      look: storedLook(watch),
    }));
    open.add(this);
    screen.addCleanup(() => open.delete(this));
    screen.listen('ChangeDiaEvent', (event) => {
      if (event.category !== 'ChangeDiaEvent') return;
      this.take(this.link.hear(event, this.state));
      this.fetchUnknown().catch(() => {});
    });
    // The wearer may have chosen another one while the link was gone.
    screen.listen('ConnectEvent', (event) => {
      if (!isConnectedEvent(event) || !isSameWatch(event.mac, mac)) return;
      this.read()
        .then(() => this.fetchUnknown())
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
    return this.state.ids.some((held) => isSameFace(held, id));
  }

  /** Asks the watch. Fails when it doesn't answer. */
  async read(): Promise<void> {
    this.take(await withTimeout(DEFAULT_TIMEOUT_MS, this.link.read()));
  }

  private async fetchUnknown(): Promise<void> {
    if (this.unknownIds.length > 0) await this.fetchRecords();
  }

  /** Asks the cloud what the faces on the watch are. Fails when it doesn't know all of them; the others are shown. */
  async fetchRecords(): Promise<void> {
    const { ids } = this.state;
    if (!isSecondModel(this.watch.pid) || ids.join() === CUSTOM_DIAL_ID) return;
    const records = await callCloud(cloud._onGetDialBatch, { ids: ids.join() }, (list: FaceRecord[]) =>
      facesIn({ list }).map((record) => watchFace(record, this.dynamics.language.languageId)),
    );
    this.records = [...records, ...this.records];
    this.arrange();
    if (records.length === 0 || this.unknownIds.length > 0)
      throw new Error('The cloud does not know all faces of the watch.');
  }

  /** The picture face as the cloud has it. One that still waits for the cloud then goes up, which nobody waits for. */
  async fetchCustomFace(): Promise<void> {
    await this.fetchPicture();
    this.uploadPicture().catch(() => {});
  }

  /** Whether there was something to give to the cloud. Fails as the request does. */
  async uploadPicture(): Promise<boolean> {
    const face = await uploadWaiting(this.watch, this.signIn);
    // The cloud would now tell of the next user's picture.
    this.signIn.assertActive();
    if (!face) return false;
    await this.fetchPicture();
    const { icon: picture } = this.state.customFace;
    if (typeof picture === 'string' && !isEdited(this.watch)) {
      // It may have got another look since.
      const taken = takenFace(face.mac);
      if (taken && nameOf(taken.picture) === nameOf(face.picture)) noteTaken({ ...taken, picture });
      endUpload(this.watch, face);
    }
    return true;
  }

  /** Without a record, or without the cloud, there is an empty face. */
  private async fetchPicture(): Promise<void> {
    const { watch, dynamics } = this;
    const question = ++questions;
    const wish = { pid: watch.pid, customIndex: CUSTOM_INDEX };
    const record = await callCloud(cloud._onGetCustomDial, wish, ({ list }) => list[0]).catch(
      () => undefined,
    );
    const customFace = record
      ? marketFace({ ...record, name: dynamics.language.strings('custom') }, watch.pid, dynamics)
      : emptyCustomFace(watch.pid, dynamics);
    this.showPicture(customFace, question);
    // Once the cloud has the photo, no draft has it any more: whoever shows the face must know of the new picture.
    const others = [...open].filter((faces) => faces !== this && ownerKey(faces.watch) === ownerKey(watch));
    if (record) for (const faces of others) faces.showPicture(customFace, question);
  }

  /** A late answer replaces none to a later question. */
  private showPicture(customFace: DialItem, question: number): void {
    if (question < this.answered) return;
    this.answered = question;
    this.store.setState({ customFace, look: storedLook(this.watch) });
    this.arrange();
  }

  /** Has the watch show one of its faces. Fails with a `FaceRefusal`. */
  async show(id: string): Promise<void> {
    const { state } = this;
    await this.link.show(id, state);
    this.take({ ids: this.state.ids, activeId: id, capacity: state.capacity });
  }

  /** The watch has taken a face and shows it. Its own report comes later. */
  add(face: DialItem, replacedId?: string): void {
    this.records = [face, ...this.records];
    this.take(this.link.withFace(face.id, this.state, replacedId));
  }

  /** The watch has let go of a face. It shows the one that has come to the place of its active one. */
  remove(id: string): void {
    const { ids, activeId, capacity } = this.state;
    const active = ids.indexOf(activeId);
    const left = ids.filter((held) => !isSameFace(held, id));
    this.take({ ids: left, activeId: left[Math.min(active, left.length - 1)] ?? '', capacity });
  }

  take(onWatch: FacesOnWatch): void {
    this.store.setState(onWatch);
    this.arrange();
  }

  setLook(look: CustomDialItem): void {
    saveLook(this.watch, look);
    this.store.setState({ look });
  }

  private get unknownIds(): string[] {
    return this.state.ids.filter((id) => id !== CUSTOM_DIAL_ID && !this.recordOf(id));
  }

  private recordOf(id: string): DialItem | undefined {
    return this.records.find((face) => isSameFace(face.id, id));
  }

  /** The first model's faces never change: what it holds besides is not shown among them. */
  private arrange(): void {
    const { pid } = this.watch;
    if (!isSecondModel(pid)) return;
    const { ids, customFace } = this.state;
    const picture = { ...customFace, id: CUSTOM_DIAL_ID };
    this.store.setState({
      faces: ids.flatMap((id) => (id === CUSTOM_DIAL_ID ? picture : (this.recordOf(id) ?? []))),
    });
  }
}
