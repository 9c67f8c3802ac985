/*
 * Draws a card with up to three watch face previews for one watch, and a button that opens the
 * full store. The model loads the faces in an effect, and the component reads them from the
 * model's store. It leaves out faces that have no image yet, falls back to default faces if
 * nothing remains, and shrinks each preview to the width of its tile. Leaving the store for watch
 * faces loads them again.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { useStore } from '../../../app/context/useStore';
import { Text } from '../../../app/widgets/Text';
import type { AccountDeviceItem } from '../../../device/ConnectDevicePresence';
import { DeviceUtil } from '../../../device/DeviceUtil';
import { CUSTOM_DIAL_ID } from '../../../dials/faces/DialItem';
import { WatchFaceImage } from '../../../dials/faces/WatchFaceImage';
import { WINDOW_WIDTH as windowWidth } from '../../../platform/windowSize';
import { getDefaultFaces, WatchFaceStrip } from './WatchFaceStrip';

const MAX_SHOWN_FACES = 3;
const margin = 20;
const gap = 12;
/**
 * The four margins are the card's outer margin and inner padding, each on the left and right, so
 * this has to change together with the `card` and `faces` styles. A window 390 wide gives (390 -
 * 80 - 24) / 3, or about 95. It's computed once when the module loads.
 */
const tileWidth = (windowWidth - 4 * margin - (MAX_SHOWN_FACES - 1) * gap) / MAX_SHOWN_FACES;

interface WatchFaceStripViewProps {
  watch: AccountDeviceItem;
  /** A new number makes the strip load the watch faces again. */
  refreshCount: number;
  /** Opens the store for watch faces, which calls `onClose` when the user leaves it. */
  onOpenAllFaces: (onClose: () => void) => void;
}

/** Shows the first watch faces of the watch. */
export function WatchFaceStripView({ watch, refreshCount, onOpenAllFaces }: WatchFaceStripViewProps) {
  const dynamics = useDynamicsContext();
  const { colorTheme, textTheme } = dynamics.theme.theme;
  const { strings } = dynamics.language;
  const [model] = useScreenModel(() => new WatchFaceStrip(watch, dynamics));
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new number only means that the watch faces have to be loaded again
  useEffect(() => void model._onGetDeviceDials(), [model, refreshCount]);
  const { faces, design } = useStore(model.watchFaces.store);
  // The image is drawn at this full size and then shrunk by a transform. A transform doesn't
  // change the layout, so the wrapper below gets the scaled height itself and centers the larger
  // image. Without that, each tile would keep the empty space of the full height.
  const size = new DeviceUtil().getWatchIconSize(watch.pid);
  // The limit of 1 keeps small images from being enlarged. With a tile width of 95, an image 190
  // wide gets the scale 0.5, and one 80 wide stays as it is.
  const scale = Math.min(1, tileWidth / size.width);
  // A custom watch face has no image until its record is loaded.
  const facesWithImage = faces.filter(({ id, serverId }) => id !== CUSTOM_DIAL_ID || serverId);
  // Checked after the filter, so the default faces also appear if the only loaded face is a custom
  // one without its record.
  const shownFaces = facesWithImage.length > 0 ? facesWithImage : getDefaultFaces(dynamics);
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
      <View style={styles.header}>
        <Text accessibilityRole="header" style={textTheme.flatListItemTitle}>
          {strings('dial_market')}
        </Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${strings('dial_market')}: ${strings('all_dials')}`}
          hitSlop={14}
          onPress={() => onOpenAllFaces(() => void model._onGetDeviceDials())}
        >
          <Text style={textTheme.progressPercentageTitle}>{strings('all_dials')}</Text>
        </Pressable>
      </View>
      <View style={styles.faces}>
        {shownFaces.slice(0, MAX_SHOWN_FACES).map(({ id, icon, dialName }) => (
          <View key={id} style={styles.face}>
            <View style={{ height: size.height * scale, justifyContent: 'center', transform: [{ scale }] }}>
              <WatchFaceImage
                icon={icon}
                pid={watch.pid}
                width={size.width}
                height={size.height}
                design={id === CUSTOM_DIAL_ID ? design : undefined}
              />
            </View>
            <Text numberOfLines={2} style={[textTheme.textTitle3, styles.name]}>
              {dialName}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: margin, padding: margin, borderRadius: 20, gap: 16 },
  header: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  faces: { flexDirection: 'row', gap },
  face: { width: tileWidth, alignItems: 'center', gap: 8 },
  name: { textAlign: 'center' },
});
