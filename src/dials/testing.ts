import { getSystemLanguage } from '../app/context/language';
import { currentTheme } from '../app/context/theme';
import type { FaceRecord } from '../cloud/access/VmDialAccess';
import { CloudFailure } from '../cloud/http';
import { WatchAppearanceType } from '../device/enumerations';
import { Iot } from '../platform/native/Iot';
import type { DialIdInfo } from '../platform/native/watchFiles';
import { ScreenModel } from '../platform/ScreenModel';
import { WatchFaces } from './watch/WatchFaces';

export const look = { language: getSystemLanguage(), theme: currentTheme };

export const FIRST = { mac: 'c4de7f10a2b1', pid: WatchAppearanceType.square1, userId: '7' };
export const SECOND = { mac: 'c4de7f20b3c2', pid: WatchAppearanceType.square2, userId: '7' };

export function faceRecord(id: number, more: Partial<FaceRecord> = {}): FaceRecord {
  const texts = { name: `Face ${id}`, style: 'Classic', describe: '', tag: '', region: 'en-US' };
  const files = { image: `http://cloud/${id}.png`, file: `http://cloud/${id}.bin` };
  return { id, pid: SECOND.pid, ...texts, ...files, size: 9, downloads: 1, dialInfos: [texts], ...more };
}

/** Lets everything happen that waits for no time to pass. */
export const settle = () => new Promise<void>((done) => setTimeout(done));

type Replies = Record<string, (params: Record<string, unknown>) => unknown>;

/** Answers in the place of `ask`, by the names of the requests. Whatever a reply throws is a refusal. */
export function cloudWith(replies: Replies) {
  return async (
    request: { name: string },
    params: Record<string, unknown>,
    take?: (data: unknown) => unknown,
  ) => {
    const reply = replies[request.name];
    if (!reply) throw new CloudFailure({ message: 'no network' });
    const data = reply(params);
    return take ? take(data) : data;
  };
}

export class Market extends ScreenModel<object> {}

/** What the market knows of a connected watch that answers as told. */
export async function facesOf(
  watch: WatchFaces['watch'],
  answers: { list?: Partial<DialIdInfo>; place?: string },
) {
  const { devicesManager } = Iot;
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'getDialChangeData').mockResolvedValue(answers.place ?? '[1, "0"]');
  const list = { totalDial: 0, selectDial: 0, supportMaxDialsNum: 8, ids: [], ...answers.list };
  const command = jest.spyOn(devicesManager, 'commandDialsOrder').mockResolvedValue(list);
  const faces = new WatchFaces(new Market({}), watch, look);
  await faces.read();
  await faces.fetchRecords();
  command.mockReset();
  return { faces, command };
}
