import { activationHead } from '../../cloud/activationReports';
import { EncrypUtils } from '../../cloud/EncrypUtils';
import { DataCache, type DeviceUploadEntry } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { NoticeNames, WatchSettings } from '../enumerations';

const NO_CODE = '00';

interface Facts {
  mac: string;
  serialNumber: string;
  vendor: string;
  color: string;
  firmware: string;
  app: string;
}

const textValue = (key: string, value: string) => ({ key, value, value_type: 'string' });

/** The watch tells who made it and its colour in its serial number; some have none. */
export function readSerialNumber(serialNumber: string | null, mac: string) {
  if (!serialNumber) return { serialNumber: mac.toUpperCase(), vendor: NO_CODE, color: NO_CODE };
  const text = serialNumber.toUpperCase();
  return { serialNumber: text, vendor: text.slice(0, 4), color: text.slice(4, 6) };
}

async function askVersions(mac: string): Promise<Pick<Facts, 'firmware' | 'app'>> {
  try {
    const firmware = `V${await Iot.devicesManager.getFirmwareVersion(mac)}`;
    const app = await Iot.appManager.getVersion().then(
      (version) => `V${version}`,
      () => '',
    );
    return { firmware, app };
  } catch {
    return { firmware: '', app: '' };
  }
}

function reportBody({ mac, serialNumber, vendor, color, firmware, app }: Facts, timestamp: string) {
  return {
    project_name: 'smart wristband',
    user_pseudo_id: EncrypUtils._onMD5EncryptHash(mac),
    platform: phone.kind === 'ios' ? 'IOS' : 'ANDROID',
    events: [
      {
        event_timestamp: timestamp,
        event_name: 'watch_active',
        event_params: [textValue('watch_active_time', timestamp)],
        app_info: {
          app_name: WatchSettings.app_name,
          package_name: NoticeNames.watchmanager,
          version: app,
        },
        iot_device: {
          sn_number: serialNumber,
          firmware_version: firmware,
          model_name: 'K706',
          device_color: color,
        },
      },
    ],
    network_type: 'bluetooth',
    items: [textValue('vendor_code', vendor), textValue('shipping_address_code', color)],
  };
}

/** Tells the maker's activation service of the watch. A report that cannot be sent waits for a later try. */
export async function _activateDevice(mac: string): Promise<void> {
  const serialNumber = await Iot.devicesManager.getSnNumber(mac);
  const facts = { mac, ...readSerialNumber(serialNumber, mac), ...(await askVersions(mac)) };
  const head = activationHead(Date.now());
  const body = reportBody(facts, head.timestamp);
  keepWaiting(mac);
  try {
    await Iot.appManager.gzipCompressUploadInfo(body, head);
  } catch {
    keepWaiting(mac, {
      vm_device_upload_head: head,
      vm_device_upload_body: body,
      need_upload: true,
      timeString: Date.now(),
      mac,
    });
  }
}

/** The newest report of a watch takes the place of the one that waits. */
function keepWaiting(mac: string, entry?: DeviceUploadEntry): void {
  const cache = DataCache.getInstance();
  const others = cache.deviceUploadArray.filter((waiting) => waiting.mac !== mac);
  if (entry || others.length < cache.deviceUploadArray.length) {
    cache.saveVmAddDeviceUpload(entry ? [...others, entry] : others);
  }
}
