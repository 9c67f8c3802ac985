/*
 * Draws the display of a simulated watch as an SVG string, from its stored state and the given
 * time. It tries three sources in order and returns the first that fits: a built-in face, a face
 * from the cloud list, and the wearer's own design. The first model looks up faces by slot, the
 * other by its row of IDs. The custom design comes last and has a default, so there is a picture
 * even if no ID matches.
 */
import { padTwoDigits } from '../../src/platform/dates/calendar';
import { createSvg } from '../../tools/pictures/createSvg';
import { drawFaceText, type FaceDateTime } from '../../tools/pictures/drawings/faceTexts';
import { builtInFaces } from '../../tools/pictures/drawings/watchFaces';
import { createTag, drawRect } from '../../tools/pictures/svgParts/shapes';
import { FACES } from '../cloud/faces';
import { renderFaceSvg } from '../cloud/images/renderFaceSvg';
import { type CustomFaceDesign, STORE_FACE_SLOT } from './faces';
import type { SimulatedWatch } from './SimulatedWatch';
import { isFirstModel } from './watchInfo';

const DEFAULT_CUSTOM_FACE: CustomFaceDesign = { image: '', x: 32, y: 76, colour: '#ffffff', style: 0 };

/** Returns the active watch face as SVG, with the current time. */
export function renderActiveFace({ info, state }: SimulatedWatch, now: Date): string {
  const { faces, settings } = state.value;
  const isRound = !isFirstModel(info.pid);
  // In 12-hour mode, 13 becomes 1, and both 0 and 12 become 12, because a remainder of 0 falls
  // through to 12.
  const hours = settings.units.time === '1' ? now.getHours() % 12 || 12 : now.getHours();
  const time = { hours, minutes: now.getMinutes(), seconds: now.getSeconds() };

  const { active: activeSlot, marketFace: storeFaceId } = faces.places;
  const renderBuiltInFace = isRound ? undefined : builtInFaces[activeSlot - 1];
  if (renderBuiltInFace) return renderBuiltInFace(time);
  const rectangularFaceId = activeSlot === STORE_FACE_SLOT ? storeFaceId : undefined;
  const faceId = isRound ? Number(faces.row.ids[faces.row.active]) : rectangularFaceId;
  const face = FACES.find((storeFace) => storeFace.id === faceId);
  if (face) return renderFaceSvg(face.design, face.colors, isRound, time);
  return renderCustomFace(faces.picture, isRound, {
    hours: padTwoDigits(time.hours),
    minutes: padTwoDigits(time.minutes),
    weekday: now.toLocaleDateString('en-GB', { weekday: 'short' }).toUpperCase(),
    day: padTwoDigits(now.getDate()),
  });
}

/** Returns the custom face with the time in the position that the wearer selected. */
function renderCustomFace(
  customFace: CustomFaceDesign | null,
  isRound: boolean,
  shownTime: FaceDateTime,
): string {
  const [width, height, previewWidth] = isRound ? [466, 466, 182] : [410, 502, 144];
  const { image, x, y, colour, style } = customFace ?? DEFAULT_CUSTOM_FACE;
  const background = image
    ? createTag('image', { href: image, width, height, preserveAspectRatio: 'xMidYMid slice' })
    : drawRect(0, 0, width, height, 0, '#5e5e62');
  // The text is drawn in units of the small preview and enlarged to the display, for example by
  // 466 / 182 ≈ 2.56. The shift isn't enlarged, so `x` and `y` count in display pixels.
  const transform = `translate(${x} ${y}) scale(${width / previewWidth})`;
  return createSvg(
    width,
    height,
    background + createTag('g', { transform }, drawFaceText(isRound, style, colour, shownTime)),
  );
}
