/*
 * Draws a pressable day number on a disc, using the flags that `createMonthGrid` has set on the
 * day: `isEnable` decides whether a press gets through, and `isToday` whether the disc is filled.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { monthName } from '../period/periods';
import type { DayItem } from './monthGrid';

interface DayDiscProps {
  day: DayItem;
  /** Today's ground and number. */
  todayColors: { ground: string; ink: string };
  /**
   * Gets the same `DayItem` that was passed in, and isn't called for a disabled day.
   */
  onPick: (day: DayItem) => void;
  /** What stands below the number. */
  children?: ReactNode;
}

/** A day to pick, unless it is still to come. */
export function DayDisc({ day, todayColors, onPick, children }: DayDiscProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // Used for days other than today, whose number takes `todayColors.ink` instead.
  const ink = day.isEnable ? colorTheme.tabNavTitleChooseColor : colorTheme.tabNavTitleCommonChooseColor;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${monthName(new Date(day.year, day.month, day.day))} ${day.day}`}
      disabled={!day.isEnable}
      onPress={() => onPick(day)}
      style={({ pressed }) => [styles.day, pressed && styles.pressed]}
    >
      <View style={[styles.disc, day.isToday && { backgroundColor: todayColors.ground }]}>
        <Text style={[textTheme.faqUnSelectedTitle, { color: day.isToday ? todayColors.ink : ink }]}>
          {day.day}
        </Text>
      </View>
      {children}
    </Pressable>
  );
}

/**
 * `day` sets no width, so the parent's cell decides how wide the area is; the disc keeps its 34
 * points.
 */
const styles = StyleSheet.create({
  day: { alignItems: 'center' },
  pressed: { opacity: 0.6 },
  disc: { width: 34, height: 34, borderRadius: 17, alignItems: 'center', justifyContent: 'center' },
});
