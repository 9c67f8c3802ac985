/*
 * Describes how a picture face is sent to a watch, as a job whose steps are functions, so building
 * it sends nothing yet. The gallery command gets a list with a single image, made from the picture
 * and the chosen look.
 */
import type { TransferJob } from '../../device/transfer/TransferJob';
import type { CustomDialItem } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { CustomFaceImage } from '../../platform/native/watchFiles';
import { phone } from '../../platform/phone';
import { pathToUri } from '../../platform/storage/fileUris';
import { startGallery } from '../watch/startGallery';
import { stylesOf } from './styleTables';

/** What stands under the time. */
export interface FaceImage {
  uri: string;
  /** It is the one that the cloud keeps. */
  isFromService?: true;
}

interface Watch {
  mac: string;
  pid: string;
}

/** Both models take pictures in the same way. */
export function pictureJob({ mac, pid }: Watch, picture: FaceImage, look: CustomDialItem): TransferJob {
  return {
    mac,
    negotiate: () => Iot.devicesManager.paramsNegotiate(pid, mac),
    start: () => startGallery(pid, mac, '', '', [sentPicture(pid, picture, look)]),
    reports: 'DialEvent',
    startsAfterAnyWait: true,
  };
}

/**
 * Turns the indexes of the look into the coordinates that the watch needs. Numbers are passed as
 * strings.
 */
export function sentPicture(pid: string, picture: FaceImage, look: CustomDialItem): CustomFaceImage {
  const { defaultSelectIndex: style, textPositionIndex, colorItem } = look;
  // `textPositionIndex` counts within the chosen style's positions, so the same index can mean
  // another place in another style.
  const place = stylesOf(pid)[style]?.sendPosition[textPositionIndex];
  // iOS gets a URI without the `/private` prefix, so `/private/var/a.jpg` is first cut to
  // `/var/a.jpg`. Other phones get the whole picture object.
  return {
    url: phone.kind === 'ios' ? pathToUri(picture.uri.replace('/private/', '/')) : picture,
    positionX: String(place?.sendPositionX),
    positionY: String(place?.sendPositionY),
    isNet: picture.isFromService === true,
    dialColor: colorItem.color,
    styleId: String(style),
  };
}
