import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { Text } from '../app/widgets/Text';
import { width } from '../platform/windowSize';

/** What stands for a value that there is none of. */
export const NO_VALUE = '_';

interface HeadlineProps {
  /** Each number with what follows it in small type. */
  parts: readonly (readonly [value: string | number, text: string])[];
}

/** What a period comes down to. */
export function Headline({ parts }: HeadlineProps) {
  const { textTitle6, textTitle1 } = useDynamicsContext().theme.theme.textTheme;
  return (
    <View accessible style={styles.headline}>
      {parts.map(([value, text]) => (
        <View key={text} style={styles.part}>
          <Text style={[textTitle6, styles.value]}>{value}</Text>
          <Text style={[textTitle1, styles.text]}>{text}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  headline: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: 20, marginVertical: 10 },
  part: { flexDirection: 'row', alignItems: 'baseline', marginRight: 8 },
  value: { fontSize: Math.min(68, width * 0.17) },
  text: { flexShrink: 1 },
});
