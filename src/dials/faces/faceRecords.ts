import type { Dynamics } from '../../app/context/dynamics';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { getList } from '../../cloud/callCloud';
import { WatchAppearanceType } from '../../device/enumerations';
import { CUSTOM_DIAL_ID, type DialItem } from './DialItem';

type Look = Pick<Dynamics, 'language' | 'theme'>;

/** Marks the record of the face with a picture of the user's own. */
export const CUSTOM_INDEX = 999;

export const isSecondModel = (pid: string | number) => String(pid) === WatchAppearanceType.square2;

const isDrawable = (value: unknown) => ['undefined', 'string', 'number'].includes(typeof value);

/** Drawn, or asked for its name, any other record would end the app. */
function isFace(record: FaceRecord | null): record is FaceRecord {
  if (!record || record.id === undefined) return false;
  const { id, pid, name, style, image, file, size, downloads, dialInfos = [] } = record;
  return (
    [id, pid, name, style, image, file, size, downloads].every(isDrawable) &&
    Array.isArray(dialInfos) &&
    dialInfos.every((info) => info && isDrawable(info.name) && isDrawable(info.style))
  );
}

/** For `ask`: the reply's faces, without records that have nonsense in them. */
export function facesIn(data: { list?: FaceRecord[] } | undefined): FaceRecord[] {
  return getList(data).filter(isFace);
}

/** The market has the names of its faces in two languages. */
export function faceRegion(languageId: string): 'zh-CN' | 'en-US' {
  return languageId.startsWith('zh') ? 'zh-CN' : 'en-US';
}

/** The watch with an empty face, for a face without a preview. */
export function emptyFace(pid: string, { theme }: Pick<Look, 'theme'>) {
  const { deviceDialWatchIcon, deviceDialWatchIcon2s } = theme.theme.imageTheme;
  return isSecondModel(pid) ? deviceDialWatchIcon2s : deviceDialWatchIcon;
}

/** A face of the market, or of the user's own. */
export function marketFace(record: FaceRecord, pid: string, look: Look): DialItem {
  return {
    id: record.customIndex === CUSTOM_INDEX ? CUSTOM_DIAL_ID : String(record.id),
    pid,
    icon: record.image || emptyFace(pid, look),
    dialName: record.name || look.language.strings('custom'),
    dialStyle: record.style || '',
    size: record.size ? String(record.size) : '',
    downloads: String(record.downloads || 0),
    fileUrl: record.file || '',
    serverId: String(record.id),
  };
}

/** The face with a picture of the user's own, as long as the cloud has none. */
export function emptyCustomFace(pid: string, look: Look): DialItem {
  return {
    id: '',
    pid,
    icon: emptyFace(pid, look),
    dialName: look.language.strings('custom'),
    dialStyle: '',
    size: '',
    downloads: '0',
    fileUrl: '',
  };
}

/** Without the country: "en" of "en-US". */
const languageOf = (id: unknown) => String(id).split('-')[0];

/** A face that the watch has told the id of. Its name comes in the given language, if there is one. */
export function watchFace(record: FaceRecord, languageId: string): DialItem {
  const { id, pid, image, downloads, size, dialInfos = [] } = record;
  const texts =
    dialInfos.find(({ region }) => region === languageId) ??
    dialInfos.find(({ region }) => languageOf(region) === languageOf(languageId)) ??
    dialInfos[0];
  return {
    id: String(id),
    pid: String(pid),
    icon: image,
    dialName: texts?.name ?? '',
    dialStyle: texts?.style ?? '',
    size: String(size),
    downloads: String(downloads),
    fileUrl: record.file,
  };
}
