import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { leftAligned } from '../app/theme/digits';
import { Text } from '../app/widgets/Text';
import { width } from '../platform/windowSize';
import { Faint } from './Faint';

interface SideValue {
  /** It comes later than the others. */
  isWaiting?: boolean;
  value: string | number;
  title: string;
}

interface ValueCardsProps {
  title: string;
  icon?: ReactNode;
  value: string | number;
  /** Beside the value. */
  unit?: string;
  sides: readonly SideValue[];
}

/** A line would end after the stroke of "beats/min". */
const unbroken = (unit: string) => unit.replaceAll('/', '/\u2060');

const cardSize = (width - 60) / 2;

/** The value that counts most on a square in the accent colour, and two more beside it. */
export function ValueCards({ title, icon, value, unit, sides }: ValueCardsProps) {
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
          {unit && <Text style={textTheme.textTitle22}>{` ${unbroken(unit)}`}</Text>}
        </Text>
      </View>
      <View style={styles.sides}>
        {sides.map((side) => (
          <View
            key={side.title}
            accessible
            style={[styles.card, styles.side, { backgroundColor: colorTheme.viewBackgroundColor1 }]}
          >
            <Faint isWaiting={side.isWaiting ?? false}>
              <Text style={textTheme.textTitle8}>{side.value}</Text>
            </Faint>
            <Text style={[textTheme.textTitle1, leftAligned]}>{side.title}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', marginTop: 20, marginHorizontal: 20, gap: 20 },
  card: { width: cardSize, borderRadius: 20, padding: 16 },
  // Small phones and tall scripts need more.
  main: { minHeight: cardSize, justifyContent: 'space-between' },
  head: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8 },
  icon: { marginLeft: 'auto' },
  sides: { gap: 15 },
  side: { flexGrow: 1, paddingVertical: 8, justifyContent: 'center' },
});
