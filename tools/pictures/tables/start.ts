import { drawing, inBothThemes, type Picture, type PictureFolder } from '../picture';

/** Returns a picture of a watch face with 466 × 466 pixels, like the screen of the round watch. */
const createRoundFacePicture = (name: string): Picture => inBothThemes(drawing(name, 466 / 3));

export const start: PictureFolder = {
  folder: 'start',
  pictures: { icon_login_logo: inBothThemes(drawing('splashLogo', 225, 150)) },
};

export const test: PictureFolder = {
  folder: 'test',
  pictures: { test: createRoundFacePicture('faceEcho') },
};

export const watchDial: PictureFolder = {
  folder: 'watchDial',
  pictures: {
    icon_watch_dial_radio: createRoundFacePicture('faceRadio'),
    icon_watch_dial_mono: createRoundFacePicture('faceMono'),
  },
};

/** The app's icons on phones and in browsers. */
export const appIcons: PictureFolder = {
  folder: 'app',
  pictures: {
    icon: inBothThemes(drawing('appIcon', 1024 / 3)),
    icon_foreground: inBothThemes(drawing('appIconForeground', 1024 / 3)),
    favicon: inBothThemes(drawing('favicon', 64)),
  },
};
