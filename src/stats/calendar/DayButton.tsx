/*
 * Draws one calendar day as a number on a round disc that can be pressed, with room for extra
 * content below it. The colours come from the theme, except today's, which the caller chooses.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { getMonthName } from '../period/periods';
import type { DayItem } from './monthGrid';

interface DayButtonProps {
  /**
   * Must be a real day. An empty cell would show its -1, so `MonthCalendar` leaves those out
   * before it calls `renderDay`.
   */
  day: DayItem;
  /** Background and text colour for today. */
  todayColors: { background: string; text: string };
  onSelect: (day: DayItem) => void;
  /** Shown below the number. */
  children?: ReactNode;
}

/** A day in a calendar. Days in the future can't be selected. */
export function DayButton({ day, todayColors, onSelect, children }: DayButtonProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // Today's own text colour takes precedence over this one.
  const textColor = day.isEnable
    ? colorTheme.tabNavTitleChooseColor
    : colorTheme.tabNavTitleCommonChooseColor;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${getMonthName(new Date(day.year, day.month, day.day))} ${day.day}`}
      disabled={!day.isEnable}
      onPress={() => onSelect(day)}
      style={({ pressed }) => [styles.day, pressed && styles.pressed]}
    >
      <View style={[styles.disc, day.isToday && { backgroundColor: todayColors.background }]}>
        <Text style={[textTheme.faqUnSelectedTitle, { color: day.isToday ? todayColors.text : textColor }]}>
          {day.day}
        </Text>
      </View>
      {children}
    </Pressable>
  );
}

/**
 * The radius is half of the disc's 34 points, which makes it a circle; change the three numbers
 * together.
 */
const styles = StyleSheet.create({
  day: { alignItems: 'center' },
  pressed: { opacity: 0.6 },
  disc: { width: 34, height: 34, borderRadius: 17, alignItems: 'center', justifyContent: 'center' },
});
