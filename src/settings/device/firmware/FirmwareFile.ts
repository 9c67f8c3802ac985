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

  /** Whether the phone has the complete file. */
  async isDownloaded(): Promise<boolean> {
    if (!this.path || !(await FileStore.exists(this.path))) return false;
    return Math.ceil((await FileStore.getSize(this.path)) / 1024) === this.sizeKb;
  }

  /** Downloads the file. Returns an error key if that fails. */
  async download(signal?: AbortSignal): Promise<DownloadErrorKey | undefined> {
    const { url = '' } = this.firmware;
    if (!this.path || !isTrustedUrl(url)) return 'network_error';
    try {
      await FileStore.download(url, this.path, { timeoutMs: IDLE_TIMEOUT_MS, signal });
      return (await this.isDownloaded()) ? undefined : 'network_error';
    } catch (error) {
      return isStorageFullError(error as Error) ? 'no_storage_tips' : 'network_error';
    }
  }

  async remove(): Promise<void> {
    if (this.path) await FileStore.remove(this.path);
  }
}
