import type { TransferFailureReason } from '../../device/transfer/failureReasons';
import { TransferFailure } from '../../device/transfer/TransferJob';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';

const REASON_BY_CODE: Record<string, TransferFailureReason | undefined> = {
  '2': 'batteryLow',
  '3': 'wrongLength',
  '10': 'busy',
};

type GalleryArguments = Parameters<typeof Iot.devicesManager.galleryStart>;

/** Starts to send a watch face to the first watch model, or a custom watch face to either model. */
export async function startFaceTransfer(...args: GalleryArguments): Promise<void> {
  try {
    await Iot.devicesManager.galleryStart(...args);
  } catch (error) {
    throw new TransferFailure(REASON_BY_CODE[String((error as NativeFailure).code)] ?? 'failed');
  }
}
