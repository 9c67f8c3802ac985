/*
 * Draws a card with a watch's picture on the left and two lines of text on the right. `pid`
 * selects the picture and the name, and `mac` supplies the suffix that is appended to the name.
 * Theme and language come from the dynamics context.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { leftAligned } from '../../app/theme/digits';
import { Text } from '../../app/widgets/Text';
import { DeviceUtil } from '../../device/DeviceUtil';
import { getMacSuffix } from '../../device/presence/connectedWatches';

interface DataSourceCardProps {
  pid: string;
  mac: string;
}

/** Shows the watch that the data comes from. */
export function DataSourceCard({ pid, mac }: DataSourceCardProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme, imageTheme } = theme.theme;
  return (
    <View accessible style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor1 }]}>
      <Image source={DeviceUtil.getWatchIcon(pid, imageTheme)} resizeMode="contain" style={styles.watch} />
      <View style={styles.texts}>
        <Text style={textTheme.textTitle15}>{DeviceUtil.getWatchName(pid) + getMacSuffix(mac)}</Text>
        <Text style={[textTheme.textTitle3, leftAligned]}>{language.strings('data_source')}</Text>
      </View>
    </View>
  );
}

/**
 * `flexShrink` lets the text column give way, so that a long name stays inside the card next to
 * the 48-wide picture.
 */
const styles = StyleSheet.create({
  card: {
    marginHorizontal: 20,
    padding: 16,
    borderRadius: 20,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
  },
  watch: { width: 48, height: 48 },
  texts: { flexShrink: 1, gap: 4 },
});
