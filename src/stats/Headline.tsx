import { StyleSheet } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { Text } from '../app/widgets/Text';

/** What stands for a value that there is none of. */
export const NO_VALUE = '_';

interface HeadlineProps {
  value: string | number;
  /** What the value is, in small type. */
  text: string;
}

export function Headline({ value, text }: HeadlineProps) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <Text style={[textTheme.textTitle6, styles.headline]}>
      {value}
      <Text style={textTheme.textTitle1}>{` ${text}`}</Text>
    </Text>
  );
}

const styles = StyleSheet.create({ headline: { marginHorizontal: 20, marginVertical: 10 } });
