import { getSystemLanguage } from '../app/context/language';
import { currentTheme } from '../app/context/theme';
import type { ThemeImageKey } from '../app/theme/imageTheme';
import type { FaceRecord } from '../cloud/access/VmDialAccess';
import { WatchAppearanceType } from '../device/enumerations';
import { Iot } from '../platform/native/Iot';
import type { DialIdInfo } from '../platform/native/watchFiles';
import { ScreenModel } from '../platform/ScreenModel';
import type { DialItem, DialSection } from './faces/DialItem';
import { WatchFaces } from './watch/WatchFaces';

export const testDynamics = { language: getSystemLanguage(), theme: currentTheme };

export const FIRST_MODEL_WATCH = { mac: 'c4de7f10a2b1', pid: WatchAppearanceType.square1, userId: '7' };
export const SECOND_MODEL_WATCH = { mac: 'c4de7f20b3c2', pid: WatchAppearanceType.square2, userId: '7' };

export function createFaceRecord(id: number, overrides: Partial<FaceRecord> = {}): FaceRecord {
  const texts = { name: `Face ${id}`, style: 'Classic', describe: '', tag: '', region: 'en-US' };
  const files = { image: `http://cloud/${id}.png`, file: `http://cloud/${id}.bin` };
  return {
    id,
    pid: SECOND_MODEL_WATCH.pid,
    ...texts,
    ...files,
    size: 9,
    downloads: 1,
    dialInfos: [texts],
    ...overrides,
  };
}

/** Waits until all updates that don't need a timer have finished. */
export const waitForUpdates = () => new Promise<void>((resolve) => setTimeout(resolve));

export class StoreScreen extends ScreenModel<object> {}

/** Creates the watch faces of a simulated connected watch that responds with `watchData`. */
export async function createWatchFaces(
  watch: WatchFaces['watch'],
  watchData: { list?: Partial<DialIdInfo>; slot?: string },
) {
  const { devicesManager } = Iot;
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'getDialChangeData').mockResolvedValue(watchData.slot ?? '[1, "0"]');
  const list = { totalDial: 0, selectDial: 0, supportMaxDialsNum: 8, ids: [], ...watchData.list };
  const sendCommand = jest.spyOn(devicesManager, 'commandDialsOrder').mockResolvedValue(list);
  const watchFaces = new WatchFaces(new StoreScreen({}), watch, testDynamics);
  await watchFaces.readFromWatch();
  await watchFaces.requestFaceDetails();
  sendCommand.mockReset();
  return { watchFaces, sendCommand };
}

/** Gives some of the app's own images a URL, which is their key. Without one, they aren't shown in tests. */
export function showAppImages(...keys: ThemeImageKey[]): void {
  for (const key of keys) Object.assign(currentTheme.theme.imageTheme[key], { uri: key });
}

/** Returns the URLs of the images on the screen. Leaves out the app's own images. */
export const getShownImages = (): string[] =>
  [...document.querySelectorAll('img')]
    .map((image) => image.getAttribute('src') ?? '')
    .filter((url) => /^(blob|http)/.test(url));

interface OpenedScreenParams {
  dialItem?: DialItem;
  relatedFaces?: DialItem[];
  section?: DialSection;
  resultTag?: string;
}

/**
 * Returns the screens that the user has opened, each with what it shows: the name of a watch face and its suggestions,
 * the title of a section, or a search term.
 */
export function getOpenedScreens({ navigate }: { navigate: jest.Mock }): string[] {
  return navigate.mock.calls.map(([route, params]: [string, OpenedScreenParams]) => {
    const { dialItem, relatedFaces = [], section, resultTag } = params;
    const suggestions = relatedFaces.map(({ dialName }) => dialName).join(', ');
    return [route, dialItem?.dialName, suggestions, section?.title, resultTag].filter(Boolean).join(' | ');
  });
}
