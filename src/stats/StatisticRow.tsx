import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { Text } from '../app/widgets/Text';

interface StatisticRowProps {
  title: string;
  /** What the value is held against. */
  reference?: string;
  value: string;
  /** What to think of the value. */
  status?: string;
  /** The status wants to be noticed. */
  isUnusual?: boolean;
}

/** A line of the tables below a chart. */
export function StatisticRow({ title, reference, value, status, isUnusual }: StatisticRowProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <View accessible style={styles.row}>
      <View style={styles.texts}>
        <Text style={textTheme.textTitle15}>{title}</Text>
        {reference && <Text style={textTheme.textTitle3}>{reference}</Text>}
      </View>
      <View style={styles.texts}>
        <Text style={[textTheme.textTitle15, styles.right]}>{value}</Text>
        {status && (
          <Text style={[isUnusual ? textTheme.textTitle17 : textTheme.textTitle3, styles.right]}>
            {status}
          </Text>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 50,
    paddingVertical: 8,
    paddingHorizontal: 20,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  texts: { flexShrink: 1, gap: 2 },
  right: { textAlign: 'right' },
});
