import * as CommonImageSet from '../../platform/images';
import { i_device_reconnecting } from './animations';
import * as DarkImageSet from './imageThemeDark';
import { imageSlots } from './imageThemeSlots';

const lightImages = {
  ...CommonImageSet,
  i_device_reconnecting,
  i_accessibility_new: DarkImageSet.i_accessibility_new,
};

const darkImages: typeof lightImages = {
  ...DarkImageSet,
  i_device_reconnecting,
  i_quick_reply_empty: DarkImageSet.i_quick_reply_empty_dark,
  i_quick_reply_add: DarkImageSet.i_quick_reply_add_dark,
  i_delete_56_pixel: DarkImageSet.i_delete_56_pixel_dark,
};

type Slots = typeof imageSlots;

export type ImageTheme = { readonly [Slot in keyof Slots]: (typeof lightImages)[Slots[Slot]] };

/** The slots that hold a still picture: all but the animation. */
export type PictureSlot = Exclude<keyof ImageTheme, 'deviceReconnectingIcon'>;

function filledFrom(images: typeof lightImages): ImageTheme {
  const pictures = Object.entries(imageSlots).map(([slot, member]) => [slot, images[member]]);
  return Object.fromEntries(pictures);
}

export const LightImageTheme = (): ImageTheme => filledFrom(lightImages);

export const DarkImageTheme = (): ImageTheme => filledFrom(darkImages);
