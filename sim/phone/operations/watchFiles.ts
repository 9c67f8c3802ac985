import { DeviceEvents } from '../../../src/device/enumerations';
import type { UpdateEvent } from '../../../src/platform/eventPayloads';
import type { WatchFileOperations } from '../../../src/platform/native/watchFiles';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { CommandFailure, Refusal } from '../failures';
import { logFileName, removeOldLogs, watchLogFolder } from '../logFolders';
import type { Services } from '../services';
import { TransferEnd } from '../Transfers';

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

const FETCH_AGAIN = '2';
/** GPS assistance data begins with its name and the number of bytes that follow. */
const ASSISTANCE = { name: 'EPO1', header: 8 };

function isWholeAssistanceFile(bytes: Uint8Array): boolean {
  if (bytes.length < ASSISTANCE.header) return false;
  const name = String.fromCharCode(...bytes.subarray(0, ASSISTANCE.name.length));
  const length = new DataView(bytes.buffer, bytes.byteOffset).getUint32(ASSISTANCE.name.length, true);
  return name === ASSISTANCE.name && bytes.length === ASSISTANCE.header + length;
}

/** Firmware, GPS assistance data, and the log files of the watch. */
export function watchFiles({ simulation, transfers }: Services): FileOperations {
  const { links, around, kind } = simulation;
  const { files, emit } = around;
  const firmwareFiles = new Map<SimulatedWatch, string>();
  /** Takes firmware, or waits for the file. */
  let updating: SimulatedWatch | undefined;
  const tellUpdate = (event: UpdateEvent) => emit(DeviceEvents.update_event, event);

  async function update(watch: SimulatedWatch, version: string, length: number): Promise<void> {
    updating = watch;
    try {
      const status = await transfers.run({
        what: 'firmware',
        watch,
        length,
        tell: (progress) => tellUpdate({ category: 'updating', progress, totalLen: length }),
      });
      if (status === TransferEnd.done) watch.install(version.replace(/^v/i, ''));
      if (status !== TransferEnd.cancelled) tellUpdate({ category: 'updated', status });
      if (status === TransferEnd.done) links.lose(watch.mac);
    } catch {
      tellUpdate({ category: 'disblueconnect' });
    } finally {
      updating = undefined;
    }
  }

  async function assistanceFile(path: string): Promise<Uint8Array> {
    const bytes = await files.readBytes(path).catch(() => new Uint8Array());
    if (!isWholeAssistanceFile(bytes)) throw new Refusal(FETCH_AGAIN, 'The file is not complete');
    return bytes;
  }

  return {
    setOtaFilePath: async (mac, path) => {
      const watch = links.watch(mac);
      if ((await files.size(path)) === 0) throw new Refusal(CommandFailure.other, 'There is no such file');
      firmwareFiles.set(watch, path);
    },
    consultSppParams: async (_pid, mac) => transfers.negotiate(links.watch(mac)),

    startSppUpdate: async (_pid, mac, version) => {
      const watch = links.watch(mac);
      const path = firmwareFiles.get(watch);
      if (!path) throw new Refusal(CommandFailure.other, 'No firmware was handed over');
      transfers.claimAgreement(watch);
      firmwareFiles.delete(watch);
      void update(watch, version, await files.size(path));
    },
    cancelSppUpdate: async (_pid, mac) => {
      if (updating?.mac === mac.toLowerCase()) transfers.stop(TransferEnd.cancelled);
    },

    checkEpoDataComplete: async (_mac, path) => {
      await assistanceFile(path);
    },

    startEpoFileSend: async (mac, path) => {
      const watch = links.watch(mac);
      const { length } = await assistanceFile(path);
      const status = await transfers.run({
        what: 'GPS data',
        watch,
        length,
        tell: (progress) => emit(DeviceEvents.epo_event, { category: 'sendEpoAction', progress }),
      });
      if (status !== TransferEnd.done)
        throw new Refusal(CommandFailure.other, 'The watch did not take the file');
      watch.state.change({ assistanceFrom: around.clock.now() });
      emit(DeviceEvents.epo_event, { category: 'epoFinishAction' });
    },

    requestLogUpload: async (mac) => {
      const watch = links.watch(mac);
      await links.link(watch).wait(600);
      const now = around.clock.now();
      const folder = watchLogFolder(kind, files);
      for (const { time, text } of watch.logs()) await files.write(`${folder}/${logFileName(time)}`, text);
      await removeOldLogs(files, folder, now);
    },
    getWatchLogFolder: async () => watchLogFolder(kind, files),
  };
}
