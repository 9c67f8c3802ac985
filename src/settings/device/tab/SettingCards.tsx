/*
 * Turns the settings that fit a watch into tappable rows, grouped in cards. `groupRowsByCard`
 * chooses and groups the rows, and this component only draws them in the order it gets. A tap
 * hands the whole row to `onPress`, so the parent decides what opens.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { ListCard } from '../../../app/widgets/ListCard';
import { ListRow } from '../../../app/widgets/ListRow';
import type { AccountDeviceItem } from '../../../device/ConnectDevicePresence';
import { WatchSettings } from '../../../device/enumerations';
import { phone } from '../../../platform/phone';
import { type DeviceTabRow, groupRowsByCard } from './settingRows';

interface SettingCardsProps {
  watch: AccountDeviceItem;
  /**
   * Adds a dot in the accent color, but only to the `device_update` row.
   */
  hasNewFirmware: boolean;
  onPress: (row: DeviceTabRow) => void;
}

/** Shows the rows of all settings of the watch. */
export function SettingCards({ watch, hasNewFirmware, onPress }: SettingCardsProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  // Calculated on each render, so the rows follow `isConnect` without any state of their own.
  const cards = groupRowsByCard({ pid: watch.pid, isConnected: watch.isConnect, platform: phone.os });
  // A card has no id, so the type of its first row is its key. Two cards must therefore not start
  // with the same type.
  return cards.map((rows) => (
    <ListCard key={rows[0]?.type}>
      {rows.map((row) => (
        <ListRow
          key={row.type}
          title={language.strings(row.title)}
          rightElement={
            <View style={styles.end}>
              <Image source={imageTheme[row.icon]} style={styles.icon} />
              {hasNewFirmware && row.type === WatchSettings.device_update && (
                <View style={[styles.dot, { backgroundColor: colorTheme.accentColor }]} />
              )}
            </View>
          }
          onPress={() => onPress(row)}
        />
      ))}
    </ListCard>
  ));
}

const styles = StyleSheet.create({
  end: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  icon: { width: 24, height: 24 },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
