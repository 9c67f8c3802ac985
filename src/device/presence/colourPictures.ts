/*
 * Fetches the colour pictures for the signed-in account, keeps them in the shared presence object
 * and stores a copy with the product ID. `pictureOf` looks only in the presence object, so it
 * makes no request itself.
 */
import { StorageUtils } from '../../platform/StorageUtils';
import { Device_Icon } from '../../platform/storageKeys';
import { WatchAppearanceType } from '../enumerations';
import type { PresenceCore } from './PresenceCore';
import { watchAccount } from './watchAccount';

const USUAL_PICTURE = '/file/2023-09-22/abd0be40c0b34a7d94aff7dd6a2361de.png';

/** Fetches how the first model looks in each colour. */
export async function loadColourPictures(presence: PresenceCore): Promise<void> {
  const { loginInfo } = presence;
  if (!loginInfo) return;
  try {
    const pictures = await watchAccount.colourPictures(loginInfo);
    presence.watchColorData = pictures.map(({ tag, img }) => ({ tag, img }));
    const withModel = presence.watchColorData.map((picture) => ({
      pid: WatchAppearanceType.square1,
      ...picture,
    }));
    // Memory is filled before this write, so if it fails, `pictureOf` still finds the pictures.
    await StorageUtils.getInstance()._sava3(Device_Icon, withModel, null);
  } catch {
    presence.log('the colour pictures were not loaded');
  }
}

export function pictureOf(color: string, { watchColorData, loginInfo }: PresenceCore): string {
  const picture = watchColorData.find(({ tag }) => tag === color);
  // Without login info the file host is missing and the default is the bare path.
  return picture?.img ?? `${loginInfo?.userVO.fileUrl ?? ''}${USUAL_PICTURE}`;
}
