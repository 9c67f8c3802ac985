import type { Dynamics } from '../../app/context/dynamics';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { getList } from '../../cloud/callCloud';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { CUSTOM_DIAL_ID, type DialItem } from './DialItem';

type LanguageAndTheme = Pick<Dynamics, 'language' | 'theme'>;

/** The `customIndex` of the custom watch face in the cloud. */
export const CUSTOM_INDEX = 999;

const isOptionalTextOrNumber = (value: unknown) => ['undefined', 'string', 'number'].includes(typeof value);

/** Whether all fields have the expected types. Other records would crash the app when they are shown. */
function isValidRecord(record: FaceRecord | null): record is FaceRecord {
  if (!record || record.id === undefined) return false;
  const { id, pid, name, style, image, file, size, downloads, dialInfos = [] } = record;
  return (
    [id, pid, name, style, image, file, size, downloads].every(isOptionalTextOrNumber) &&
    Array.isArray(dialInfos) &&
    dialInfos.every((info) => info && isOptionalTextOrNumber(info.name) && isOptionalTextOrNumber(info.style))
  );
}

/** Returns the watch faces in a response, without invalid records. Can be passed to `callCloud`. */
export function getValidRecords(data: { list?: FaceRecord[] } | undefined): FaceRecord[] {
  return getList(data).filter(isValidRecord);
}

/** Returns the language in which the store shows names. The store only has two languages. */
export function getFaceLanguage(languageId: string): 'zh-CN' | 'en-US' {
  return languageId.startsWith('zh') ? 'zh-CN' : 'en-US';
}

/** Returns an image of the watch for watch faces without a preview. */
export function getEmptyWatchImage(pid: string, { theme }: Pick<LanguageAndTheme, 'theme'>) {
  const { deviceDialWatchIcon, deviceDialWatchIcon2s } = theme.theme.imageTheme;
  return isSecondWatchModel(pid) ? deviceDialWatchIcon2s : deviceDialWatchIcon;
}

/** Converts a record of the store, or of the user's account. */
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

/** Converts the record of the user's custom watch face. Without a record, the watch face has no image. */
export function toCustomFace(
  record: FaceRecord | undefined,
  pid: string,
  dynamics: LanguageAndTheme,
): DialItem {
  return {
    id: CUSTOM_DIAL_ID,
    pid,
    icon: record?.image || getEmptyWatchImage(pid, dynamics),
    dialName: dynamics.language.strings('custom'),
    dialStyle: '',
    size: '',
    downloads: '0',
    fileUrl: '',
    serverId: record && String(record.id),
  };
}

/** Returns the language without the country: "en" for "en-US". */
const getLanguageCode = (languageTag: unknown) => String(languageTag).split('-')[0];

/** Converts a record that was requested by an ID from the watch. The name is in the given language, if possible. */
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
