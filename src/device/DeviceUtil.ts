import { ConsoleLog } from '../platform/ConsoleLog';
import { FileStore } from '../platform/FileStore';
import { showToast } from '../platform/showToast';
import { WatchSettings } from './enumerations';
import { isSecondWatchModel } from './isSecondWatchModel';
import {
  defaultMsgToggle,
  loadNotificationSettings,
  saveNotificationSettings,
  sendNotificationSettings,
} from './notificationSettings';

export { WatchAppearanceType } from './enumerations';

type ProductId = string | number | null | undefined;

export interface FormImage {
  imageUrl?: string;
  imageName?: string;
}

/** Names, icons and sizes of the watch models, and helpers for the watch faces and notifications. */
export class DeviceUtil {
  static getWatchName(pid: ProductId): string {
    return isSecondWatchModel(pid) ? WatchSettings.watch_name_2 : WatchSettings.watch_name;
  }

  static getWatchIcon<Image>(
    pid: ProductId,
    images: { readonly scanDeviceItemIcon: Image; readonly scanDeviceItemIcon2: Image },
  ): Image {
    return isSecondWatchModel(pid) ? images.scanDeviceItemIcon2 : images.scanDeviceItemIcon;
  }

  getWatchIconSize(pid: ProductId) {
    return isSecondWatchModel(pid)
      ? { width: 94, height: 94, radius: 200 }
      : { width: 85, height: 104, radius: 20 };
  }

  /** Sizes of the frame around a selected watch face. */
  getSelectIconSize(_pid?: ProductId) {
    return {
      outHeight: 115,
      outWidth: 95,
      outBorderRadius: 12,
      midHeight: 113,
      midWidth: 93,
      midBorderRadius: 12,
      inHeight: 113,
      inWidth: 93,
      inBorderRadius: 8,
      marginLeft: 90,
      marginTop: -118,
      textMarginLeft: 18,
    };
  }

  /** Returns 0, which stands for a square screen. All watch models have one. */
  _onGetCircleOrSquare(_pid?: ProductId): 0 {
    return 0;
  }

  /** Creates a form with the images and all fields that aren't empty. */
  async _onCreateFormData(
    images: readonly FormImage[] = [],
    fields: Readonly<Record<string, string | number | boolean | undefined>> = {},
  ): Promise<FormData> {
    const form = new FormData();
    for (const [index, { imageUrl, imageName }] of images.entries()) {
      if (!imageUrl) {
        showToast('Error! image url is empty');
        continue;
      }
      const fileName = imageName || `image${index + 1}.jpg`;
      form.append('image', await FileStore.createFilePart(imageUrl, fileName, 'multipart/form-data'));
    }
    for (const [name, value] of Object.entries(fields)) if (name && value) form.append(name, String(value));
    return form;
  }

  /** Sends the user's notification settings to a watch. If there are none yet, saves and sends the default ones. */
  async _onSetMsgSwitch(mac: string): Promise<void> {
    const log = (message: string) => ConsoleLog._onConsoleLog('_onSetMsgSwitch', message);
    try {
      const storedSettings = await loadNotificationSettings();
      log(
        storedSettings
          ? 'sending the notification settings'
          : 'saving and sending the default notification settings',
      );
      if (storedSettings) sendNotificationSettings(mac, storedSettings);
      else
        await saveNotificationSettings(mac, defaultMsgToggle).catch(() =>
          sendNotificationSettings(mac, defaultMsgToggle),
        );
    } catch {
      log('the notification settings could not be read, so nothing is sent');
    }
  }
}
