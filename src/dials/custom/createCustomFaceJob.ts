import type { TransferJob } from '../../device/transfer/TransferJob';
import type { CustomDialItem } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { CustomFaceImage } from '../../platform/native/watchFiles';
import { phone } from '../../platform/phone';
import { pathToUri } from '../../platform/storage/fileUris';
import { startFaceTransfer } from '../watch/startFaceTransfer';
import { getTimeStyles } from './styleTables';

/** What stands under the time. */
export interface FaceImage {
  uri: string;
  /** It is the one that the cloud keeps. */
  isFromService?: true;
}

interface WatchIds {
  mac: string;
  pid: string;
}

/** Both models take pictures in the same way. */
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

export function toCustomFaceImage(pid: string, image: FaceImage, design: CustomDialItem): CustomFaceImage {
  const { defaultSelectIndex: style, textPositionIndex, colorItem } = design;
  const position = getTimeStyles(pid)[style]?.sendPosition[textPositionIndex];
  return {
    url: phone.os === 'ios' ? pathToUri(image.uri.replace('/private/', '/')) : image,
    positionX: String(position?.sendPositionX),
    positionY: String(position?.sendPositionY),
    isNet: image.isFromService === true,
    dialColor: colorItem.color,
    styleId: String(style),
  };
}
