import { isDeepEqual } from '../isDeepEqual';
import { NotFoundError, settingStore } from '../storage/RecordStore';
import { applyDefaults } from './applyDefaults';
import { CachedRecords } from './CachedRecords';

/** Storage keys of the records that are loaded when the app starts, by the names of their fields. */
const startupStorageKeys = {
  appInfoCache: 'appInfo',
  userCacheArray: 'userAndPwd',
  wifiInfoCache: 'StorageWifiInfo',
  placeInfoDeviceMacCache: 'PlaceInfoDeviceMac',
  modelSetting: 'ModelSetting',
  customDialConfig: 'customDialConfig',
  customDialConfigSecond: 'customDialConfigSecond',
  customFaceDrafts: 'faceDrafts',
  installedCustomFaces: 'takenFaces',
  epoConfig: 'epoConfig',
  lastTimeDeviceInfo: 'lastTimeConnectDevice',
  autoLoginCache: 'autoLoginConfig',
  timeZones: 'timeZoneProps',
  newVersionCache: 'newVersionProps',
  deviceUploadArray: 'addDeviceUpload',
  accountWatches: 'ownWatches',
  permissionsConfirmInfo: 'permissionsConfirmInfo',
  weatherInfos: 'weatherInfoProps',
  healthProps: 'healthProps',
  unitProps: 'unitProps',
  loginHost: 'loginHost',
  stravaUserId: 'stravaUserId',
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

type FieldName = keyof CachedRecords;
type StartupFieldName = keyof typeof startupStorageKeys;

/** Loads the stored records into the fields of `CachedRecords`, and stores their changes. */
export class SyncedRecords extends CachedRecords {
  /** Resolves when all fields have been loaded. Wait for it before you make decisions based on a field. */
  readonly whenLoaded: Promise<void>;

  /** Changes made while a record was still being loaded. They are applied to the loaded record again. */
  private readonly changesBeforeLoadByField = new Map<FieldName, (() => void)[]>();
  private readonly defaults = new CachedRecords();
  private readonly unitChangeHandlers = new Set<() => void>();
  /** Number of changes of each field. If it has increased since a load began, the result of that load is outdated. */
  private readonly changeCounts = new Map<FieldName, number>();

  constructor() {
    super();
    const fieldNames = Object.keys(startupStorageKeys) as StartupFieldName[];
    this.whenLoaded = Promise.all(fieldNames.map((fieldName) => this.loadAtStartup(fieldName))).then(
      () => {},
    );
  }

  /** Changes a field at once, and then stores its complete record. */
  protected updateRecord<Name extends StartupFieldName>(
    fieldName: Name,
    getNewRecord: (record: CachedRecords[Name]) => CachedRecords[Name],
  ): void {
    const applyChange = () => this.setField(fieldName, getNewRecord(this[fieldName]));
    applyChange();
    const changesBeforeLoad = this.changesBeforeLoadByField.get(fieldName);
    if (changesBeforeLoad) changesBeforeLoad.push(applyChange);
    else void this.saveRecord(fieldName, startupStorageKeys[fieldName], this[fieldName]);
  }

  /** Returns a function that replaces the record in a field at once, and then stores it. */
  protected createFieldSetter<Name extends StartupFieldName>(
    fieldName: Name,
  ): (record: CachedRecords[Name]) => void {
    return (record) => this.updateRecord(fieldName, () => record);
  }

  /** Returns a function that changes one member of the record in a field at once, and then stores the record. */
  protected createMemberSetter<Name extends StartupFieldName, Member extends keyof CachedRecords[Name]>(
    fieldName: Name,
    memberName: Member,
  ): (value: CachedRecords[Name][Member]) => void {
    return (value) =>
      this.updateRecord(fieldName, (record) => Object.assign({}, record, { [memberName]: value }));
  }

  /** Returns a function that loads the stored record into the field again. */
  protected createFieldLoader(fieldName: StartupFieldName): () => void {
    return () => void this.loadIntoField(fieldName, startupStorageKeys[fieldName]);
  }

  /** Returns a function that stores a record first, and then updates the field. */
  protected createRecordSaver<Name extends StartupFieldName>(
    fieldName: Name,
  ): (record: CachedRecords[Name]) => void {
    return (record) => {
      const changesBeforeLoad = this.changesBeforeLoadByField.get(fieldName);
      if (changesBeforeLoad) changesBeforeLoad.push(() => this.setField(fieldName, record));
      else void this.saveRecord(fieldName, startupStorageKeys[fieldName], record);
    };
  }

  /**
   * Returns a function that returns the stored record and leaves the field unchanged. It fails if nothing is stored.
   */
  protected createRecordLoader<Name extends StartupFieldName>(
    fieldName: Name,
  ): () => Promise<CachedRecords[Name]> {
    return () => this.loadRecord(fieldName, startupStorageKeys[fieldName]);
  }

  protected async loadRecord<Name extends FieldName>(
    fieldName: Name,
    key: string,
  ): Promise<CachedRecords[Name]> {
    const record = applyDefaults(await settingStore.load(key), this.defaults[fieldName]);
    if (record === undefined) throw new NotFoundError(key);
    return record;
  }

  protected async saveRecord<Name extends FieldName>(
    fieldName: Name,
    key: string,
    record: CachedRecords[Name],
  ): Promise<void> {
    this.discardPendingLoads(fieldName);
    const isUnchanged = this.createUnchangedCheck(fieldName);
    try {
      await settingStore.saveIfChanged(key, record);
    } catch (error) {
      console.debug(`Saving "${key}" failed`, error);
      return;
    }
    if (isUnchanged()) await this.loadIntoField(fieldName, key);
  }

  /** Loads the stored record into the field. If nothing is stored, the field stays unchanged. */
  protected async loadIntoField(fieldName: FieldName, key: string): Promise<void> {
    const isUnchanged = this.createUnchangedCheck(fieldName);
    const storedRecord = await this.loadRecordWithRetry(fieldName, key);
    if (storedRecord !== undefined && isUnchanged()) this.setField(fieldName, storedRecord);
  }

  private async loadAtStartup(fieldName: StartupFieldName): Promise<void> {
    const changesBeforeLoad: (() => void)[] = [];
    this.changesBeforeLoadByField.set(fieldName, changesBeforeLoad);
    const storedRecord = await this.loadRecordWithRetry(fieldName, startupStorageKeys[fieldName]);
    this.changesBeforeLoadByField.delete(fieldName);

    if (storedRecord !== undefined) this.setField(fieldName, storedRecord);
    for (const applyChange of changesBeforeLoad) applyChange();
    if (changesBeforeLoad.length > 0)
      void this.saveRecord(fieldName, startupStorageKeys[fieldName], this[fieldName]);
  }

  private setField<Name extends FieldName>(fieldName: Name, record: CachedRecords[Name]): void {
    if (isDeepEqual(this[fieldName], record)) return;
    (this as CachedRecords)[fieldName] = record;
    if (fieldName === 'unitProps') for (const handler of this.unitChangeHandlers) handler();
  }

  /** Calls the handler when the user's units change. The returned function removes it. */
  onUnitsChange(handler: () => void): () => void {
    this.unitChangeHandlers.add(handler);
    return () => this.unitChangeHandlers.delete(handler);
  }

  /** Makes sure that loads which have already started don't overwrite the field. */
  protected discardPendingLoads(fieldName: FieldName): void {
    this.changeCounts.set(fieldName, (this.changeCounts.get(fieldName) ?? 0) + 1);
  }

  /** Returns a function that tells whether the field is unchanged since this call. */
  private createUnchangedCheck(fieldName: FieldName): () => boolean {
    const previousCount = this.changeCounts.get(fieldName);
    return () => this.changeCounts.get(fieldName) === previousCount;
  }

  /**
   * Loads a record, and tries again if reading fails. Otherwise the record would count as missing, and the next change
   * would overwrite it.
   */
  private async loadRecordWithRetry<Name extends FieldName>(
    fieldName: Name,
    key: string,
    attemptsLeft = 2,
  ): Promise<CachedRecords[Name] | undefined> {
    try {
      return await this.loadRecord(fieldName, key);
    } catch (error) {
      if (error instanceof NotFoundError) return undefined;
      console.debug(`Loading "${key}" failed`, error);
      return attemptsLeft > 1 ? this.loadRecordWithRetry(fieldName, key, attemptsLeft - 1) : undefined;
    }
  }
}
