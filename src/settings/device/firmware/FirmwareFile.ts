import { getCloudBaseUrl } from '../../../platform/cloudUrls';
import { DataCache } from '../../../platform/DataCache';
import { FileStore } from '../../../platform/FileStore';
import { getFileNameFromUrl } from '../../../platform/storage/getFileNameFromUrl';
import type { NewFirmware } from './findNewFirmware';

const IDLE_TIMEOUT_MS = 300_000;

/** The cloud did not send the file, or the phone has no room for it. */
export type DownloadErrorKey = 'network_error' | 'no_storage_tips';

/** Each system has its own words for it. */
const isStorageFullError = ({ name, message }: Error) => /quota|space/i.test(`${name} ${message}`);

/** Only the build's own cloud may send firmware without encryption. */
function isTrustedUrl(url: string): boolean {
  const cloudUrls = [getCloudBaseUrl(''), getCloudBaseUrl(DataCache.getInstance().loginHost)];
  return url.startsWith('https://') || cloudUrls.some((cloudUrl) => url.startsWith(`${cloudUrl}/`));
}

/** New firmware on its way through the phone. It stays until a watch has it: a second try needs no second download. */
export class FirmwareFile {
  readonly path: string | undefined;

  constructor(private readonly firmware: NewFirmware) {
    const name = getFileNameFromUrl(firmware.url ?? '');
    this.path = name && `${FileStore.cache}/ota/${name}`;
  }

  /** As the cloud counts: kilobytes that have been begun. */
  get sizeKb(): number {
    return this.firmware.fileSize ?? 0;
  }

  async isDownloaded(): Promise<boolean> {
    if (!this.path) return false;
    const savedSource = await FileStore.readText(this.sourcePath).catch(() => '');
    return savedSource === this.source && (await this.isComplete());
  }

  /** Has the cloud send it. What is in the way, if anything. */
  async download(signal?: AbortSignal): Promise<DownloadErrorKey | undefined> {
    const { url = '' } = this.firmware;
    if (!this.path || !isTrustedUrl(url)) return 'network_error';
    try {
      await FileStore.download(url, this.path, { timeoutMs: IDLE_TIMEOUT_MS, signal });
      if (!(await this.isComplete())) return 'network_error';
      await FileStore.write(this.sourcePath, this.source);
      return undefined;
    } catch (error) {
      return isStorageFullError(error as Error) ? 'no_storage_tips' : 'network_error';
    }
  }

  async remove(): Promise<void> {
    if (!this.path) return;
    await FileStore.remove(this.sourcePath);
    await FileStore.remove(this.path);
  }

  /** The name alone doesn't tell: the cloud may use it for the next version, too. */
  private get source(): string {
    return `${this.firmware.newVersion} ${this.firmware.url}`;
  }

  private get sourcePath(): string {
    return `${this.path}.origin`;
  }

  private async isComplete(): Promise<boolean> {
    return Math.ceil((await FileStore.size(this.path ?? '')) / 1024) === this.sizeKb;
  }
}
