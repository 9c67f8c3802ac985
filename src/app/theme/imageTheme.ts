import * as CommonImageSet from '../../platform/images.generated';
import { i_device_reconnecting } from './animations';
import * as DarkImageSet from './imagesDark.generated';
import { themeImages } from './themeImages';

const lightImages = { ...CommonImageSet, i_device_reconnecting };
const darkImages: typeof lightImages = { ...DarkImageSet, i_device_reconnecting };

type ThemeImages = typeof themeImages;

export type ImageTheme = { readonly [Key in keyof ThemeImages]: (typeof lightImages)[ThemeImages[Key]] };

/** Keys of all images except the animation. */
export type ThemeImageKey = Exclude<keyof ImageTheme, 'deviceReconnectingIcon'>;

function createImageTheme(images: typeof lightImages): ImageTheme {
  const entries = Object.entries(themeImages).map(([key, imageName]) => [key, images[imageName]]);
  return Object.fromEntries(entries);
}

export const LightImageTheme = (): ImageTheme => createImageTheme(lightImages);

export const DarkImageTheme = (): ImageTheme => createImageTheme(darkImages);
