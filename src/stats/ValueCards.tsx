import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { leftAligned } from '../app/theme/digits';
import { Text } from '../app/widgets/Text';
import { WINDOW_WIDTH } from '../platform/windowSize';

interface SideValue {
  value: string | number;
  title: string;
}

interface ValueCardsProps {
  title: string;
  icon?: ReactNode;
  value: string | number;
  /** Shown after the value. */
  unit?: string;
  sideValues: readonly SideValue[];
}

/** Prevents a line break after the slash in "beats/min". */
const preventLineBreak = (unit: string) => unit.replaceAll('/', '/\u2060');

const cardSize = (WINDOW_WIDTH - 60) / 2;

/** Shows the most important value in a large card with the accent colour, and two more values next to it. */
export function ValueCards({ title, icon, value, unit, sideValues }: ValueCardsProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={styles.row}>
      <View accessible style={[styles.card, styles.main, { backgroundColor: colorTheme.accentColor }]}>
        <View style={styles.head}>
          <Text style={textTheme.textTitle22}>{title}</Text>
          {icon && <View style={styles.icon}>{icon}</View>}
        </View>
        <Text style={[textTheme.textTitle12, leftAligned]}>
          {value}
          {unit && <Text style={textTheme.textTitle22}>{` ${preventLineBreak(unit)}`}</Text>}
        </Text>
      </View>
      <View style={styles.sides}>
        {sideValues.map((sideValue) => (
          <View
            key={sideValue.title}
            accessible
            style={[styles.card, styles.side, { backgroundColor: colorTheme.viewBackgroundColor1 }]}
          >
            <Text style={textTheme.textTitle8}>{sideValue.value}</Text>
            <Text style={[textTheme.textTitle1, leftAligned]}>{sideValue.title}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', marginTop: 20, marginHorizontal: 20, gap: 20 },
  card: { width: cardSize, borderRadius: 20, padding: 16 },
  // A minimum instead of a fixed height, because small phones and languages with tall letters need more space.
  main: { minHeight: cardSize, justifyContent: 'space-between' },
  head: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8 },
  icon: { marginLeft: 'auto' },
  sides: { gap: 15 },
  side: { flexGrow: 1, paddingVertical: 8, justifyContent: 'center' },
});
