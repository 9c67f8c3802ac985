import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { callCloudAs } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { FileStore } from '../../platform/FileStore';
import { getAppLogFolder, getWatchLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { withTimeout } from '../../platform/withTimeout';
import {
  type Archive,
  createArchive,
  createArchiveWithWatchLogs,
  type LogFileEntry,
  listLogFiles,
} from './logFiles';

export interface UploadLogParams {
  loginInfo?: LoginInfo;
  /** MAC address of the connected watch, or empty. */
  mac: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    uploadScreen: UploadLogParams;
  }
}

interface UploadLogState {
  loading: boolean;
  errorDesc: string;
  currentLogFile: LogFileEntry | undefined;
  logFileList: LogFileEntry[];
  watchLogFileList: LogFileEntry[];
  showCrashLogDialog: boolean;
  /** Whether the screen no longer waits for the watch's log files. */
  isLogTransportFinish: boolean;
}

const FORBIDDEN_CHARACTERS = /[!@#$%^&*！￥¥]/;
/** If the watch doesn't respond, the log files that it has sent earlier are used. */
const WATCH_LOGS_TIMEOUT_MS = 30_000;
const NO_BREAK_SPACE = '\u00A0';
const LOG_TAG = 'UploadLogScreen';

/** Uploads the log files of the app and the watch with the user's description of the problem. */
export class UploadLogScreen extends ScreenModel<UploadLogState> {
  private readonly session = getCurrentSession();
  private readonly mac: string;
  private readonly pid = ConnectDevicePresence.getInstance().pid;
  private phoneModel = '';
  private version = '';
  private swVersion = '';

  constructor(navigation: ScreenNavigation<UploadLogParams>) {
    super({
      loading: false,
      errorDesc: '',
      currentLogFile: undefined,
      logFileList: [],
      watchLogFileList: [],
      showCrashLogDialog: false,
      isLogTransportFinish: false,
    });
    this.mac = navigation.getParam('mac');
  }

  override onMount(): void {
    void this.loadVersions();
    void this.loadFileLists();
    void this.requestWatchLogs();
  }

  private async loadVersions(): Promise<void> {
    const returnEmptyText = () => '';
    this.phoneModel = await Iot.appManager.getSystemModel().catch(returnEmptyText);
    this.version = await Iot.appManager.getVersion().catch(returnEmptyText);
    this.swVersion = await Iot.devicesManager.getFirmwareVersion(this.mac).catch(returnEmptyText);
  }

  private async loadFileLists(): Promise<void> {
    const { state } = this;
    this.setState({
      logFileList: await listLogFiles(getAppLogFolder).catch(() => state.logFileList),
      watchLogFileList: await listLogFiles(getWatchLogFolder).catch(() => state.watchLogFileList),
    });
  }

  /** Requests the current log files from the watch. If it isn't connected, those that it has sent earlier are used. */
  private async requestWatchLogs(): Promise<void> {
    const { isDeviceConnect, requestLogUpload } = Iot.devicesManager;
    if (await isDeviceConnect(this.mac).catch(() => false)) {
      const logsPromise = requestLogUpload(this.mac)
        .catch(() => this.log('the watch did not send its log files'))
        .then(() => this.loadFileLists());
      await withTimeout(WATCH_LOGS_TIMEOUT_MS, logsPromise).catch(() => {});
    }
    this.setState({ isLogTransportFinish: true });
  }

  // Form fields

  setDescription = (errorDesc: string): void => this.setState({ errorDesc });

  openFileDialog = (): void => this.setState({ showCrashLogDialog: true });
  resetFile = (): void => this.setState({ currentLogFile: undefined, showCrashLogDialog: false });
  selectFile = (currentLogFile: LogFileEntry | undefined): void =>
    this.setState({ currentLogFile, showCrashLogDialog: false });

  get canUpload(): boolean {
    return this.state.currentLogFile !== undefined && this.state.errorDesc !== '';
  }

  // Uploading

  uploadLog = async (): Promise<void> => {
    const { errorDesc, currentLogFile, loading } = this.state;
    if (!currentLogFile || loading) return;
    if (FORBIDDEN_CHARACTERS.test(errorDesc)) return toastShort(Strings('upload_error_desc_hint'));
    this.setState({ loading: true });
    const archive = await this.createLogArchive(currentLogFile.title);
    this.setState({ currentLogFile: undefined });
    const description = errorDesc.replaceAll(' ', NO_BREAK_SPACE);
    const isUploaded = archive !== undefined && (await this._uploadToService(archive, description));
    this.setState({ loading: false, ...(isUploaded && { errorDesc: '' }) });
    if (isUploaded && phone.os === 'ios') await this.uploadWatchLog(currentLogFile.title, description);
  };

  private async createLogArchive(fileName: string): Promise<Archive | undefined> {
    try {
      if (phone.os === 'ios') return await createArchive(`${await getAppLogFolder()}/${fileName}`);
      return await createArchiveWithWatchLogs(fileName, this.state.watchLogFileList);
    } catch {
      this.log('load log fail, hide loading animation.');
      this.showMessage('log_load_fail');
      return undefined;
    }
  }

  /**
   * Uploads the watch's log file of the same day, if there is one. Only needed on iOS, where it's a separate archive.
   */
  private async uploadWatchLog(fileName: string, description: string): Promise<void> {
    const path = `${await getWatchLogFolder()}/${fileName}`;
    const archive = await createArchive(path).catch(() => undefined);
    if (archive && (await this._uploadToService(archive, `${description}(watch)`)))
      await this.deleteFile(path);
  }

  /** Uploads an archive. Returns whether this was successful. If not, the archive stays on the phone. */
  private async _uploadToService({ path, name }: Archive, description: string): Promise<boolean> {
    const { phoneModel, version, swVersion, pid } = this;
    try {
      const form = new FormData();
      form.append(
        'file',
        await FileStore.createFilePart(path, `Pelwyn-${phone.os}-${name}`, 'application/gzip'),
      );
      form.append('body', FileStore.createJsonPart({ description, swVersion, pid }));
      await callCloudAs(this.session, new VmWatchFetchAccess()._onUploadLog, { phoneModel, version, form });
      await this.deleteFile(path);
      this.showMessage('toast_upload_log_succ');
      return true;
    } catch (failure) {
      this.log(`HTTP Error:${(failure as Error).message}`);
      this.showMessage('toast_upload_log_error');
      return false;
    }
  }

  /** Deletes a file after its upload. Errors are only logged, because the upload was successful anyway. */
  private deleteFile(path: string): Promise<void> {
    return FileStore.remove(path).catch(() => this.log('an uploaded log file could not be deleted'));
  }

  /** Shows a message, even if the user has closed the screen, but not after their session has ended. */
  private showMessage(messageKey: TranslationKey): void {
    if (!this.session.hasEnded) toastShort(Strings(messageKey));
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog(LOG_TAG, message);
  }
}
