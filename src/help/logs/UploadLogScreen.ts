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
import { appLogFolder, watchLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { withTimeout } from '../../platform/withTimeout';
import { type Archive, archiveOf, archiveWithWatchLogs, type LogFileEntry, logEntries } from './logFiles';

export interface UploadLogParams {
  loginInfo?: LoginInfo;
  /** The connected watch's, or empty. */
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
  /** The watch has sent its logs, or there is none to wait for. */
  isLogTransportFinish: boolean;
}

const REFUSED_CHARACTERS = /[!@#$%^&*！￥¥]/;
/** The logs that are there will do for who has a silent watch. */
const PATIENCE_WITH_WATCH = 30_000;
const NO_BREAK_SPACE = '\u00A0';
const TAG = 'UploadLogScreen';

/** Sends a log of the app, and those of the watch, with what the user says of them. */
export class UploadLogScreen extends ScreenModel<UploadLogState> {
  private readonly signIn = getCurrentSession();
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
    void this.identify();
    void this.listFiles();
    void this.fetchWatchLogs();
  }

  private async identify(): Promise<void> {
    const unknown = () => '';
    this.phoneModel = await Iot.appManager.getSystemModel().catch(unknown);
    this.version = await Iot.appManager.getVersion().catch(unknown);
    this.swVersion = await Iot.devicesManager.getFirmwareVersion(this.mac).catch(unknown);
  }

  private async listFiles(): Promise<void> {
    const { state } = this;
    this.setState({
      logFileList: await logEntries(appLogFolder).catch(() => state.logFileList),
      watchLogFileList: await logEntries(watchLogFolder).catch(() => state.watchLogFileList),
    });
  }

  /** Without its watch, the logs that it has sent before will do. */
  private async fetchWatchLogs(): Promise<void> {
    const { isDeviceConnect, requestLogUpload } = Iot.devicesManager;
    if (await isDeviceConnect(this.mac).catch(() => false)) {
      const arrival = requestLogUpload(this.mac)
        .catch(() => this.log('the watch has not sent its logs'))
        .then(() => this.listFiles());
      await withTimeout(PATIENCE_WITH_WATCH, arrival).catch(() => {});
    }
    this.setState({ isLogTransportFinish: true });
  }

  // The form

  describe = (errorDesc: string): void => this.setState({ errorDesc });

  openFiles = (): void => this.setState({ showCrashLogDialog: true });
  resetFile = (): void => this.setState({ currentLogFile: undefined, showCrashLogDialog: false });
  chooseFile = (currentLogFile: LogFileEntry | undefined): void =>
    this.setState({ currentLogFile, showCrashLogDialog: false });

  get canUpload(): boolean {
    return this.state.currentLogFile !== undefined && this.state.errorDesc !== '';
  }

  // The upload

  upload = async (): Promise<void> => {
    const { errorDesc, currentLogFile, loading } = this.state;
    if (!currentLogFile || loading) return;
    if (REFUSED_CHARACTERS.test(errorDesc)) return toastShort(Strings('upload_error_desc_hint'));
    this.setState({ loading: true });
    const archive = await this.prepare(currentLogFile.title);
    this.setState({ currentLogFile: undefined });
    const description = errorDesc.replaceAll(' ', NO_BREAK_SPACE);
    const isDone = archive !== undefined && (await this._uploadToService(archive, description));
    this.setState({ loading: false, ...(isDone && { errorDesc: '' }) });
    if (isDone && phone.kind === 'ios') await this.uploadWatchLog(currentLogFile.title, description);
  };

  private async prepare(title: string): Promise<Archive | undefined> {
    try {
      if (phone.kind === 'ios') return await archiveOf(`${await appLogFolder()}/${title}`);
      return await archiveWithWatchLogs(title, this.state.watchLogFileList);
    } catch {
      this.log('load log fail, hide loading animation.');
      this.tell('log_load_fail');
      return undefined;
    }
  }

  /** iOS sends the watch's log of the same day by itself, where there is one. */
  private async uploadWatchLog(title: string, description: string): Promise<void> {
    const path = `${await watchLogFolder()}/${title}`;
    const archive = await archiveOf(path).catch(() => undefined);
    if (archive && (await this._uploadToService(archive, `${description}(watch)`))) await this.remove(path);
  }

  /** Whether the cloud has it. Otherwise the archive stays on the phone. */
  private async _uploadToService({ path, name }: Archive, description: string): Promise<boolean> {
    const { phoneModel, version, swVersion, pid } = this;
    try {
      const form = new FormData();
      form.append('file', await FileStore.formPart(path, `Pelwyn-${phone.kind}-${name}`, 'application/gzip'));
      form.append('body', FileStore.jsonPart({ description, swVersion, pid }));
      await callCloudAs(this.signIn, new VmWatchFetchAccess()._onUploadLog, { phoneModel, version, form });
      await this.remove(path);
      this.tell('toast_upload_log_succ');
      return true;
    } catch (failure) {
      this.log(`HTTP Error:${(failure as Error).message}`);
      this.tell('toast_upload_log_error');
      return false;
    }
  }

  /** What the cloud has is sent, whether the phone can delete its copy or not. */
  private remove(path: string): Promise<void> {
    return FileStore.remove(path).catch(() => this.log('a log that was sent could not be deleted'));
  }

  /** Also to a user who has left the page meanwhile, but not to the next one. */
  private tell(outcome: TranslationKey): void {
    if (!this.signIn.hasEnded) toastShort(Strings(outcome));
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog(TAG, message);
  }
}
