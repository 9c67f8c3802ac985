import { useState } from 'react';
import { positionAfter } from '../../sim/watch/route';
import { MapView } from '../../src/app/widgets/map/MapView';
import { Switch } from '../../src/app/widgets/Switch';
import { width } from '../../src/platform/windowSize';

const way = Array.from({ length: 160 }, (_, step) => positionAfter(step * 10));

/** A way with its two ends. The switch lets go of the map and shows the whole way. */
export function MapStory() {
  const [isFree, setIsFree] = useState(false);
  const [start, end] = [way[0], way.at(-1)];
  if (!start || !end) return null;
  return (
    <>
      <Switch value={isFree} onValueChange={setIsFree} />
      <MapView
        style={{ width: width - 40, height: 500 }}
        centre={start}
        line={way}
        markers={[
          { kind: 'start', position: start },
          { kind: 'position', position: end },
        ]}
        fitTo={isFree ? way : undefined}
        fitMargins={{ horizontal: 50, top: 80, bottom: 80 }}
        isMovable={isFree}
        hasCompass
        hasZoomButtons
      />
    </>
  );
}
