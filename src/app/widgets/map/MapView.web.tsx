import type { GeoJSONSource, Map as GlMap, TransformStyleFunction } from 'maplibre-gl';
import { type RefObject, useEffect, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { Image, View } from 'react-native';
import type { GpsPosition } from '../../../device/GpsCorrector';
import { useDynamicsContext } from '../../context/dynamics';
import { addMapCss } from './addMapCss';
import { getRouteDiff } from './getRouteDiff';
import { MapButtons } from './MapButtons';
import { getRouteLineStyle, INITIAL_ZOOM, type MapMarker, type MapViewProps, toLngLat } from './mapProps';
import { getMarkerStyle } from './markers';
import { useCameraMoves } from './useCameraMoves';
import { type MapStyle, useMapStyle } from './useMapStyle';

type MapLibrary = typeof import('maplibre-gl');

interface LoadedMap {
  readonly library: MapLibrary;
  readonly map: GlMap;
}

/** Shows a map with a route and markers. */
export function MapView(props: MapViewProps) {
  const containerRef = useRef<HTMLDivElement>(null);
  const loadedMap = useLoadedMap(containerRef, props);
  const {
    followedPosition,
    route,
    markers = [],
    isMovable = true,
    topInset = 0,
    hasCompass = false,
    hasZoomButtons = false,
  } = props;
  useCameraMoves(loadedMap?.map, props);
  useEffect(() => {
    if (loadedMap) setMovable(loadedMap.map, isMovable);
  }, [loadedMap, isMovable]);
  useEffect(() => {
    // The map can't follow the position while another screen covers it. Catch up when it becomes visible.
    const centerOnPosition = () =>
      followedPosition && loadedMap?.map.jumpTo({ center: toLngLat(followedPosition) });
    return loadedMap?.map.on('resize', centerOnPosition).unsubscribe;
  }, [loadedMap, followedPosition]);

  return (
    <View style={props.style}>
      <div ref={containerRef} style={{ position: 'absolute', inset: 0 }} />
      {loadedMap && route && <RouteLine map={loadedMap.map} route={route} />}
      {loadedMap &&
        markers.map((marker, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: markers are identified by their position in the list
          <MapMarkerImage key={index} {...loadedMap} {...marker} />
        ))}
      {loadedMap && <MapButtons map={loadedMap.map} {...{ topInset, hasCompass, hasZoomButtons }} />}
    </View>
  );
}

/** Returns the map in the style of the current theme. Undefined until something can be drawn on it. */
function useLoadedMap(
  containerRef: RefObject<HTMLDivElement | null>,
  props: MapViewProps,
): LoadedMap | undefined {
  const style = useMapStyle();
  const [loadedMap, setLoadedMap] = useState<LoadedMap & { initialStyle: MapStyle }>();
  const latestProps = useRef(props);
  latestProps.current = props;
  const shownStyle = useRef(style);
  // If the map could not be created, try again with the next style.
  const initialStyle = loadedMap?.initialStyle ?? style;

  useEffect(() => {
    if (!initialStyle) return undefined;
    let isActive = true;
    let map: GlMap | undefined;
    const loadMap = async () => {
      // Load the library only when it's needed. Usually, the user opens no map.
      const library = await import('maplibre-gl');
      if (!isActive || !containerRef.current) return;
      shownStyle.current = initialStyle;
      map = createMap(library, containerRef.current, initialStyle, latestProps.current);
      // Wait only for the style, so that the route appears before the images of a slow provider.
      await map.once('style.load');
      if (!isActive) return;
      setLoadedMap({ library, map, initialStyle });
      latestProps.current.onLoaded?.();
    };
    // If the browser can't show maps, the user sees the background instead.
    loadMap().catch((error) => console.warn(`The map could not be created: ${error}`));
    return () => {
      isActive = false;
      setLoadedMap(undefined);
      map?.remove();
    };
  }, [initialStyle, containerRef]);
  useEffect(() => {
    if (!loadedMap || !style || shownStyle.current === style) return;
    shownStyle.current = style;
    loadedMap.map.setStyle(style, { transformStyle: keepRouteLine });
  }, [loadedMap, style]);
  return loadedMap;
}

/** Keeps the route visible when the map's style changes. */
const keepRouteLine: TransformStyleFunction = (previousStyle, newStyle) => ({
  ...newStyle,
  sources: { ...newStyle.sources, ...(previousStyle?.sources.way && { way: previousStyle.sources.way }) },
  layers: [...newStyle.layers, ...(previousStyle?.layers.filter(({ id }) => id === 'way') ?? [])],
});

function createMap(
  { Map: GlMap }: MapLibrary,
  container: HTMLElement,
  style: MapStyle,
  { center, topInset = 0 }: MapViewProps,
): GlMap {
  addMapCss();
  const map = new GlMap({
    container,
    style,
    center: toLngLat(center),
    zoom: INITIAL_ZOOM,
    attributionControl: { compact: false },
  });
  map.setPadding({ top: topInset });
  return map;
}

function setMovable(map: GlMap, isMovable: boolean): void {
  const gestures = [
    map.dragPan,
    map.dragRotate,
    map.scrollZoom,
    map.touchZoomRotate,
    map.touchPitch,
    map.doubleClickZoom,
    map.keyboard,
  ];
  for (const gesture of gestures) {
    if (isMovable) gesture.enable();
    else gesture.disable();
  }
}

function RouteLine({ map, route }: { map: GlMap; route: readonly GpsPosition[] }) {
  const { accentColor } = useDynamicsContext().theme.theme.colorTheme;
  const shownRoute = useRef<readonly GpsPosition[]>([]);
  useEffect(() => {
    if (map.getSource('way')) {
      map.setPaintProperty('way', 'line-color', accentColor);
      return;
    }
    map.addSource('way', { type: 'geojson', data: { type: 'FeatureCollection', features: [] } });
    map.addLayer({ id: 'way', type: 'line', source: 'way', ...getRouteLineStyle(accentColor) });
  }, [map, accentColor]);
  useEffect(() => {
    map.getSource<GeoJSONSource>('way')?.updateData(getRouteDiff(shownRoute.current, route));
    shownRoute.current = route;
  }, [map, route]);
  return null;
}

function MapMarkerImage({ library, map, type, position }: LoadedMap & MapMarker) {
  const { image, anchor, size } = getMarkerStyle(type, useDynamicsContext().theme.theme.imageTheme);
  const { longitude, latitude } = position;
  // Move the marker instead of replacing it, so that the event listeners on its element are kept.
  const marker = useMemo(
    () => new library.Marker({ element: document.createElement('div'), anchor }),
    [library, anchor],
  );
  useEffect(() => void marker.setLngLat([longitude, latitude]), [marker, longitude, latitude]);
  useEffect(() => {
    marker.addTo(map);
    return () => void marker.remove();
  }, [marker, map]);
  return createPortal(<Image source={image} style={size} />, marker.getElement());
}
