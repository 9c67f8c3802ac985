import { Fragment } from 'react';
import { StyleSheet } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { useReadingDirection } from '../app/context/useReadingDirection';
import { getNumberFontSize } from '../app/theme/digits';
import { Text } from '../app/widgets/Text';
import { WINDOW_WIDTH } from '../platform/windowSize';

/** Shown in place of a value that doesn't exist. */
export const NO_VALUE = '_';

const maxFontSize = Math.min(68, WINDOW_WIDTH * 0.17);
const maxWidth = WINDOW_WIDTH - 40;

interface HeadlineProps {
  /** Each number with its unit, which is shown in small type. */
  values: readonly (readonly [value: string | number, text: string])[];
}

/** Shows the main values of a period. They are one text, so that each language puts them in its own reading order. */
export function Headline({ values }: HeadlineProps) {
  const { textTitle6, textTitle1 } = useDynamicsContext().theme.theme.textTheme;
  const maxSizeStyle = { ...textTitle6, fontSize: maxFontSize };
  // The dotted digits have an empty column at their right, which separates them from the unit only in languages read
  // from left to right.
  const separator = useReadingDirection().isRightToLeft ? '\u2002' : ' ';
  return (
    <Text style={[textTitle1, styles.headline]}>
      {values.map(([value, unit], index) => (
        <Fragment key={unit}>
          {index > 0 && '  '}
          <Text style={[textTitle6, { fontSize: getNumberFontSize(value, maxSizeStyle, maxWidth) }]}>
            {value}
          </Text>
          <Text style={textTitle1}>{separator + unit}</Text>
        </Fragment>
      ))}
    </Text>
  );
}

const styles = StyleSheet.create({
  headline: { alignSelf: 'flex-start', marginHorizontal: 20, marginVertical: 10 },
});
