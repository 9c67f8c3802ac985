import type { ImageSourcePropType } from 'react-native';

/** ID of the custom watch face on the watch. */
export const CUSTOM_DIAL_ID = '-1';

/** A watch face, as shown on the screens. */
export interface DialItem {
  /**
   * The watch faces "1" to "4" are built into the first watch model. The custom watch face has the ID `CUSTOM_DIAL_ID`.
   */
  id: string;
  pid: string;
  /** URL of the preview, or one of the app's images. */
  icon: string | ImageSourcePropType;
  dialName: string;
  /** Title of its section in the store. */
  dialStyle: string;
  size: string;
  downloads: string;
  /** URL for downloading the watch face. */
  fileUrl: string;
  /** ID in the cloud, if it's known. Only the custom watch face has a different `id`. */
  serverId?: string;
}

export interface DialSection {
  title: string;
  data: DialItem[];
}

/** Whether two IDs mean the same watch face. The cloud sends numbers, and the watch sends texts. */
export function isSameFace(firstId: string | number, secondId: string | number): boolean {
  if (String(firstId) === String(secondId)) return true;
  return String(firstId) !== '' && String(secondId) !== '' && Number(firstId) === Number(secondId);
}

const LAST_BUILT_IN_ID = 4;

/** Whether the watch face is from the store, so that the cloud has more information about it. */
export function isStoreFace({ id }: Pick<DialItem, 'id'>): boolean {
  return Number(id) > LAST_BUILT_IN_ID;
}
