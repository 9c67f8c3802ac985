/*
 * Draws the watch's current face as SVG, choosing from three sources in turn. Models that aren't
 * round try a built-in face first; then a face from the cloud's list is looked up by ID; if
 * neither is found, the wearer's picture with the time on it is drawn.
 */
import { padTwoDigits } from '../../src/platform/dates/calendar';
import { box, tag } from '../../tools/pictures/brushes/shapes';
import { type FaceMoment, faceText } from '../../tools/pictures/drawings/faceTexts';
import { builtInFaces } from '../../tools/pictures/drawings/watchFaces';
import { svgPage } from '../../tools/pictures/svgPage';
import { FACES } from '../cloud/faces';
import { facePicture } from '../cloud/pictures/face';
import { MARKET_PLACE, type PictureFace } from './faces';
import { isFirstModel } from './models';
import type { SimulatedWatch } from './SimulatedWatch';

const NO_PICTURE: PictureFace = { image: '', x: 32, y: 76, colour: '#ffffff', style: 0 };

/** The face that the watch shows, as an SVG picture with the time of now. */
export function activeFace({ model, state }: SimulatedWatch, now: Date): string {
  const { faces, settings } = state.value;
  const isRound = !isFirstModel(model.pid);
  // In 12-hour mode, 13 becomes 1, and both 0 and 12 become 12, because a remainder of 0 falls
  // through to 12.
  const hours = settings.units.time === '1' ? now.getHours() % 12 || 12 : now.getHours();
  const time = { hours, minutes: now.getMinutes(), seconds: now.getSeconds() };

  const { active, marketFace } = faces.places;
  // Places count from 1 and the array from 0, so place 1 reads index 0. A place without a built-in
  // face gives undefined and goes on to the lookup by ID.
  const builtIn = isRound ? undefined : builtInFaces[active - 1];
  if (builtIn) return builtIn(time);
  const id = isRound ? Number(faces.row.ids[faces.row.active]) : active === MARKET_PLACE ? marketFace : 0;
  const face = FACES.find((one) => one.id === id);
  if (face) return facePicture(face.design, face.colours, isRound, time);
  return pictureFace(faces.picture, isRound, {
    hours: padTwoDigits(time.hours),
    minutes: padTwoDigits(time.minutes),
    weekday: now.toLocaleDateString('en-GB', { weekday: 'short' }).toUpperCase(),
    day: padTwoDigits(now.getDate()),
  });
}

/** The wearer's own picture with the time where they want it. */
function pictureFace(picture: PictureFace | null, isRound: boolean, moment: FaceMoment): string {
  const [width, height, previewWidth] = isRound ? [466, 466, 182] : [410, 502, 144];
  const { image, x, y, colour, style } = picture ?? NO_PICTURE;
  const ground = image
    ? tag('image', { href: image, width, height, preserveAspectRatio: 'xMidYMid slice' })
    : box(0, 0, width, height, 0, '#5e5e62');
  // The scale applies only to the text, since the translation comes first: x and y stay in
  // full-size pixels. A round face enlarges its text by 466 / 182, about 2.56.
  const transform = `translate(${x} ${y}) scale(${width / previewWidth})`;
  return svgPage(width, height, ground + tag('g', { transform }, faceText(isRound, style, colour, moment)));
}
