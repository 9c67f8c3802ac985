import type { ImageSourcePropType } from 'react-native';

/** The face with a picture of the user's own, in every list of ids. */
export const CUSTOM_DIAL_ID = '-1';

/** One watch face as the screens show it. */
export interface DialItem {
  /** "1" to "4" are built into the first model; empty for a picture face that the cloud has nothing of. */
  id: string;
  pid: string;
  /** The address of a preview, or a picture of the app's own. */
  icon: string | ImageSourcePropType;
  dialName: string;
  /** The heading under which the market shows it. */
  dialStyle: string;
  size: string;
  downloads: string;
  /** Where the face's file is. */
  fileUrl: string;
  /** The cloud's record of the picture face, whose own id is -1. */
  serverId?: string;
}

export interface DialSection {
  title: string;
  data: DialItem[];
}

/** The cloud sends numbers, the watch texts. */
export function isSameFace(first: string | number, second: string | number): boolean {
  if (String(first) === String(second)) return true;
  return String(first) !== '' && String(second) !== '' && Number(first) === Number(second);
}

const LAST_BUILT_IN_ID = 4;

/** Whether the face comes from the cloud, which knows more about it. */
export function isStoreFace({ id }: Pick<DialItem, 'id'>): boolean {
  return Number(id) > LAST_BUILT_IN_ID;
}
