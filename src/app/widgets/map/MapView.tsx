import {
  Camera,
  type CameraRef,
  GeoJSONSource,
  Layer,
  Marker,
  Map as NativeMap,
} from '@maplibre/maplibre-react-native';
import { memo, useRef, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import type { GpsPosition } from '../../../device/GpsCorrector';
import { useDynamicsContext } from '../../context/dynamics';
import { getRouteDiff, type RouteChunk } from './getRouteDiff';
import { getRouteLineStyle, INITIAL_ZOOM, type MapViewProps, toLngLat } from './mapProps';
import { getMarkerStyle } from './markers';
import { useCameraMoves } from './useCameraMoves';
import { useMapStyle } from './useMapStyle';

/** Shows a map with a route and markers. */
export function MapView(props: MapViewProps) {
  const {
    center,
    route,
    markers = [],
    isCovered,
    isMovable = true,
    hasCompass = false,
    topInset = 0,
  } = props;
  const { colorTheme, imageTheme } = useDynamicsContext().theme.theme;
  const mapStyle = useMapStyle();
  const cameraRef = useRef<CameraRef>(null);
  const [camera, setCamera] = useState<CameraRef>();
  useCameraMoves(camera, props);
  const visibleRoute = useRef(route);
  if (!isCovered) visibleRoute.current = route;

  const handleLoad = () => {
    setCamera(cameraRef.current ?? undefined);
    props.onLoaded?.();
  };
  return (
    <View style={props.style}>
      {mapStyle && (
        <NativeMap
          style={StyleSheet.absoluteFill}
          mapStyle={mapStyle}
          contentInset={{ top: topInset }}
          dragPan={isMovable}
          touchZoom={isMovable}
          touchRotate={isMovable}
          touchPitch={isMovable}
          compass={hasCompass}
          logo={false}
          onDidFinishLoadingStyle={handleLoad}
        >
          <Camera ref={cameraRef} initialViewState={{ center: toLngLat(center), zoom: INITIAL_ZOOM }} />
          {visibleRoute.current && <RouteLine route={visibleRoute.current} color={colorTheme.accentColor} />}
          {markers.map(({ type, position }, index) => {
            const { image, anchor, size } = getMarkerStyle(type, imageTheme);
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: markers are identified by their position in the list
              <Marker key={index} lngLat={toLngLat(position)} anchor={anchor}>
                <Image source={image} style={size} />
              </Marker>
            );
          })}
        </NativeMap>
      )}
    </View>
  );
}

/** Number of positions that most phones send per hour. Each chunk adds a layer to the map, so there should be few. */
const CHUNK_SIZE = 3600;

/** Shows the route on the map. A new position usually changes only its last chunk. */
function RouteLine({ route, color }: { route: readonly GpsPosition[]; color: string }) {
  const shownRoute = useRef<readonly GpsPosition[]>([]);
  const chunks = useRef<RouteChunk[]>([]);
  if (shownRoute.current !== route) {
    const { remove, add } = getRouteDiff(shownRoute.current, route, CHUNK_SIZE);
    chunks.current.length -= remove.length;
    for (const chunk of add) chunks.current[chunk.id] = chunk;
    shownRoute.current = route;
  }
  return chunks.current.map((chunk) => <ChunkLine key={chunk.id} chunk={chunk} color={color} />);
}

/**
 * Shows a chunk of the route. It's memoized because the complete chunk is passed to the map as a string, which takes
 * long.
 */
const ChunkLine = memo(function ChunkLine({ chunk, color }: { chunk: RouteChunk; color: string }) {
  const id = `way${chunk.id}`;
  return (
    <GeoJSONSource id={id} data={chunk}>
      <Layer id={id} type="line" {...getRouteLineStyle(color)} />
    </GeoJSONSource>
  );
});
