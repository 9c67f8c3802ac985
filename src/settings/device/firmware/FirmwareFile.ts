import { getCloudBaseUrl } from '../../../platform/cloudUrls';
import { DataCache } from '../../../platform/DataCache';
import { FileStore } from '../../../platform/FileStore';
import { getFileNameFromUrl } from '../../../platform/storage/getFileNameFromUrl';
import type { NewFirmware } from './findFirmware';

const LONGEST_SILENCE_MS = 300_000;

/** The cloud did not send the file, or the phone has no room for it. */
export type DownloadProblem = 'network_error' | 'no_storage_tips';

/** Each system has its own words for it. */
const isAboutRoom = ({ name, message }: Error) => /quota|space/i.test(`${name} ${message}`);

/** Only the build's own cloud may send firmware without encryption. */
function isSafe(address: string): boolean {
  const ownClouds = [getCloudBaseUrl(''), getCloudBaseUrl(DataCache.getInstance().loginHost)];
  return address.startsWith('https://') || ownClouds.some((cloud) => address.startsWith(`${cloud}/`));
}

/** New firmware on its way through the phone. It stays until a watch has it: a second try needs no second download. */
export class FirmwareFile {
  readonly path: string | undefined;

  constructor(private readonly firmware: NewFirmware) {
    const name = getFileNameFromUrl(firmware.url ?? '');
    this.path = name && `${FileStore.cache}/ota/${name}`;
  }

  /** As the cloud counts: kilobytes that have been begun. */
  get kilobytes(): number {
    return this.firmware.fileSize ?? 0;
  }

  async isThere(): Promise<boolean> {
    if (!this.path) return false;
    const origin = await FileStore.readText(this.originPath).catch(() => '');
    return origin === this.origin && (await this.isWhole());
  }

  /** Has the cloud send it. What is in the way, if anything. */
  async fetch(signal?: AbortSignal): Promise<DownloadProblem | undefined> {
    const { url = '' } = this.firmware;
    if (!this.path || !isSafe(url)) return 'network_error';
    try {
      await FileStore.download(url, this.path, { timeoutMs: LONGEST_SILENCE_MS, signal });
      if (!(await this.isWhole())) return 'network_error';
      await FileStore.write(this.originPath, this.origin);
      return undefined;
    } catch (error) {
      return isAboutRoom(error as Error) ? 'no_storage_tips' : 'network_error';
    }
  }

  async remove(): Promise<void> {
    if (!this.path) return;
    await FileStore.remove(this.originPath);
    await FileStore.remove(this.path);
  }

  /** The name alone doesn't tell: the cloud may use it for the next version, too. */
  private get origin(): string {
    return `${this.firmware.newVersion} ${this.firmware.url}`;
  }

  private get originPath(): string {
    return `${this.path}.origin`;
  }

  private async isWhole(): Promise<boolean> {
    return Math.ceil((await FileStore.size(this.path ?? '')) / 1024) === this.kilobytes;
  }
}
