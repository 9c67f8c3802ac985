import * as CommonImageSet from '../../platform/images.generated';
import { i_device_reconnecting } from './animations';
import * as DarkImageSet from './imagesDark.generated';
import { themeImages } from './themeImages';

const animations = { i_device_reconnecting: () => i_device_reconnecting };
const lightImages = { ...CommonImageSet, ...animations };
const darkImages: typeof lightImages = { ...DarkImageSet, ...animations };

type ThemeImages = typeof themeImages;

export type ImageTheme = {
  readonly [Key in keyof ThemeImages]: ReturnType<(typeof lightImages)[ThemeImages[Key]]>;
};

/** Keys of all images except the animation. */
export type ThemeImageKey = Exclude<keyof ImageTheme, 'deviceReconnectingIcon'>;

/** Returns an object that loads each image when it's first used. Otherwise the app would start more slowly. */
function createImageTheme(images: typeof lightImages): ImageTheme {
  const getters = Object.entries(themeImages).map(([key, imageName]) => [
    key,
    { get: images[imageName], enumerable: true },
  ]);
  return Object.defineProperties({} as ImageTheme, Object.fromEntries(getters));
}

export const LightImageTheme = (): ImageTheme => createImageTheme(lightImages);

export const DarkImageTheme = (): ImageTheme => createImageTheme(darkImages);
