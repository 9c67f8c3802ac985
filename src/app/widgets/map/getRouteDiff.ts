import type { GpsPosition } from '../../../device/GpsCorrector';
import { createRouteFeature } from './mapProps';

/**
 * Returns what has changed since the route that the map shows. The route is split into chunks and only changed chunks
 * are sent, so a new position takes hardly longer after ten hours than after one. Each chunk also contains the
 * first line segment of the next one, so that the corner between them is drawn, too.
 */
export function getRouteDiff(
  previousRoute: readonly GpsPosition[],
  route: readonly GpsPosition[],
  chunkSize = 200,
) {
  let unchangedCount = Math.min(previousRoute.length, route.length);
  while (unchangedCount > 0 && previousRoute[unchangedCount - 1] !== route[unchangedCount - 1])
    unchangedCount--;
  const add = [];
  const chunkCount = getChunkCount(route, chunkSize);
  for (
    let chunkIndex = Math.floor(Math.max(unchangedCount - 2, 0) / chunkSize);
    chunkIndex < chunkCount;
    chunkIndex++
  ) {
    add.push({
      id: chunkIndex,
      ...createRouteFeature(route.slice(chunkIndex * chunkSize, (chunkIndex + 1) * chunkSize + 2)),
    });
  }
  const remove = [];
  for (let id = chunkCount; id < getChunkCount(previousRoute, chunkSize); id++) remove.push(id);
  return { remove, add };
}

const getChunkCount = (route: readonly GpsPosition[], chunkSize: number) =>
  Math.ceil(Math.max(route.length - 1, 0) / chunkSize);

export type RouteChunk = ReturnType<typeof getRouteDiff>['add'][number];
