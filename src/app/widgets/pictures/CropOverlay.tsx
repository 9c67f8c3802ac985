import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Svg, { Path } from 'react-native-svg';
import { WINDOW_HEIGHT, WINDOW_WIDTH } from '../../../platform/windowSize';
import { useDynamicsContext } from '../../context/dynamics';
import { BottomDoubleButton } from '../BottomDoubleButton';
import { Overlay } from '../overlay/Overlay';
import { Text } from '../Text';
import { TouchDownButton } from '../TouchDownButton';
import {
  CENTERED_PLACEMENT,
  clampPlacement,
  getCropArea,
  getDisplaySize,
  getZoomedPlacement,
  type Placement,
  type Size,
} from './cropGeometry';

interface CropOverlayProps {
  image: Size & { uri: string };
  /** Size of the result. The frame has the same proportions. */
  targetSize: Size;
  isRound?: boolean;
  onCrop(crop: ReturnType<typeof getCropArea>): void;
  onCancel(): void;
}

const MARGIN = 24;
const BUTTONS_HEIGHT = 240;
const ZOOM_STEP = 1.25;
const MIN_DRAG_DISTANCE = 10;

function getFrameSize(targetSize: Size): Size {
  const scale = Math.min(
    (WINDOW_WIDTH - 2 * MARGIN) / targetSize.width,
    (WINDOW_HEIGHT - BUTTONS_HEIGHT) / targetSize.height,
  );
  return { width: targetSize.width * scale, height: targetSize.height * scale };
}

/** Lets the user select a part of an image by moving and zooming it behind a fixed frame. */
export function CropOverlay({ image, targetSize, isRound, onCrop, onCancel }: CropOverlayProps) {
  const { strings } = useDynamicsContext().language;
  const [placement, setPlacement] = useState(CENTERED_PLACEMENT);
  const [startPlacement, setStartPlacement] = useState(CENTERED_PLACEMENT);
  const frame = getFrameSize(targetSize);
  const updatePlacement = (newPlacement: Placement) =>
    setPlacement(clampPlacement(image, frame, newPlacement));
  const zoomBy = (factor: number) => updatePlacement(getZoomedPlacement(placement, placement.zoom * factor));
  const saveStartPlacement = () => setStartPlacement(placement);

  const drag = Gesture.Pan()
    .runOnJS(true)
    // If a drag started with the first touch, there would be no time for a second finger to start a pinch.
    .minDistance(MIN_DRAG_DISTANCE)
    .maxPointers(1)
    .onBegin(saveStartPlacement)
    .onUpdate(({ translationX, translationY }) =>
      updatePlacement({
        ...startPlacement,
        x: startPlacement.x + translationX,
        y: startPlacement.y + translationY,
      }),
    );
  const pinch = Gesture.Pinch()
    .runOnJS(true)
    .onBegin(saveStartPlacement)
    .onUpdate(({ scale }) =>
      updatePlacement(getZoomedPlacement(startPlacement, startPlacement.zoom * scale)),
    );

  const imageSize = getDisplaySize(image, frame, placement);
  return (
    <Overlay onBack={onCancel}>
      <View
        style={styles.layer}
        {...createMouseWheelProps((isUp) => zoomBy(isUp ? ZOOM_STEP : 1 / ZOOM_STEP))}
      >
        <GestureDetector gesture={Gesture.Race(pinch, drag)}>
          <View testID="crop" style={styles.cropArea}>
            <Image
              source={{ uri: image.uri }}
              style={[imageSize, { transform: [{ translateX: placement.x }, { translateY: placement.y }] }]}
            />
            <View style={styles.shade}>
              <Svg width={SHADE_WIDTH} height={SHADE_HEIGHT} style={styles.shadeImage}>
                <Path d={getShadePath(frame, isRound)} fillRule="evenodd" fill="#000000A0" />
              </Svg>
            </View>
          </View>
        </GestureDetector>
        <View style={styles.zoom}>
          {[1 / ZOOM_STEP, ZOOM_STEP].map((factor) => (
            <TouchDownButton key={factor} onPress={() => zoomBy(factor)} style={styles.zoomButton}>
              <Text style={styles.symbol}>{factor > 1 ? '+' : '−'}</Text>
            </TouchDownButton>
          ))}
        </View>
        <BottomDoubleButton
          cancelText={strings('imagePiker_cancel')}
          confirmText={strings('imagePiker_permissionOk')}
          onErrorBlock={onCancel}
          onSuccessBlock={() => onCrop(getCropArea(image, frame, placement))}
        />
      </View>
    </Overlay>
  );
}

/** Returns props that handle the mouse wheel. React Native's types don't include them. */
function createMouseWheelProps(onWheelTurn: (isUp: boolean) => void): object {
  return { onWheel: ({ deltaY }: { deltaY: number }) => onWheelTurn(deltaY < 0) };
}

// Size of the shade, which covers the window. `Svg` rounds its size down, which would leave a bright line at the edge of
// some phones. Don't make the shade larger: an iPhone needs memory for all of it.
const SHADE_WIDTH = Math.ceil(WINDOW_WIDTH);
const SHADE_HEIGHT = Math.ceil(WINDOW_HEIGHT);

/** Returns the path of a rectangle with a hole in its centre, which is the frame. */
function getShadePath({ width, height }: Size, isRound?: boolean): string {
  const left = (SHADE_WIDTH - width) / 2;
  const top = (SHADE_HEIGHT - height) / 2;
  const radii = `${width / 2} ${height / 2}`;
  const hole = isRound
    ? `M${left} ${top + height / 2}a${radii} 0 0 1 ${width} 0a${radii} 0 0 1 ${-width} 0z`
    : `M${left} ${top}h${width}v${height}h${-width}z`;
  return `M0 0H${SHADE_WIDTH}V${SHADE_HEIGHT}H0z${hole}`;
}

const styles = StyleSheet.create({
  layer: { flex: 1, backgroundColor: '#000000', paddingBottom: 48 },
  cropArea: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  shade: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  // Browsers would shrink the image to the height of the crop area, and the frame would move down.
  shadeImage: { flexShrink: 0 },
  zoom: { flexDirection: 'row', justifyContent: 'center', gap: 24, paddingVertical: 20 },
  zoomButton: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#46464A',
  },
  symbol: { color: '#FFFFFF', fontSize: 24, lineHeight: 28 },
});
