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
import { FIRST_ZOOM, lineFeature, lineLook, lngLat, type MapViewProps } from './mapProps';
import { markerLook } from './markers';
import { useMapStyle } from './useMapStyle';
import { useViewMoves } from './useViewMoves';

/** A map with a way and signs on it. */
export function MapView(props: MapViewProps) {
  const { centre, line, markers = [], isCovered, isMovable = true, hasCompass = false, topInset = 0 } = props;
  const { colorTheme, imageTheme } = useDynamicsContext().theme.theme;
  const mapStyle = useMapStyle();
  const nextCamera = useRef<CameraRef>(null);
  const [camera, setCamera] = useState<CameraRef>();
  useViewMoves(camera, props);
  const lineInSight = useRef(line);
  if (!isCovered) lineInSight.current = line;

  const onLoaded = () => {
    setCamera(nextCamera.current ?? undefined);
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
          onDidFinishLoadingStyle={onLoaded}
        >
          <Camera ref={nextCamera} initialViewState={{ center: lngLat(centre), zoom: FIRST_ZOOM }} />
          {lineInSight.current && <Way line={lineInSight.current} colour={colorTheme.accentColor} />}
          {markers.map(({ kind, position }, index) => {
            const { picture, anchor, size } = markerLook(kind, imageTheme);
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: a marker is its place in the list
              <Marker key={index} lngLat={lngLat(position)} anchor={anchor}>
                <Image source={picture} style={size} />
              </Marker>
            );
          })}
        </NativeMap>
      )}
    </View>
  );
}

interface WayProps {
  line: readonly GpsPosition[];
  colour: string;
}

/** The map takes the whole way as a text, which takes the longer the longer it is: once for each new one. */
const Way = memo(function Way({ line, colour }: WayProps) {
  return (
    <GeoJSONSource id="way" data={lineFeature(line)}>
      <Layer id="way" type="line" {...lineLook(colour)} />
    </GeoJSONSource>
  );
});
