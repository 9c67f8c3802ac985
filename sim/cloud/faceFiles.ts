import { isFirstModel } from '../watch/models';
import type { Face } from './faces';
import { facePicture } from './pictures/face';
import { png } from './pictures/render';

export function facePng({ id, pid, design, colours }: Face, isDimmed = false): Buffer {
  const dimmed = { ground: '#000000', ink: '#7a7a7d', accent: '#7a7a7d' };
  return png(`face-${id}-${isDimmed}`, () =>
    facePicture(design, isDimmed ? dimmed : colours, !isFirstModel(pid)),
  );
}

/** What the watch takes: the picture in a frame of its own. */
export function faceFile(face: Face): Buffer {
  return Buffer.concat([Buffer.from('QFACE1'), facePng(face)]);
}
