import * as CommonImageSet from '../../platform/images.generated';
import { i_device_reconnecting } from './animations';
import * as DarkImageSet from './imagesDark.generated';
import { imageSlots } from './imageThemeSlots';

const lightImages = { ...CommonImageSet, i_device_reconnecting };
const darkImages: typeof lightImages = { ...DarkImageSet, i_device_reconnecting };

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
