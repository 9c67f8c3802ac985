/*
 * Draws the training load as a bar of four equally wide colours with a marker below it and a
 * legend. Bar and marker agree because getScalePosition gives each level a quarter of the scale,
 * whatever range of loads it covers.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { LegendItem } from '../chart/LegendItem';
import { getScalePosition, trainingLoadLevels } from './trainingLoadLevels';

/**
 * Half of this is the mark's negative left margin, so the middle of the image stands at the load.
 */
const markerSize = 20;

/** Shows the four levels of training load, and marks the current load if there is one. */
export function LoadScale({ load }: { load: number | undefined }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme, imageTheme } = theme.theme;
  const { strings } = language;
  // In the order of trainingLoadLevels, as the legend picks its colour by level index. The bar
  // uses them as React keys, so they must differ.
  const colors = [
    colorTheme.tabCommonBackgroundColor,
    colorTheme.buttonBackgroundColor,
    colorTheme.tabNavBackgroundColor,
    colorTheme.accentColor,
  ];
  // A load of 550 lies halfway between 300 and 800, so the mark stands at (2 + 0.5) / 4 = 62.5%.
  // Without a load it's transparent but keeps its space.
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor1 }]}>
      <Text style={textTheme.textTitle1}>{strings('last_7_days')}</Text>
      <View>
        <View style={styles.bar}>
          {colors.map((backgroundColor) => (
            <View key={backgroundColor} style={[styles.level, { backgroundColor }]} />
          ))}
        </View>
        <Image
          source={imageTheme.iconCommonIndex}
          style={[
            styles.mark,
            load === undefined ? styles.hidden : { left: `${getScalePosition(load) * 100}%` },
          ]}
        />
      </View>
      <View style={styles.legend}>
        {trainingLoadLevels.map(({ shortNameKey }, level) => (
          <LegendItem key={shortNameKey} color={colors[level] ?? ''} text={strings(shortNameKey)} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 20, padding: 20, borderRadius: 20, gap: 16 },
  bar: { flexDirection: 'row', gap: 1, borderRadius: 10, overflow: 'hidden' },
  level: { flex: 1, height: 20 },
  mark: { width: markerSize, height: markerSize, marginLeft: -markerSize / 2, marginTop: 4 },
  hidden: { opacity: 0 },
  legend: { flexDirection: 'row', justifyContent: 'space-between' },
});
