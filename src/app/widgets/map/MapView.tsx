import {
  Camera,
  type CameraRef,
  GeoJSONSource,
  Layer,
  Marker,
  Map as NativeMap,
} from '@maplibre/maplibre-react-native';
import { useRef, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../context/dynamics';
import { FIRST_ZOOM, lineFeature, lineLook, lngLat, type MapViewProps } from './mapProps';
import { markerLook } from './markers';
import { useMapStyle } from './useMapStyle';
import { useViewMoves } from './useViewMoves';

/** A map with a way and signs on it. */
export function MapView(props: MapViewProps) {
  const { centre, line, markers = [], isMovable = true, hasCompass = false, topInset = 0 } = props;
  const { colorTheme, imageTheme } = useDynamicsContext().theme.theme;
  const mapStyle = useMapStyle();
  const nextCamera = useRef<CameraRef>(null);
  const [camera, setCamera] = useState<CameraRef>();
  useViewMoves(camera, props);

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
          onDidFinishLoadingMap={onLoaded}
        >
          <Camera ref={nextCamera} initialViewState={{ center: lngLat(centre), zoom: FIRST_ZOOM }} />
          {line && (
            <GeoJSONSource id="way" data={lineFeature(line)}>
              <Layer id="way" type="line" {...lineLook(colorTheme.accentColor)} />
            </GeoJSONSource>
          )}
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
