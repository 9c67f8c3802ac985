import type { GeoJSONSource, Map as GlMap, TransformStyleFunction } from 'maplibre-gl';
import { type RefObject, useEffect, useMemo, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { Image, View } from 'react-native';
import type { GpsPosition } from '../../../device/GpsCorrector';
import { useDynamicsContext } from '../../context/dynamics';
import { addMapStyles } from './browserStyles';
import { MapButtons } from './MapButtons';
import { FIRST_ZOOM, lineLook, lngLat, type MapMarker, type MapViewProps } from './mapProps';
import { markerLook } from './markers';
import { type MapStyle, useMapStyle } from './useMapStyle';
import { useViewMoves } from './useViewMoves';
import { changedPieces } from './wayPieces';

type Library = typeof import('maplibre-gl');

interface Drawn {
  readonly library: Library;
  readonly map: GlMap;
}

/** A map with a way and signs on it. */
export function MapView(props: MapViewProps) {
  const ground = useRef<HTMLDivElement>(null);
  const drawn = useDrawnMap(ground, props);
  const {
    follow,
    line,
    markers = [],
    isMovable = true,
    topInset = 0,
    hasCompass = false,
    hasZoomButtons = false,
  } = props;
  useViewMoves(drawn?.map, props);
  useEffect(() => {
    if (drawn) setMovable(drawn.map, isMovable);
  }, [drawn, isMovable]);
  useEffect(() => {
    // A move that comes while another screen hides the map leads nowhere.
    const settle = () => follow && drawn?.map.jumpTo({ center: lngLat(follow) });
    return drawn?.map.on('resize', settle).unsubscribe;
  }, [drawn, follow]);

  return (
    <View style={props.style}>
      <div ref={ground} style={{ position: 'absolute', inset: 0 }} />
      {drawn && line && <LineOnMap map={drawn.map} line={line} />}
      {drawn &&
        markers.map((marker, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a marker is its place in the list
          <MarkerOnMap key={index} {...drawn} {...marker} />
        ))}
      {drawn && <MapButtons map={drawn.map} {...{ topInset, hasCompass, hasZoomButtons }} />}
    </View>
  );
}

/** The map in the look of the current theme, once it can be drawn on. */
function useDrawnMap(ground: RefObject<HTMLDivElement | null>, props: MapViewProps): Drawn | undefined {
  const style = useMapStyle();
  const [drawn, setDrawn] = useState<Drawn & { firstStyle: MapStyle }>();
  const latestProps = useRef(props);
  latestProps.current = props;
  const shownStyle = useRef(style);
  // A map that could not be drawn is made anew in the next style.
  const firstStyle = drawn?.firstStyle ?? style;

  useEffect(() => {
    if (!firstStyle) return undefined;
    let isWanted = true;
    let map: GlMap | undefined;
    const draw = async () => {
      // Most runs of the app never show a map.
      const library = await import('maplibre-gl');
      if (!isWanted || !ground.current) return;
      shownStyle.current = firstStyle;
      map = createMap(library, ground.current, firstStyle, latestProps.current);
      // The way doesn't wait for a slow provider's pictures.
      await map.once('style.load');
      if (!isWanted) return;
      setDrawn({ library, map, firstStyle });
      latestProps.current.onLoaded?.();
    };
    // A browser that can't draw maps shows what lies behind them.
    draw().catch((error) => console.warn(`No map: ${error}`));
    return () => {
      isWanted = false;
      setDrawn(undefined);
      map?.remove();
    };
  }, [firstStyle, ground]);
  useEffect(() => {
    if (!drawn || !style || shownStyle.current === style) return;
    shownStyle.current = style;
    drawn.map.setStyle(style, { transformStyle: withWay });
  }, [drawn, style]);
  return drawn;
}

/** The way stays in sight while what it lies on changes. */
const withWay: TransformStyleFunction = (former, next) => ({
  ...next,
  sources: { ...next.sources, ...(former?.sources.way && { way: former.sources.way }) },
  layers: [...next.layers, ...(former?.layers.filter(({ id }) => id === 'way') ?? [])],
});

function createMap(
  { Map: GlMap }: Library,
  container: HTMLElement,
  style: MapStyle,
  { centre, topInset = 0 }: MapViewProps,
): GlMap {
  addMapStyles();
  const map = new GlMap({
    container,
    style,
    center: lngLat(centre),
    zoom: FIRST_ZOOM,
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

function LineOnMap({ map, line }: { map: GlMap; line: readonly GpsPosition[] }) {
  const { accentColor } = useDynamicsContext().theme.theme.colorTheme;
  const shown = useRef<readonly GpsPosition[]>([]);
  useEffect(() => {
    if (map.getSource('way')) {
      map.setPaintProperty('way', 'line-color', accentColor);
      return;
    }
    map.addSource('way', { type: 'geojson', data: { type: 'FeatureCollection', features: [] } });
    map.addLayer({ id: 'way', type: 'line', source: 'way', ...lineLook(accentColor) });
  }, [map, accentColor]);
  useEffect(() => {
    map.getSource<GeoJSONSource>('way')?.updateData(changedPieces(shown.current, line));
    shown.current = line;
  }, [map, line]);
  return null;
}

function MarkerOnMap({ library, map, kind, position }: Drawn & MapMarker) {
  const { picture, anchor, size } = markerLook(kind, useDynamicsContext().theme.theme.imageTheme);
  const { longitude, latitude } = position;
  // Moved, not made anew: what a marker listens to on its element stays there.
  const marker = useMemo(
    () => new library.Marker({ element: document.createElement('div'), anchor }),
    [library, anchor],
  );
  useEffect(() => void marker.setLngLat([longitude, latitude]), [marker, longitude, latitude]);
  useEffect(() => {
    marker.addTo(map);
    return () => void marker.remove();
  }, [marker, map]);
  return createPortal(<Image source={picture} style={size} />, marker.getElement());
}
