import { TransferFailure, withFailureReason } from '../../device/transfer/TransferJob';
import { Iot } from '../../platform/native/Iot';

/**
 * Passes the path of a watch face's file to the native module. This has to be done before the command that sends it.
 */
export async function setFaceFile(mac: string, path: string): Promise<void> {
  const isAccepted = await withFailureReason('fileMissing', Iot.devicesManager.setDialFilePath(mac, path));
  if (!isAccepted) throw new TransferFailure('fileMissing');
}
