import { getCloudBaseUrl } from '../../../platform/cloudUrls';
import { DataCache } from '../../../platform/DataCache';
import { FileStore } from '../../../platform/FileStore';
import { getFileNameFromUrl } from '../../../platform/storage/getFileNameFromUrl';
import type { NewFirmware } from './findNewFirmware';

const IDLE_TIMEOUT_MS = 300_000;

/** Key of the error message: the download failed, or the phone's storage is full. */
export type DownloadErrorKey = 'network_error' | 'no_storage_tips';

/** Each platform words this error differently. */
const isStorageFullError = ({ name, message }: Error) => /quota|space/i.test(`${name} ${message}`);

/** Only the app's own cloud may send firmware without encryption. */
function isTrustedUrl(url: string): boolean {
  const cloudUrls = [getCloudBaseUrl(''), getCloudBaseUrl(DataCache.getInstance().loginHost)];
  return url.startsWith('https://') || cloudUrls.some((cloudUrl) => url.startsWith(`${cloudUrl}/`));
}

/**
 * A firmware file that the phone downloads for the watch. It's kept until the watch has received it, so that a second
 * attempt needs no new download.
 */
export class FirmwareFile {
  readonly path: string | undefined;

  constructor(private readonly firmware: NewFirmware) {
    const name = getFileNameFromUrl(firmware.url ?? '');
    this.path = name && `${FileStore.cacheFolder}/ota/${name}`;
  }

  /** File size in kilobytes, rounded up as in the cloud. */
  get sizeKb(): number {
    return this.firmware.fileSize ?? 0;
  }

  async isDownloaded(): Promise<boolean> {
    if (!this.path) return false;
    const savedFileId = await FileStore.readText(this.fileIdPath).catch(() => '');
    return savedFileId === this.fileId && (await this.isComplete());
  }

  /** Downloads the file. Returns an error key if that fails. */
  async download(signal?: AbortSignal): Promise<DownloadErrorKey | undefined> {
    const { url = '' } = this.firmware;
    if (!this.path || !isTrustedUrl(url)) return 'network_error';
    try {
      await FileStore.download(url, this.path, { timeoutMs: IDLE_TIMEOUT_MS, signal });
      if (!(await this.isComplete())) return 'network_error';
      await FileStore.write(this.fileIdPath, this.fileId);
      return undefined;
    } catch (error) {
      return isStorageFullError(error as Error) ? 'no_storage_tips' : 'network_error';
    }
  }

  async remove(): Promise<void> {
    if (!this.path) return;
    await FileStore.remove(this.fileIdPath);
    await FileStore.remove(this.path);
  }

  /** Identifies the file. Its name isn't enough, because the cloud may use the same name for the next version. */
  private get fileId(): string {
    return `${this.firmware.newVersion} ${this.firmware.url}`;
  }

  private get fileIdPath(): string {
    return `${this.path}.origin`;
  }

  private async isComplete(): Promise<boolean> {
    return Math.ceil((await FileStore.getSize(this.path ?? '')) / 1024) === this.sizeKb;
  }
}
