/*
 * Builds a report that a watch is active and sends it through the native app manager. Serial
 * number, firmware version and app version are read first and merged into one set of details, from
 * which the body is made. The head is created before the body, since the body takes its timestamp
 * from it. An older pending report of the same watch leaves DataCache before each attempt, and a
 * failed attempt adds its own.
 */
import { createActivationHead } from '../../cloud/activationReports';
import { EncrypUtils } from '../../cloud/EncrypUtils';
import { DataCache, type DeviceUploadEntry } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { NoticeNames, WatchSettings } from '../enumerations';

const UNKNOWN_CODE = '00';

interface WatchDetails {
  mac: string;
  serialNumber: string;
  vendor: string;
  color: string;
  firmwareVersion: string;
  appVersion: string;
}

const createStringParam = (key: string, value: string) => ({ key, value, value_type: 'string' });

/** Reads the manufacturer and the colour from the serial number. If the watch has none, its MAC address is used. */
export function parseSerialNumber(serialNumber: string | null, mac: string) {
  if (!serialNumber) return { serialNumber: mac.toUpperCase(), vendor: UNKNOWN_CODE, color: UNKNOWN_CODE };
  const text = serialNumber.toUpperCase();
  // For "qiva03x9" this gives the serial number QIVA03X9, the manufacturer QIVA and the colour 03.
  return { serialNumber: text, vendor: text.slice(0, 4), color: text.slice(4, 6) };
}

/**
 * Never rejects, so missing versions don't hold up a report. A failed firmware request leaves both
 * blank and skips the app version; a failed app version leaves only itself blank.
 */
async function requestVersions(mac: string): Promise<Pick<WatchDetails, 'firmwareVersion' | 'appVersion'>> {
  try {
    const firmwareVersion = `V${await Iot.devicesManager.getFirmwareVersion(mac)}`;
    const appVersion = await Iot.appManager.getVersion().then(
      (version) => `V${version}`,
      () => '',
    );
    return { firmwareVersion, appVersion };
  } catch {
    return { firmwareVersion: '', appVersion: '' };
  }
}

function createReportBody(
  { mac, serialNumber, vendor, color, firmwareVersion, appVersion }: WatchDetails,
  timestamp: string,
) {
  return {
    project_name: 'smart wristband',
    user_pseudo_id: EncrypUtils._onMD5EncryptHash(mac),
    platform: phone.os === 'ios' ? 'IOS' : 'ANDROID',
    events: [
      {
        event_timestamp: timestamp,
        event_name: 'watch_active',
        event_params: [createStringParam('watch_active_time', timestamp)],
        app_info: {
          app_name: WatchSettings.app_name,
          package_name: NoticeNames.watchmanager,
          version: appVersion,
        },
        iot_device: {
          sn_number: serialNumber,
          firmware_version: firmwareVersion,
          model_name: 'K706',
          device_color: color,
        },
      },
    ],
    network_type: 'bluetooth',
    items: [createStringParam('vendor_code', vendor), createStringParam('shipping_address_code', color)],
  };
}

/** Reports to the manufacturer that the watch is in use. If that fails, the report is saved and sent again later. */
export async function _activateDevice(mac: string): Promise<void> {
  // A rejected request ends the function here: nothing is sent, and a report saved earlier stays
  // pending.
  const serialNumber = await Iot.devicesManager.getSnNumber(mac);
  const details = { mac, ...parseSerialNumber(serialNumber, mac), ...(await requestVersions(mac)) };
  const head = createActivationHead(Date.now());
  const body = createReportBody(details, head.timestamp);
  replacePendingReport(mac);
  try {
    await Iot.appManager.gzipCompressUploadInfo(body, head);
  } catch {
    // Head and body are saved as they were sent, so they keep the timestamp of this attempt, while
    // `timeString` records when it failed.
    replacePendingReport(mac, {
      vm_device_upload_head: head,
      vm_device_upload_body: body,
      need_upload: true,
      timeString: Date.now(),
      mac,
    });
  }
}

/** Replaces the pending report of a watch, or deletes it if there is no new one. */
function replacePendingReport(mac: string, entry?: DeviceUploadEntry): void {
  const cache = DataCache.getInstance();
  const otherReports = cache.deviceUploadArray.filter((report) => report.mac !== mac);
  // Skips the write when there is nothing to add and nothing was removed. A new entry goes to the
  // end: adding aa to [aa, bb] gives [bb, aa].
  if (entry || otherReports.length < cache.deviceUploadArray.length) {
    cache.saveVmAddDeviceUpload(entry ? [...otherReports, entry] : otherReports);
  }
}
