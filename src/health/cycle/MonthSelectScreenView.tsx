import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { DateTimeChangeTool, LanguageType } from '../../platform/DateTimeChangeTool';
import { currentMonth, type Month, monthKey } from '../../stats/calendar/monthGrid';
import { isChinese, monthName } from '../../stats/period/periods';

interface MonthSelectParams {
  mac: string;
  monthSelectCallBack: (year: number, month: number) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    monthSelectScreen: MonthSelectParams;
  }
}

const quarters = [0, 4, 8];

/** Leads the calendar to a month of this year or the last one. */
export function MonthSelectScreenView({ navigation, screenProps }: ScreenInput<MonthSelectParams>) {
  const { theme, language } = screenProps;
  const { colorTheme, textTheme } = theme.theme;
  const { year, month } = currentMonth();
  const pick = (picked: Month) => {
    navigation.params.monthSelectCallBack(picked.year, picked.month);
    navigation.pop();
  };
  const [name, nameStyle] = isChinese(language)
    ? [`${month + 1} 月`, textTheme.monthSelectTextStyleZh]
    : [
        DateTimeChangeTool._onLanguageChangeMonths(month + 1, LanguageType.English).toUpperCase(),
        textTheme.dialogTextTitle,
      ];
  return (
    <Page>
      <Text style={[nameStyle, styles.now]}>{`${name} ${year}`}</Text>
      {[year - 1, year].map((shownYear) => (
        <View
          key={shownYear}
          style={[styles.card, { backgroundColor: colorTheme.flatListItemBackgroundColor1 }]}
        >
          <Text accessibilityRole="header" style={textTheme.dateYearAndMonthTitle}>
            {shownYear}
          </Text>
          {quarters.map((first) => (
            <View key={first} style={styles.row}>
              {[0, 1, 2, 3].map((place) => {
                const shown = { year: shownYear, month: first + place };
                return <MonthItem key={monthKey(shown)} month={shown} onPick={pick} />;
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
}: ScreenInput<MonthSelectParams>): ScreenOptions => ({
  title: screenProps.language.strings('cycle_calendar'),
});

function MonthItem({ month, onPick }: { month: Month; onPick: (month: Month) => void }) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const first = new Date(month.year, month.month);
  const isCurrent = DateTimeChangeTool._isCurrentMonth(month.year, month.month);
  const ink = first > new Date() ? colorTheme.tabNavTitleCommonChooseColor : colorTheme.femaleDateTextColor;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${monthName(first)} ${month.year}`}
      onPress={() => onPick(month)}
      style={({ pressed }) => [
        styles.month,
        isCurrent && { backgroundColor: colorTheme.accentColor },
        pressed && styles.pressed,
      ]}
    >
      <Text
        style={[textTheme.faqUnSelectedTitle, { color: isCurrent ? colorTheme.tabChooseTitleColor : ink }]}
      >
        {monthName(first)}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  now: { marginHorizontal: 32 },
  card: { marginHorizontal: 20, padding: 20, borderRadius: 20, gap: 16 },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  month: { width: 56, height: 56, borderRadius: 28, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
});
