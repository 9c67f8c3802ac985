/*
 * Sends firmware and GPS assistance data to a watch and stores the logs of the watch on the phone.
 * A firmware update takes calls in order: setOtaFilePath remembers a path, consultSppParams
 * negotiates, and startSppUpdate consumes both and starts a transfer that reports through
 * update_event. Assistance data works differently, because startEpoFileSend waits for the end of
 * its transfer and rejects if the file was not accepted. The remembered paths and updatingWatch
 * are shared by these operations.
 */
import { DeviceEvents } from '../../../src/device/enumerations';
import type { UpdateEvent } from '../../../src/platform/eventPayloads';
import type { WatchFileOperations } from '../../../src/platform/native/watchFiles';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { TransferEnd } from '../FileTransfers';
import { CommandFailureCode, OperationFailure } from '../failures';
import { deleteExpiredLogs, getLogFileName, getWatchLogFolder } from '../logFolders';
import type { Services } from '../services';

type FileOperations = Pick<
  WatchFileOperations,
  | 'setOtaFilePath'
  | 'consultSppParams'
  | 'startSppUpdate'
  | 'cancelSppUpdate'
  | 'checkEpoDataComplete'
  | 'startEpoFileSend'
  | 'requestLogUpload'
  | 'getWatchLogFolder'
>;

const INCOMPLETE_FILE_CODE = '2';
/** GPS assistance data starts with this signature and the number of bytes that follow. */
const ASSISTANCE_DATA_HEADER = { signature: 'EPO1', byteCount: 8 };

function isCompleteAssistanceData(bytes: Uint8Array): boolean {
  // This check has to come first, because reading the length field from fewer than 8 bytes would
  // throw a RangeError.
  if (bytes.length < ASSISTANCE_DATA_HEADER.byteCount) return false;
  const signature = String.fromCharCode(...bytes.subarray(0, ASSISTANCE_DATA_HEADER.signature.length));
  // The byte offset matters because the array can be a view into a larger buffer. The length is
  // little-endian: the bytes 16, 1, 0, 0 mean 16 + 256 = 272, so the whole file must have 280
  // bytes.
  const dataByteCount = new DataView(bytes.buffer, bytes.byteOffset).getUint32(
    ASSISTANCE_DATA_HEADER.signature.length,
    true,
  );
  return (
    signature === ASSISTANCE_DATA_HEADER.signature &&
    bytes.length === ASSISTANCE_DATA_HEADER.byteCount + dataByteCount
  );
}

/** Creates the operations for firmware, GPS assistance data, and the log files of the watch. */
export function createWatchFileOperations({ simulation, transfers }: Services): FileOperations {
  const { connections, environment, os } = simulation;
  const { files, emit } = environment;
  // An entry is set by setOtaFilePath and removed when the update starts, so the next update needs
  // a new path.
  const firmwarePathsByWatch = new Map<SimulatedWatch, string>();
  /** The watch that is receiving firmware, or is waiting for it. */
  let updatingWatch: SimulatedWatch | undefined;
  const emitUpdateEvent = (event: UpdateEvent) => emit(DeviceEvents.update_event, event);

  // Failures of the transfer end here as events, because startSppUpdate does not wait for this
  // promise.
  async function updateFirmware(watch: SimulatedWatch, version: string, byteCount: number): Promise<void> {
    updatingWatch = watch;
    try {
      const status = await transfers.sendFile({
        fileType: 'firmware',
        watch,
        byteCount,
        onProgress: (progress) => emitUpdateEvent({ category: 'updating', progress, totalLen: byteCount }),
      });
      // One leading v is removed in either case, so "V1.0.8" is installed as "1.0.8".
      if (status === TransferEnd.done) watch.installFirmware(version.replace(/^v/i, ''));
      // The result is sent before the connection is dropped below, so the app gets the status
      // first. A cancelled update sends no result.
      if (status !== TransferEnd.cancelled) emitUpdateEvent({ category: 'updated', status });
      if (status === TransferEnd.done) connections.loseConnection(watch.mac);
    } catch {
      emitUpdateEvent({ category: 'disblueconnect' });
    } finally {
      // Runs after every outcome, so a later cancel does not match a watch whose update is over.
      updatingWatch = undefined;
    }
  }

  async function readAssistanceData(path: string): Promise<Uint8Array> {
    // A file that cannot be read counts as empty, so it fails the check below with the same code
    // as a truncated one.
    const bytes = await files.readBytes(path).catch(() => new Uint8Array());
    if (!isCompleteAssistanceData(bytes))
      throw new OperationFailure(INCOMPLETE_FILE_CODE, 'The file is not complete');
    return bytes;
  }

  return {
    setOtaFilePath: async (mac, path) => {
      const watch = connections.getConnectedWatch(mac);
      if ((await files.getSize(path)) === 0)
        throw new OperationFailure(CommandFailureCode.other, 'The file does not exist');
      // A second call for the same watch replaces the path that was set before.
      firmwarePathsByWatch.set(watch, path);
    },
    consultSppParams: async (_pid, mac) => transfers.negotiate(connections.getConnectedWatch(mac)),

    startSppUpdate: async (_pid, mac, version) => {
      const watch = connections.getConnectedWatch(mac);
      const path = firmwarePathsByWatch.get(watch);
      if (!path) throw new OperationFailure(CommandFailureCode.other, 'No firmware file was set');
      transfers.consumeTransferAgreement(watch);
      firmwarePathsByWatch.delete(watch);
      // The size is awaited before updateFirmware is called, so an error in getSize still rejects
      // this operation. The update itself runs on in the background.
      void updateFirmware(watch, version, await files.getSize(path));
    },
    cancelSppUpdate: async (_pid, mac) => {
      // The comparison keeps a cancel for one watch from stopping the update of another. It relies
      // on watch.mac being in lower case.
      if (updatingWatch?.mac === mac.toLowerCase()) transfers.stopTransfer(TransferEnd.cancelled);
    },

    checkEpoDataComplete: async (_mac, path) => {
      await readAssistanceData(path);
    },

    startEpoFileSend: async (mac, path) => {
      const watch = connections.getConnectedWatch(mac);
      // The file is checked here as well, so the transfer does not depend on an earlier
      // checkEpoDataComplete.
      const { length } = await readAssistanceData(path);
      const status = await transfers.sendFile({
        fileType: 'GPS data',
        watch,
        byteCount: length,
        onProgress: (progress) => emit(DeviceEvents.epo_event, { category: 'sendEpoAction', progress }),
      });
      if (status !== TransferEnd.done)
        throw new OperationFailure(CommandFailureCode.other, 'The watch did not accept the file');
      // The time is saved only after a completed transfer, so a failed one leaves the previous
      // value in place.
      watch.state.update({ assistanceFrom: environment.clock.now() });
      emit(DeviceEvents.epo_event, { category: 'epoFinishAction' });
    },

    requestLogUpload: async (mac) => {
      const watch = connections.getConnectedWatch(mac);
      await connections.getConnectionTask(watch).wait(600);
      const now = environment.clock.now();
      const folder = getWatchLogFolder(os, files);
      for (const { time, text } of watch.createLogs())
        await files.write(`${folder}/${getLogFileName(time)}`, text);
      // The cleanup comes last and measures age from the time taken after the wait. If writing a
      // log fails, nothing is deleted.
      await deleteExpiredLogs(files, folder, now);
    },
    getWatchLogFolder: async () => getWatchLogFolder(os, files),
  };
}
