import { builtInFaces } from '../../tools/pictures/drawings/watchFaces';
import { FACES } from '../cloud/faces';
import { facePicture } from '../cloud/pictures/face';
import { MARKET_PLACE } from './faces';
import { isFirstModel } from './models';
import type { SimulatedWatch } from './SimulatedWatch';

const WHITE_ON_SLATE = { ground: '#5e5e62', ink: '#ffffff', accent: '#ffffff' };

/** The face that the watch shows, as an SVG picture with the time of now. */
export function activeFace({ model, state }: SimulatedWatch, now: Date): string {
  const { faces, settings } = state.value;
  const isRound = !isFirstModel(model.pid);
  const hours = settings.units.time === '1' ? now.getHours() % 12 || 12 : now.getHours();
  const time = { hours, minutes: now.getMinutes(), seconds: now.getSeconds() };

  const { active, marketFace } = faces.places;
  const builtIn = isRound ? undefined : builtInFaces[active - 1];
  if (builtIn) return builtIn(time);
  const id = isRound ? Number(faces.row.ids[faces.row.active]) : active === MARKET_PLACE ? marketFace : 0;
  const face = FACES.find((one) => one.id === id);
  return face
    ? facePicture(face.design, face.colours, isRound, time)
    : facePicture('digital', WHITE_ON_SLATE, isRound, time);
}
