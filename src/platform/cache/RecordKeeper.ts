import { isDeepEqual } from '../isDeepEqual';
import { NotFoundError, settingStore } from '../storage/RecordStore';
import { completed } from './completed';
import { CachedRecords } from './defaults';

/** Where each record is stored that is loaded at the start. */
const startKeys = {
  appInfoCache: 'appInfo',
  userCacheArray: 'userAndPwd',
  wifiInfoCache: 'StorageWifiInfo',
  placeInfoDeviceMacCache: 'PlaceInfoDeviceMac',
  modelSetting: 'ModelSetting',
  customDialConfig: 'customDialConfig',
  customDialConfigSecond: 'customDialConfigSecond',
  faceDrafts: 'faceDrafts',
  waitingFaces: 'waitingFaces',
  takenFaces: 'takenFaces',
  epoConfig: 'epoConfig',
  lastTimeDeviceInfo: 'lastTimeConnectDevice',
  autoLoginCache: 'autoLoginConfig',
  timeZones: 'timeZoneProps',
  newVersionCache: 'newVersionProps',
  offeredFirmware: 'offeredFirmware',
  deviceUploadArray: 'addDeviceUpload',
  pendingWatchRemovals: 'watchRemovals',
  accountWatches: 'ownWatches',
  permissionsConfirmInfo: 'permissionsConfirmInfo',
  weatherInfos: 'weatherInfoProps',
  healthProps: 'healthProps',
  unitProps: 'unitProps',
  loginHost: 'loginHost',
  femaleHealthPhoneNotifyConfig: 'femalePhoneNotifyConfig',
  owners: 'recordOwners',
  deviceConfigList: 'userDeviceList',
  dialConfigList: 'userDialList',
  heartRateFunctionDatas: 'heartFunctionData',
  stepFunctionDatas: 'stepFunctionData',
  stressFunctionDatas: 'stressFunctionData',
  oxyBloodFunctionDatas: 'oxyFunctionData',
  sportFunctionDatas: 'sportFunctionData',
  sleepFunctionDatas: 'sleepFunctionData',
  activeFunctionDatas: 'avtiveFunctionData',
  aboutDevicesInfo: 'aboutDevicesInfo',
} as const;

type Field = keyof CachedRecords;
type StartField = keyof typeof startKeys;

/** Keeps the fields of `CachedRecords` and the stored records in step. */
export class RecordKeeper extends CachedRecords {
  /** Done when every field holds what was stored: from then on decisions may rest on them. */
  readonly whenLoaded: Promise<void>;

  /** What was changed while a record was still being loaded: done again on the loaded record. */
  private readonly earlyChanges = new Map<Field, (() => void)[]>();
  private readonly defaults = new CachedRecords();
  private readonly unitListeners = new Set<() => void>();
  /** How often each field has changed. */
  private readonly changes = new Map<Field, number>();

  constructor() {
    super();
    const fields = Object.keys(startKeys) as StartField[];
    this.whenLoaded = Promise.all(fields.map((field) => this.loadAtStart(field))).then(() => {});
  }

  /** Changes a field at once and stores it as a whole. */
  protected change<Kept extends StartField>(
    field: Kept,
    change: (record: CachedRecords[Kept]) => CachedRecords[Kept],
  ): void {
    const apply = () => this.put(field, change(this[field]));
    apply();
    const early = this.earlyChanges.get(field);
    if (early) early.push(apply);
    else void this.store(field, startKeys[field], this[field]);
  }

  /** Changes a field to another record, at once. */
  protected replacing<Kept extends StartField>(field: Kept): (record: CachedRecords[Kept]) => void {
    return (record) => this.change(field, () => record);
  }

  /** Changes one member of the record in a field, at once. */
  protected changing<Kept extends StartField, Member extends keyof CachedRecords[Kept]>(
    field: Kept,
    member: Member,
  ): (value: CachedRecords[Kept][Member]) => void {
    return (value) => this.change(field, (record) => Object.assign({}, record, { [member]: value }));
  }

  /** Loads the record of the field again. */
  protected loading(field: StartField): () => void {
    return () => void this.fetch(field, startKeys[field]);
  }

  /** Stores a record. The field follows when that is done. */
  protected saving<Kept extends StartField>(field: Kept): (record: CachedRecords[Kept]) => void {
    return (record) => {
      const early = this.earlyChanges.get(field);
      if (early) early.push(() => this.put(field, record));
      else void this.store(field, startKeys[field], record);
    };
  }

  /** Reads the stored record, not the field; fails when nothing is stored. */
  protected reading<Kept extends StartField>(field: Kept): () => Promise<CachedRecords[Kept]> {
    return () => this.read(field, startKeys[field]);
  }

  protected async read<Kept extends Field>(field: Kept, key: string): Promise<CachedRecords[Kept]> {
    const record = completed(await settingStore.load(key), this.defaults[field]);
    if (record === undefined) throw new NotFoundError(key);
    return record;
  }

  protected async store<Kept extends Field>(
    field: Kept,
    key: string,
    record: CachedRecords[Kept],
  ): Promise<void> {
    const isCurrent = this.outdateAnswers(field);
    try {
      await settingStore.saveIfChanged(key, record);
    } catch (error) {
      console.debug(`"${key}" was not stored`, error);
      return;
    }
    if (isCurrent()) await this.fetch(field, key);
  }

  /** Puts the stored record in the field. Without one, the field keeps what it holds. */
  protected async fetch(field: Field, key: string): Promise<void> {
    const isCurrent = this.untilNextChange(field);
    const stored = await this.storedRecord(field, key);
    if (stored !== undefined && isCurrent()) this.put(field, stored);
  }

  private async loadAtStart(field: StartField): Promise<void> {
    const early: (() => void)[] = [];
    this.earlyChanges.set(field, early);
    const stored = await this.storedRecord(field, startKeys[field]);
    this.earlyChanges.delete(field);

    if (stored !== undefined) this.put(field, stored);
    for (const change of early) change();
    if (early.length > 0) void this.store(field, startKeys[field], this[field]);
  }

  private put<Kept extends Field>(field: Kept, record: CachedRecords[Kept]): void {
    if (isDeepEqual(this[field], record)) return;
    (this as CachedRecords)[field] = record;
    if (field === 'unitProps') for (const tell of this.unitListeners) tell();
  }

  /** Hears of other units. The result ends that. */
  onUnits(tell: () => void): () => void {
    this.unitListeners.add(tell);
    return () => this.unitListeners.delete(tell);
  }

  /** Whatever the store was asked about the field so far is outdated. Gives what is true until the next change. */
  protected outdateAnswers(field: Field): () => boolean {
    this.changes.set(field, (this.changes.get(field) ?? 0) + 1);
    return this.untilNextChange(field);
  }

  private untilNextChange(field: Field): () => boolean {
    const change = this.changes.get(field);
    return () => this.changes.get(field) === change;
  }

  /** A store that fails is asked again: taken for empty, its record would be overwritten at the next change. */
  private async storedRecord<Kept extends Field>(
    field: Kept,
    key: string,
    attempts = 2,
  ): Promise<CachedRecords[Kept] | undefined> {
    try {
      return await this.read(field, key);
    } catch (error) {
      if (error instanceof NotFoundError) return undefined;
      console.debug(`"${key}" was not loaded`, error);
      return attempts > 1 ? this.storedRecord(field, key, attempts - 1) : undefined;
    }
  }
}
