import { DataCache, type DeviceUploadEntry } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { OtherServerAPIKey } from './cloudKeys';
import { EncrypUtils } from './EncrypUtils';

const RESEND_DELAY_MS = 1_800_000;

/** Returns the header that authenticates an activation report sent at the given time. */
export function createActivationHead(time: number): DeviceUploadEntry['vm_device_upload_head'] {
  const timestamp = String(time);
  return { auth: EncrypUtils._onMD5EncryptHash(OtherServerAPIKey + timestamp), timestamp };
}

/** Sends the activation reports again that failed at least half an hour ago. */
export async function _uploadDeviceMsg(): Promise<void> {
  const cache = DataCache.getInstance();
  const now = Date.now();
  const dueReports = cache.deviceUploadArray.filter(({ timeString }) => now - timeString >= RESEND_DELAY_MS);
  if (dueReports.length === 0) return;

  const sentMacs = new Set<DeviceUploadEntry['mac']>();
  await Promise.all(
    dueReports.map(({ mac, vm_device_upload_body }) =>
      Iot.appManager.gzipCompressUploadInfo(vm_device_upload_body, createActivationHead(now)).then(
        () => sentMacs.add(mac),
        (error) => console.debug('Sending an activation report again failed', error),
      ),
    ),
  );
  cache.saveVmAddDeviceUpload(cache.deviceUploadArray.filter(({ mac }) => !sentMacs.has(mac)));
}
