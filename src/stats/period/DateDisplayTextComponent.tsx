/*
 * Renders the period that contains `showDate` and holds no state. The texts and the choice of the
 * next icon are derived from `type` and `showDate` on each render, through the functions in
 * `periods`. Taps only call the parent, which has to pass a new `showDate` to move on.
 */
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { FontFamily } from '../../app/theme/enumerations';
import { Text } from '../../app/widgets/Text';
import type { DateInput } from '../../platform/dates/calendar';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import type { DateType } from './DateType';
import { findAdjacentPeriodStart, findNextPeriodStart, formatPeriod } from './periods';

export interface DateDisplayTextComponentProps {
  type: DateType;
  /** Any time in the shown period. */
  showDate: DateInput;
  /**
   * Enlarges only the first part of the name. That part is empty for weeks, for years and in
   * languages that put the year first, so nothing changes there.
   */
  isBigFont?: boolean;
  /** Whether periods in the future can be selected, as for predictions. */
  allowsFuture?: boolean;
  onPrevious: () => void;
  /**
   * Also called while the next icon is grey, since the button isn't disabled. The parent decides
   * whether to move.
   */
  onNext: () => void;
  /** Called for a tap on the name of the period. */
  onOpenCalendar: () => void;
}

/** Shows the name of the period, and buttons for the previous and next one. */
export function DateDisplayTextComponent(props: DateDisplayTextComponentProps) {
  const { type, showDate, isBigFont, allowsFuture, onPrevious, onNext, onOpenCalendar } = props;
  const { theme, language } = useDynamicsContext();
  const { textTheme, imageTheme } = theme.theme;
  // A day in English gives "Jan 01" and " 2023". The space belongs to the second part, so the two
  // are joined without a separator.
  const [emphasizedText, plainText] = formatPeriod(type, showDate, language);
  // Used as the spoken name of a button: in January 2023, the previous month gives "Dec 2022".
  // `dateType_all` has no adjacent periods, so the shown date is used instead.
  const formatAdjacentPeriod = (direction: 'previous' | 'next') =>
    formatPeriod(type, findAdjacentPeriodStart(type, showDate, direction) ?? showDate, language)
      .join('')
      .trim();
  // The next icon is grey while the next period hasn't started, unless `allowsFuture` is set.
  return (
    <View style={styles.row}>
      <Pressable accessibilityRole="button" onPress={onOpenCalendar} style={styles.label}>
        <Text style={textTheme.textTitle1}>
          <Text style={[textTheme.textTitle1, isBigFont && styles.big]}>{emphasizedText}</Text>
          {plainText}
        </Text>
      </Pressable>
      <PeriodButton
        image={imageTheme.homeCalendarPreviousIcon}
        label={formatAdjacentPeriod('previous')}
        onPress={onPrevious}
      />
      <PeriodButton
        image={
          allowsFuture || findNextPeriodStart(type, showDate)
            ? imageTheme.homeCalendarNextIcon
            : imageTheme.homeCalendarNextGreyIcon
        }
        label={formatAdjacentPeriod('next')}
        onPress={onNext}
      />
    </View>
  );
}

interface PeriodButtonProps {
  image: ImageSourcePropType;
  /** Name of the period that the button opens. */
  label: string;
  onPress: () => void;
}

/**
 * The button contains only an image, so screen readers depend on the label.
 */
const PeriodButton = ({ image, label, onPress }: PeriodButtonProps) => (
  <Pressable accessibilityRole="button" accessibilityLabel={label} onPress={onPress} style={styles.step}>
    <Image source={image} style={styles.icon} />
  </Pressable>
);

/**
 * The padding enlarges each 32 by 32 icon to a touch area 52 wide and 62 high. The label takes the
 * width that the two buttons leave: 216 of 320 in a window 390 wide.
 */
const styles = StyleSheet.create({
  row: { width: WINDOW_WIDTH - 70, flexDirection: 'row', alignItems: 'center' },
  label: { flex: 1, minHeight: 44, justifyContent: 'center' },
  big: { fontFamily: FontFamily.DotMatrix_57, fontSize: 36 },
  step: { paddingVertical: 15, paddingHorizontal: 10 },
  icon: { width: 32, height: 32 },
});
