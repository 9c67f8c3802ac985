import { StorageUtils } from '../../platform/StorageUtils';
import { Device_Icon } from '../../platform/storageKeys';
import { WatchAppearanceType } from '../enumerations';
import type { PresenceCore } from './PresenceCore';
import { watchOwnership } from './watchOwnership';

const DEFAULT_IMAGE_PATH = '/file/2023-09-22/abd0be40c0b34a7d94aff7dd6a2361de.png';

/** Loads the images of the first watch model in all its colours. */
export async function loadColorImages(presence: PresenceCore): Promise<void> {
  const { loginInfo } = presence;
  if (!loginInfo) return;
  try {
    const images = await watchOwnership.requestColorImages(loginInfo);
    presence.watchColorData = images.map(({ tag, img }) => ({ tag, img }));
    const imagesWithPid = presence.watchColorData.map((image) => ({
      pid: WatchAppearanceType.square1,
      ...image,
    }));
    await StorageUtils.getInstance()._sava3(Device_Icon, imagesWithPid, null);
  } catch {
    presence.log('the images of the colours could not be loaded');
  }
}

/** Returns the image of a watch in the given colour, or a default image. */
export function getWatchImageUrl(color: string, { watchColorData, loginInfo }: PresenceCore): string {
  const image = watchColorData.find(({ tag }) => tag === color);
  return image?.img ?? `${loginInfo?.userVO.fileUrl ?? ''}${DEFAULT_IMAGE_PATH}`;
}
