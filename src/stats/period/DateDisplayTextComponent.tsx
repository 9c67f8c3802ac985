import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { FontFamily } from '../../app/theme/enumerations';
import { Text } from '../../app/widgets/Text';
import { width } from '../../platform/windowSize';
import type { DateType } from './DateType';
import { neighbour, nextBegun, periodLabel } from './periods';

export interface DateDisplayTextComponentProps {
  type: DateType;
  /** A moment of the period on show. */
  showDate: number;
  isBigFont?: boolean;
  /** For what is shown ahead of time, too. */
  isEndless?: boolean;
  onPrevious: () => void;
  onNext: () => void;
  /** The user wants to see another day. */
  onPick: () => void;
}

/** Says which period is on show, and leads to the ones beside it. */
export function DateDisplayTextComponent(props: DateDisplayTextComponentProps) {
  const { type, showDate, isBigFont, isEndless, onPrevious, onNext, onPick } = props;
  const { theme, language } = useDynamicsContext();
  const { textTheme, imageTheme } = theme.theme;
  const [first, second] = periodLabel(type, showDate, language);
  const nameOf = (side: 'previous' | 'next') =>
    periodLabel(type, neighbour(type, showDate, side) ?? showDate, language)
      .join('')
      .trim();
  return (
    <View style={styles.row}>
      <Pressable accessibilityRole="button" onPress={onPick} style={styles.label}>
        <Text style={textTheme.textTitle1}>
          <Text style={[textTheme.textTitle1, isBigFont && styles.big]}>{first}</Text>
          {second}
        </Text>
      </Pressable>
      <Step image={imageTheme.homeCalendarPreviousIcon} label={nameOf('previous')} onPress={onPrevious} />
      <Step
        image={
          isEndless || nextBegun(type, showDate)
            ? imageTheme.homeCalendarNextIcon
            : imageTheme.homeCalendarNextGreyIcon
        }
        label={nameOf('next')}
        onPress={onNext}
      />
    </View>
  );
}

interface StepProps {
  image: ImageSourcePropType;
  /** The period that it leads to. */
  label: string;
  onPress: () => void;
}

const Step = ({ image, label, onPress }: StepProps) => (
  <Pressable accessibilityRole="button" accessibilityLabel={label} onPress={onPress} style={styles.step}>
    <Image source={image} style={styles.icon} />
  </Pressable>
);

const styles = StyleSheet.create({
  row: { width: width - 70, flexDirection: 'row', alignItems: 'center' },
  label: { flex: 1, minHeight: 44, justifyContent: 'center' },
  big: { fontFamily: FontFamily.DotMatrix_57, fontSize: 36 },
  step: { paddingVertical: 15, paddingHorizontal: 10 },
  icon: { width: 32, height: 32 },
});
