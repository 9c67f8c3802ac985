/*
 * Offers the months of last year and this year as two cards of round buttons. A tap travels from
 * `MonthItem` through `onSelect` to `selectMonth`, which hands the year and month to the callback
 * in the navigation parameters and then closes the screen. Nothing is stored here, so the caller
 * has to keep the choice. The route's parameters are also added to the shared `Routes` type.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { usesYearFirst } from '../../i18n/usesYearFirst';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { getCurrentMonth, getMonthKey, type Month } from '../../stats/calendar/monthGrid';
import { DateType } from '../../stats/period/DateType';
import { formatMonthTitle, formatPeriod, getMonthName, isChinese } from '../../stats/period/periods';

interface MonthSelectParams {
  mac: string;
  /**
   * The month counts from 0, so January 2024 arrives as 2024 and 0.
   */
  monthSelectCallBack: (year: number, month: number) => void;
}

/**
 * This merges into the existing interface and exists for type checking only. It has no effect at
 * run time.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    monthSelectScreen: MonthSelectParams;
  }
}

/**
 * Each row adds the columns 0 to 3 to its first month, so the last row covers 8 to 11, September
 * to December.
 */
const firstMonthsOfRows = [0, 4, 8];

/** Lets the user select a month of this year or last year for the calendar. */
export function MonthSelectScreenView({ navigation, screenProps }: ScreenComponentProps<MonthSelectParams>) {
  const { theme, language } = screenProps;
  const { colorTheme, textTheme } = theme.theme;
  const { year, month } = getCurrentMonth();
  // The callback runs before the screen is popped. If it throws, the screen stays open.
  const selectMonth = (selectedMonth: Month) => {
    navigation.params.monthSelectCallBack(selectedMonth.year, selectedMonth.month);
    navigation.pop();
  };
  // Languages that put the year first use the shared month title. The others get the month name in
  // capitals, followed by the year.
  const title = usesYearFirst(language.languageId)
    ? formatMonthTitle({ year, month }, language)
    : `${getMonthName(new Date(year, month)).toUpperCase()} ${year}`;
  const titleStyle = isChinese(language) ? textTheme.monthSelectTextStyleZh : textTheme.dialogTextTitle;
  return (
    <Page>
      <Text style={[titleStyle, styles.currentMonth]}>{title}</Text>
      {[year - 1, year].map((shownYear) => (
        <View
          key={shownYear}
          style={[styles.card, { backgroundColor: colorTheme.flatListItemBackgroundColor1 }]}
        >
          <Text accessibilityRole="header" style={textTheme.dateYearAndMonthTitle}>
            {shownYear}
          </Text>
          {firstMonthsOfRows.map((firstMonth) => (
            <View key={firstMonth} style={styles.row}>
              {[0, 1, 2, 3].map((column) => {
                // For example, column 2 in the row that starts at 4 is month 6, which is July.
                const shownMonth = { year: shownYear, month: firstMonth + column };
                return <MonthItem key={getMonthKey(shownMonth)} month={shownMonth} onSelect={selectMonth} />;
              })}
            </View>
          ))}
        </View>
      ))}
    </Page>
  );
}

MonthSelectScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<MonthSelectParams>): ScreenOptions => ({
  title: screenProps.language.strings('cycle_calendar'),
});

function MonthItem({ month, onSelect }: { month: Month; onSelect: (month: Month) => void }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  // Without a day, the date is midnight on the first of the month in local time.
  const firstDay = new Date(month.year, month.month);
  const isCurrent = DateTimeChangeTool._isCurrentMonth(month.year, month.month);
  // The current month has already begun, so it does not count as future: on 15 May, 1 May is past
  // and 1 June is ahead. Below, the current month's own text colour overrides this one.
  const textColor =
    firstDay > new Date() ? colorTheme.tabNavTitleCommonChooseColor : colorTheme.femaleDateTextColor;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={formatPeriod(DateType.dateType_month, firstDay, language).join('')}
      onPress={() => onSelect(month)}
      style={({ pressed }) => [
        styles.month,
        isCurrent && { backgroundColor: colorTheme.accentColor },
        pressed && styles.pressed,
      ]}
    >
      <Text
        style={[
          textTheme.faqUnSelectedTitle,
          { color: isCurrent ? colorTheme.tabChooseTitleColor : textColor },
        ]}
      >
        {getMonthName(firstDay)}
      </Text>
    </Pressable>
  );
}

/**
 * The radius of a month is half its size of 56, which makes the button and its highlight a circle.
 */
const styles = StyleSheet.create({
  currentMonth: { marginHorizontal: 32 },
  card: { marginHorizontal: 20, padding: 20, borderRadius: 20, gap: 16 },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  month: { width: 56, height: 56, borderRadius: 28, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
});
