/*
 * Shows up to three faces of a watch in a card, with a button that opens all of them. A
 * `FaceStrip` model asks the watch on mounting, after each change of `pulls` and when the market
 * is left. Its store feeds the pictures, and the usual faces fill in while none is known.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { Text } from '../../../app/widgets/Text';
import type { AccountDeviceItem } from '../../../device/ConnectDevicePresence';
import { DeviceUtil } from '../../../device/DeviceUtil';
import { CUSTOM_DIAL_ID } from '../../../dials/faces/DialItem';
import { FacePicture } from '../../../dials/faces/FacePicture';
import { width as windowWidth } from '../../../platform/windowSize';
import { FaceStrip, usualFaces } from './FaceStrip';

const SHOWN = 3;
const margin = 20;
const gap = 12;
/**
 * The four margins are the card's outer margin and its padding, each on both sides. With a window
 * 360 wide, 360 - 80 - 24 leaves 256, so each of the three tiles is about 85 wide.
 */
const tileWidth = (windowWidth - 4 * margin - (SHOWN - 1) * gap) / SHOWN;

interface FaceStripViewProps {
  watch: AccountDeviceItem;
  /** Each time it grows, the watch is asked again. */
  pulls: number;
  /** Opens the face market, which tells when it is left. */
  onOpenAll: (onLeft: () => void) => void;
}

/** A look at the first faces of the watch. */
export function FaceStripView({ watch, pulls, onOpenAll }: FaceStripViewProps) {
  const dynamics = useDynamicsContext();
  const { colorTheme, textTheme } = dynamics.theme.theme;
  const { strings } = dynamics.language;
  const [model] = useScreenModel(() => new FaceStrip(watch, dynamics));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the number itself says nothing
  useEffect(() => void model._onGetDeviceDials(), [model, pulls]);
  // Subscribes to the model's store, so the strip is drawn again when the faces or the look
  // change.
  const { faces, look } = useStore(model.faces.store);
  const size = new DeviceUtil().getWatchIconSize(watch.pid);
  // Shrinks a picture to the tile but never enlarges it: with a tile of 85, a width of 170 gives
  // 0.5 and a width of 60 gives 1.
  const scale = Math.min(1, tileWidth / size.width);
  // Without its record, the picture face has nothing to show.
  const known = faces.filter(({ id, serverId }) => id !== CUSTOM_DIAL_ID || serverId);
  const shown = known.length > 0 ? known : usualFaces(dynamics);
  // A transform doesn't change the space that a view takes in the layout. The wrapper therefore
  // sets the reduced height itself and centres the full-size picture, which then shrinks around
  // its middle. Only the custom face gets `look`.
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
          onPress={() => onOpenAll(() => void model._onGetDeviceDials())}
        >
          <Text style={textTheme.progressPercentageTitle}>{strings('all_dials')}</Text>
        </Pressable>
      </View>
      <View style={styles.faces}>
        {shown.slice(0, SHOWN).map(({ id, icon, dialName }) => (
          <View key={id} style={styles.face}>
            <View style={{ height: size.height * scale, justifyContent: 'center', transform: [{ scale }] }}>
              <FacePicture
                icon={icon}
                pid={watch.pid}
                width={size.width}
                height={size.height}
                look={id === CUSTOM_DIAL_ID ? look : undefined}
              />
            </View>
            <Text numberOfLines={1} style={textTheme.textTitle3}>
              {dialName}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * `margin` and `gap` also go into `tileWidth`. A different value used only here would make the
 * three tiles too wide or too narrow for the row.
 */
const styles = StyleSheet.create({
  card: { marginHorizontal: margin, padding: margin, borderRadius: 20, gap: 16 },
  header: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  faces: { flexDirection: 'row', gap },
  face: { width: tileWidth, alignItems: 'center', gap: 8 },
});
