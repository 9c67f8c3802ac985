import type { GpsPosition } from '../../../device/GpsCorrector';
import { createRouteFeature } from './mapProps';

const CHUNK_SIZE = 200;

/**
 * What a map has to hear that shows the former line. A new position costs the same after two hours as after two minutes,
 * so only the pieces in which something has changed are told anew. Each ends one position inside the next one: a corner
 * between them is drawn, too.
 */
export function getChangedChunks(previousRoute: readonly GpsPosition[], route: readonly GpsPosition[]) {
  let unchangedCount = route.length > previousRoute.length ? previousRoute.length : 0;
  while (unchangedCount > 0 && previousRoute[unchangedCount - 1] !== route[unchangedCount - 1])
    unchangedCount--;
  const add = [];
  for (
    let chunkIndex = Math.floor(Math.max(unchangedCount - 2, 0) / CHUNK_SIZE);
    chunkIndex * CHUNK_SIZE < route.length - 1;
    chunkIndex++
  ) {
    add.push({
      id: chunkIndex,
      ...createRouteFeature(route.slice(chunkIndex * CHUNK_SIZE, (chunkIndex + 1) * CHUNK_SIZE + 2)),
    });
  }
  return { removeAll: unchangedCount === 0, add };
}
