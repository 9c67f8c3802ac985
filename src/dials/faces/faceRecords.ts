import type { Dynamics } from '../../app/context/dynamics';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { getList } from '../../cloud/callCloud';
import { WatchAppearanceType } from '../../device/enumerations';
import { CUSTOM_DIAL_ID, type DialItem } from './DialItem';

type LanguageAndTheme = Pick<Dynamics, 'language' | 'theme'>;

/** Marks the record of the face with a picture of the user's own. */
export const CUSTOM_INDEX = 999;

export const isSecondModel = (pid: string | number) => String(pid) === WatchAppearanceType.square2;

const isOptionalTextOrNumber = (value: unknown) => ['undefined', 'string', 'number'].includes(typeof value);

/** Drawn, or asked for its name, any other record would end the app. */
function isValidRecord(record: FaceRecord | null): record is FaceRecord {
  if (!record || record.id === undefined) return false;
  const { id, pid, name, style, image, file, size, downloads, dialInfos = [] } = record;
  return (
    [id, pid, name, style, image, file, size, downloads].every(isOptionalTextOrNumber) &&
    Array.isArray(dialInfos) &&
    dialInfos.every((info) => info && isOptionalTextOrNumber(info.name) && isOptionalTextOrNumber(info.style))
  );
}

/** For `ask`: the reply's faces, without records that have nonsense in them. */
export function getValidRecords(data: { list?: FaceRecord[] } | undefined): FaceRecord[] {
  return getList(data).filter(isValidRecord);
}

/** The market has the names of its faces in two languages. */
export function getStoreRegion(languageId: string): 'zh-CN' | 'en-US' {
  return languageId.startsWith('zh') ? 'zh-CN' : 'en-US';
}

/** The watch with an empty face, for a face without a preview. */
export function getEmptyWatchImage(pid: string, { theme }: Pick<LanguageAndTheme, 'theme'>) {
  const { deviceDialWatchIcon, deviceDialWatchIcon2s } = theme.theme.imageTheme;
  return isSecondModel(pid) ? deviceDialWatchIcon2s : deviceDialWatchIcon;
}

/** A face of the market, or of the user's own. */
export function toStoreFace(record: FaceRecord, pid: string, dynamics: LanguageAndTheme): DialItem {
  return {
    id: record.customIndex === CUSTOM_INDEX ? CUSTOM_DIAL_ID : String(record.id),
    pid,
    icon: record.image || getEmptyWatchImage(pid, dynamics),
    dialName: record.name || dynamics.language.strings('custom'),
    dialStyle: record.style || '',
    size: record.size ? String(record.size) : '',
    downloads: String(record.downloads || 0),
    fileUrl: record.file || '',
    serverId: String(record.id),
  };
}

/** The face with a picture of the user's own, as long as the cloud has none. */
export function createEmptyCustomFace(pid: string, dynamics: LanguageAndTheme): DialItem {
  return {
    id: '',
    pid,
    icon: getEmptyWatchImage(pid, dynamics),
    dialName: dynamics.language.strings('custom'),
    dialStyle: '',
    size: '',
    downloads: '0',
    fileUrl: '',
  };
}

/** Without the country: "en" of "en-US". */
const getLanguageCode = (languageTag: unknown) => String(languageTag).split('-')[0];

/** A face that the watch has told the id of. Its name comes in the given language, if there is one. */
export function toInstalledFace(record: FaceRecord, languageId: string): DialItem {
  const { id, pid, image, downloads, size, dialInfos = [] } = record;
  const localizedInfo =
    dialInfos.find(({ region }) => region === languageId) ??
    dialInfos.find(({ region }) => getLanguageCode(region) === getLanguageCode(languageId)) ??
    dialInfos[0];
  return {
    id: String(id),
    pid: String(pid),
    icon: image,
    dialName: localizedInfo?.name ?? '',
    dialStyle: localizedInfo?.style ?? '',
    size: String(size),
    downloads: String(downloads),
    fileUrl: record.file,
  };
}
