import { isFirstModel } from '../watch/watchInfo';
import type { Face } from './faces';
import { renderFaceSvg } from './images/renderFaceSvg';
import { renderPng } from './images/renderPng';

export function renderFacePng({ id, pid, design, colors }: Face, isDimmed = false): Buffer {
  const dimmedColors = { background: '#000000', foreground: '#7a7a7d', accent: '#7a7a7d' };
  return renderPng(`face-${id}-${isDimmed}`, () =>
    renderFaceSvg(design, isDimmed ? dimmedColors : colors, !isFirstModel(pid)),
  );
}

/** Returns the file that is sent to a watch: the image with a header in front. */
export function createFaceFile(face: Face): Buffer {
  return Buffer.concat([Buffer.from('QFACE1'), renderFacePng(face)]);
}
