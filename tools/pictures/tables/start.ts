import { drawing, inBothThemes, type PictureFolder } from '../picture';

/** Folders of one or two drawings each. */
export const start: PictureFolder = {
  folder: 'start',
  pictures: { icon_login_logo: inBothThemes(drawing('splashLogo', 225, 150)) },
};

export const test: PictureFolder = {
  folder: 'test',
  pictures: { test: inBothThemes(drawing('faceEcho', 144, 170)) },
};

export const watchDial: PictureFolder = {
  folder: 'watchDial',
  pictures: {
    icon_watch_dial_radio: inBothThemes(drawing('faceRadio', 144, 170)),
    icon_watch_dial_mono: inBothThemes(drawing('faceMono', 144, 170)),
  },
};
