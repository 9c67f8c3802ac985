import type { GpsPosition } from '../../../device/GpsCorrector';
import { lineFeature } from './mapProps';

const PIECE = 200;

/**
 * What a map has to hear that shows the former line. A new position costs the same after two hours as after two minutes,
 * so only the pieces in which something has changed are told anew. Each ends one position inside the next one: a corner
 * between them is drawn, too.
 */
export function changedPieces(former: readonly GpsPosition[], line: readonly GpsPosition[]) {
  let known = line.length > former.length ? former.length : 0;
  while (known > 0 && former[known - 1] !== line[known - 1]) known--;
  const add = [];
  for (let piece = Math.floor(Math.max(known - 2, 0) / PIECE); piece * PIECE < line.length - 1; piece++) {
    add.push({ id: piece, ...lineFeature(line.slice(piece * PIECE, (piece + 1) * PIECE + 2)) });
  }
  return { removeAll: known === 0, add };
}
