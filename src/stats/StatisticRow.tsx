import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { leftAligned } from '../app/theme/digits';
import { Text } from '../app/widgets/Text';

interface StatisticRowProps {
  title: string;
  /** The normal range to compare the value with. */
  reference?: string;
  value: string;
  /** The rating of the value, for example "normal". */
  status?: string;
  /** Whether the status is highlighted. */
  isUnusual?: boolean;
}

/** Shows a value with its title in the tables below a chart. */
export function StatisticRow({ title, reference, value, status, isUnusual }: StatisticRowProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <View accessible style={styles.row}>
      <View style={styles.texts}>
        <Text style={[textTheme.textTitle15, leftAligned]}>{title}</Text>
        {reference && <Text style={[textTheme.textTitle3, leftAligned]}>{reference}</Text>}
      </View>
      <View style={styles.values}>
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
  values: { maxWidth: '65%', gap: 2 },
  right: { textAlign: 'right' },
});
