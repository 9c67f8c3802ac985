/*
 * Draws a sample route from the simulated watch on the map, and lets a switch change the map's
 * props while it is mounted.
 */
import { useState } from 'react';
import { getPositionAfter } from '../../sim/watch/route';
import { MapView } from '../../src/app/widgets/map/MapView';
import { Switch } from '../../src/app/widgets/Switch';
import { WINDOW_WIDTH } from '../../src/platform/windowSize';

/**
 * Takes 160 positions at the steps 0, 10, 20 and so on up to 1590.
 */
const route = Array.from({ length: 160 }, (_, step) => getPositionAfter(step * 10));

/** A route with markers at both ends. The switch makes the map movable and shows the complete route. */
export function MapStory() {
  const [isMapMovable, setIsMapMovable] = useState(false);
  const [start, end] = [route[0], route.at(-1)];
  // The type of an array access includes undefined, so this check is needed before the positions
  // can be passed on as the centre and the markers.
  if (!start || !end) return null;
  return (
    <>
      <Switch value={isMapMovable} onValueChange={setIsMapMovable} />
      <MapView
        style={{ width: WINDOW_WIDTH - 40, height: 500 }}
        center={start}
        route={route}
        markers={[
          { type: 'start', position: start },
          { type: 'position', position: end },
        ]}
        fittedPositions={isMapMovable ? route : undefined}
        fitMargins={{ horizontal: 50, top: 80, bottom: 80 }}
        isMovable={isMapMovable}
        hasCompass
        hasZoomButtons
      />
    </>
  );
}
