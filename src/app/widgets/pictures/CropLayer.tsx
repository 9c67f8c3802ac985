/*
 * Keeps the position and zoom of a picture in a single `placement` state. Drags, pinches, the
 * mouse wheel and the zoom buttons change it through `place`, which passes each wanted value to
 * `keepFilled` before storing it. Gestures calculate from `start`, the placement at their
 * beginning, while the wheel and the buttons continue from the current one. The displayed image
 * and the final crop are both derived from the same `placement` and `frame`.
 */
import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { height, width } from '../../../platform/windowSize';
import { useDynamicsContext } from '../../context/dynamics';
import { BottomDoubleButton } from '../BottomDoubleButton';
import { Overlay } from '../overlay/Overlay';
import { Text } from '../Text';
import { TouchDownButton } from '../TouchDownButton';
import { CENTRED, cropFor, keepFilled, type Placement, type Size, shownSize, zoomTo } from './cropGeometry';

interface CropLayerProps {
  picture: Size & { uri: string };
  /** What is cut out has these proportions. */
  size: Size;
  /**
   * Only rounds the frame on the screen. The crop passed to `onCrop` is calculated without it.
   */
  isRound?: boolean;
  onCrop(crop: ReturnType<typeof cropFor>): void;
  onCancel(): void;
}

const MARGIN = 24;
/**
 * Part of the window's height that the frame leaves free, because the zoom buttons and the two
 * buttons at the bottom share the window with it.
 */
const ROOM_FOR_BUTTONS = 240;
const ZOOM_STEP = 1.25;
const DRAG_START = 10;

/**
 * The smaller scale wins, so that the frame fits in both directions. In a window of 360 × 800, a
 * size of 200 × 200 allows 312 / 200 = 1.56 and 560 / 200 = 2.8, which gives a frame of 312 × 312.
 */
function frameFor(size: Size): Size {
  const scale = Math.min((width - 2 * MARGIN) / size.width, (height - ROOM_FOR_BUTTONS) / size.height);
  return { width: size.width * scale, height: size.height * scale };
}

/** Lets the user choose a part of a picture: it moves and grows behind a frame that stays. */
export function CropLayer({ picture, size, isRound, onCrop, onCancel }: CropLayerProps) {
  const { strings } = useDynamicsContext().language;
  const [placement, setPlacement] = useState(CENTRED);
  const [start, setStart] = useState(CENTRED);
  const frame = frameFor(size);
  const place = (wanted: Placement) => setPlacement(keepFilled(picture, frame, wanted));
  const zoomBy = (factor: number) => place(zoomTo(placement, placement.zoom * factor));
  const remember = () => setStart(placement);

  // Translations count from the beginning of the gesture, so they're added to `start`. If
  // `start.x` is 30, translations of 10 and then 25 give 40 and then 55. Adding them to the
  // current placement would give 65. The callbacks set React state, so they have to run on the
  // JavaScript thread.
  const drag = Gesture.Pan()
    .runOnJS(true)
    // A drag that began at the first touch would leave no time for a second finger.
    .minDistance(DRAG_START)
    .maxPointers(1)
    .onBegin(remember)
    .onUpdate(({ translationX, translationY }) =>
      place({ ...start, x: start.x + translationX, y: start.y + translationY }),
    );
  // `scale` is relative to the beginning of the pinch, too: a zoom of 2 and a scale of 1.5 give 3.
  const pinch = Gesture.Pinch()
    .runOnJS(true)
    .onBegin(remember)
    .onUpdate(({ scale }) => place(zoomTo(start, start.zoom * scale)));

  const shown = shownSize(picture, frame, placement);
  // The inner radius of a border is the outer radius minus the border's width. For a round frame
  // 200 wide, 2100 − 2000 leaves 100, a circle if the frame is square. Otherwise, 2000 − 2000
  // leaves square corners.
  const corner = isRound ? frame.width / 2 : 0;
  return (
    <Overlay onBack={onCancel}>
      <View style={styles.layer} {...onWheel((isUp) => zoomBy(isUp ? ZOOM_STEP : 1 / ZOOM_STEP))}>
        <GestureDetector gesture={Gesture.Race(pinch, drag)}>
          <View testID="crop" style={styles.stage}>
            <Image
              source={{ uri: picture.uri }}
              style={[shown, { transform: [{ translateX: placement.x }, { translateY: placement.y }] }]}
            />
            <View style={styles.shade}>
              <View style={[frame, styles.frame, { borderRadius: corner + SHADE, margin: -SHADE }]} />
            </View>
          </View>
        </GestureDetector>
        <View style={styles.zoom}>
          {[1 / ZOOM_STEP, ZOOM_STEP].map((factor) => (
            <TouchDownButton key={factor} onPress={() => zoomBy(factor)} style={styles.zoomButton}>
              <Text style={styles.sign}>{factor > 1 ? '+' : '−'}</Text>
            </TouchDownButton>
          ))}
        </View>
        <BottomDoubleButton
          cancelText={strings('imagePiker_cancel')}
          confirmText={strings('imagePiker_permissionOk')}
          onErrorBlock={onCancel}
          onSuccessBlock={() => onCrop(cropFor(picture, frame, placement))}
        />
      </View>
    </Overlay>
  );
}

/** Browsers have mice with wheels, of which the toolkit has no type. */
function onWheel(turn: (isUp: boolean) => void): object {
  // A negative `deltaY` means that the wheel scrolls up, which zooms in.
  return { onWheel: ({ deltaY }: { deltaY: number }) => turn(deltaY < 0) };
}

/** Wide enough to darken everything around the frame. */
const SHADE = 2000;

/**
 * With `content-box`, the size of `frame` is that of the hole, and the border lies outside it. The
 * equally wide negative margin keeps the border out of the layout, so that the hole stays centred.
 */
const styles = StyleSheet.create({
  layer: { flex: 1, backgroundColor: '#000000', paddingBottom: 48 },
  stage: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  shade: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  frame: { boxSizing: 'content-box', borderWidth: SHADE, borderColor: '#000000A0' },
  zoom: { flexDirection: 'row', justifyContent: 'center', gap: 24, paddingVertical: 20 },
  zoomButton: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#46464A',
  },
  sign: { color: '#FFFFFF', fontSize: 24, lineHeight: 28 },
});
