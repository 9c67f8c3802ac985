/*
 * Lists watches as a group of radio buttons in a sheet, with the shown watch checked. It keeps no
 * state of its own: a tap hands the whole watch to `onSelect`, and the check mark moves only when
 * the parent passes another `shownMac`. Closing the sheet after a selection is also up to the
 * parent, because a tap on a row doesn't call `onClose`.
 */
import { Image, Pressable, ScrollView, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { Sheet } from '../../../app/widgets/Sheet';
import { Text } from '../../../app/widgets/Text';
import { type AccountDeviceItem, isSameWatch } from '../../../device/ConnectDevicePresence';

interface WatchSheetProps {
  visible: boolean;
  /**
   * The MAC addresses must be unique, because they are the keys of the rows.
   */
  watches: readonly AccountDeviceItem[];
  /** MAC address of the watch that the tab shows. */
  shownMac: string;
  /**
   * Also called when the user taps the watch that is already shown.
   */
  onSelect: (watch: AccountDeviceItem) => void;
  onClose: () => void;
}

/** Lets the user select which watch the tab shows. */
export function WatchSheet({ visible, watches, shownMac, onSelect, onClose }: WatchSheetProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  return (
    <Sheet visible={visible} label={language.strings('device')} onDismiss={onClose} style={styles.sheet}>
      <ScrollView
        accessibilityRole="radiogroup"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.list}
      >
        {watches.map((watch) => {
          // If `shownMac` belongs to none of the watches, no row is checked.
          const isShown = isSameWatch(watch.mac, shownMac);
          // Independent of the radio icon: the shown watch can be disconnected while another one
          // in the list is connected.
          const statusIcon = watch.isConnect
            ? imageTheme.deviceDeviceConnectIcon
            : imageTheme.deviceDeviceDisconnectIcon;
          const radioIcon = isShown
            ? imageTheme.flatListItemSelectedRoundIcon
            : imageTheme.flatListItemUnSelectedRoundIcon;
          return (
            <Pressable
              key={watch.mac}
              accessibilityRole="radio"
              aria-checked={isShown}
              onPress={() => onSelect(watch)}
              style={[styles.row, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}
            >
              <Image source={statusIcon} style={styles.statusIcon} />
              <Text numberOfLines={1} style={[textTheme.flatListItemTitle, styles.name]}>
                {watch.title}
              </Text>
              <Image source={radioIcon} style={styles.radioIcon} />
            </Pressable>
          );
        })}
      </ScrollView>
    </Sheet>
  );
}

/**
 * Seven rows need 7 * 56 + 6 * 12 = 464, which is more than the sheet's height of 400, so longer
 * lists have to scroll.
 */
const styles = StyleSheet.create({
  sheet: { height: 400 },
  list: { paddingHorizontal: 20, gap: 12 },
  row: {
    height: 56,
    borderRadius: 20,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  statusIcon: { width: 10, height: 10 },
  name: { flex: 1 },
  radioIcon: { width: 16, height: 16 },
});
