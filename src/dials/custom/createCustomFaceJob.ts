import type { TransferJob } from '../../device/transfer/TransferJob';
import type { CustomDialItem } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { CustomFaceImage } from '../../platform/native/watchFiles';
import { phone } from '../../platform/phone';
import { pathToUri } from '../../platform/storage/fileUris';
import { startFaceTransfer } from '../watch/startFaceTransfer';
import { getTimeStyles } from './styleTables';

/** The background image of a custom watch face. */
export interface FaceImage {
  uri: string;
  /** Whether the image is from the cloud. */
  isFromService?: true;
}

interface WatchIds {
  mac: string;
  pid: string;
}

/** Creates the transfer of a custom watch face. It's the same for both watch models. */
export function createCustomFaceJob(
  { mac, pid }: WatchIds,
  image: FaceImage,
  design: CustomDialItem,
): TransferJob {
  return {
    mac,
    negotiate: () => Iot.devicesManager.paramsNegotiate(pid, mac),
    start: () => startFaceTransfer(pid, mac, '', '', [toCustomFaceImage(pid, image, design)]),
    progressEvent: 'DialEvent',
    startsEvenIfBusy: true,
  };
}

/** Converts image and design to the format of the native module. */
export function toCustomFaceImage(pid: string, image: FaceImage, design: CustomDialItem): CustomFaceImage {
  const { defaultSelectIndex: styleIndex, textPositionIndex, colorItem } = design;
  const position = getTimeStyles(pid)[styleIndex]?.sendPosition[textPositionIndex];
  return {
    url: phone.os === 'ios' ? pathToUri(image.uri.replace('/private/', '/')) : image,
    positionX: String(position?.sendPositionX),
    positionY: String(position?.sendPositionY),
    isNet: image.isFromService === true,
    dialColor: colorItem.color,
    styleId: String(styleIndex),
  };
}
