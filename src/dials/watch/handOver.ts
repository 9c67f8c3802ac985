import { orFail, TransferFailure } from '../../device/transfer/TransferJob';
import { Iot } from '../../platform/native/Iot';

/** Gives a face's file to the native layer, which needs it before the command that sends it. */
export async function handOver(mac: string, path: string): Promise<void> {
  const isTaken = await orFail('fileMissing', Iot.devicesManager.setDialFilePath(mac, path));
  if (!isTaken) throw new TransferFailure('fileMissing');
}
