import { Fragment } from 'react';
import { StyleSheet } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { useReadingDirection } from '../app/context/useReadingDirection';
import { getNumberFontSize } from '../app/theme/digits';
import { Text } from '../app/widgets/Text';
import { WINDOW_WIDTH } from '../platform/windowSize';

/** What stands for a value that there is none of. */
export const NO_VALUE = '_';

const maxFontSize = Math.min(68, WINDOW_WIDTH * 0.17);
const maxWidth = WINDOW_WIDTH - 40;

interface HeadlineProps {
  /** Each number with what follows it in small type. */
  values: readonly (readonly [value: string | number, text: string])[];
}

/** What a period comes down to, as one text: each language puts the parts in its own order. */
export function Headline({ values }: HeadlineProps) {
  const { textTitle6, textTitle1 } = useDynamicsContext().theme.theme.textTheme;
  const style = { ...textTitle6, fontSize: maxFontSize };
  // Dotted digits end with an empty column, which keeps words apart only from left to right.
  const gap = useReadingDirection().isRightToLeft ? '\u2002' : ' ';
  return (
    <Text style={[textTitle1, styles.headline]}>
      {values.map(([value, unit], index) => (
        <Fragment key={unit}>
          {index > 0 && '  '}
          <Text style={[textTitle6, { fontSize: getNumberFontSize(value, style, maxWidth) }]}>{value}</Text>
          {gap + unit}
        </Fragment>
      ))}
    </Text>
  );
}

const styles = StyleSheet.create({
  headline: { alignSelf: 'flex-start', marginHorizontal: 20, marginVertical: 10 },
});
