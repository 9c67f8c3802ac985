/*
 * Compares the date tool's results with fixed texts, so that a change in rounding, order or
 * padding shows at once. Each test starts with a fake clock in the Europe/Berlin zone, and some
 * then set their own time or zone. Many dates lie around 29 March and 25 October 2026, when the
 * clocks change in Berlin and a day has 23 or 25 hours. Inputs mostly pass through
 * `_onTransTimeStamp`, which reads a text as local time, so the zone must be set before a text is
 * converted.
 */
import { Strings } from '../i18n/lookup';
import { setLanguage } from '../i18n/testing/setLanguage';
import { LanguageType, DateTimeChangeTool as Tool } from './DateTimeChangeTool';
import { type DateRange, formatDate } from './dates/calendar';
import { defaultTimeZone, setTimeZone } from './testing';

const tool = Tool.getInstance();

/**
 * Includes the time, because an error of one hour at a clock change would show as 23:00 or 01:00.
 */
const formatRange = ({ start, end }: DateRange) =>
  [start, end].map((date) => formatDate(date, 'YYYY-MM-DD HH:mm:ss')).join(' – ');

beforeEach(() => {
  // This also fakes `Date`, so the time stands still during a test unless the test moves it.
  jest.useFakeTimers();
  setTimeZone('Europe/Berlin');
});

afterEach(() => {
  // Language and zone outlast a test. After the zh-CN case, later tests expect English again, such
  // as "07hr 05min".
  setLanguage('en');
  setTimeZone(defaultTimeZone);
});

const setCurrentTime = (text: string) => jest.setSystemTime(tool._onTransTimeStamp(text));

// Weeks run from Monday to Sunday, so Sunday 2024-06-30 ends its week. Weeks keep the time of day,
// as 09:30 shows. Stepping back a month from 2024-03-31 must not go through 31 February, which
// would roll over to 2 March. The day after 2026-03-28 02:30 has no 02:30, because the clocks skip
// that hour.
test.each([
  ['_getWeekStartAndEndDates', '2024-06-30', '2024-06-24 00:00:00 – 2024-06-30 00:00:00'],
  ['_getWeekStartAndEndDates', '2024-07-01', '2024-07-01 00:00:00 – 2024-07-07 00:00:00'],
  ['_getWeekStartAndEndDates', '2025-01-01 09:30:00', '2024-12-30 09:30:00 – 2025-01-05 09:30:00'],
  ['_getWeekStartAndEndDates', '2026-10-25', '2026-10-19 00:00:00 – 2026-10-25 00:00:00'],
  ['_getNextWeekStartAndEndDates', '2024-06-30', '2024-07-01 00:00:00 – 2024-07-07 00:00:00'],
  ['_getNextWeekStartAndEndDates', '2026-03-28', '2026-03-30 00:00:00 – 2026-04-05 00:00:00'],
  ['_getPrevWeekStartAndEndDates', '2024-06-30', '2024-06-17 00:00:00 – 2024-06-23 00:00:00'],
  ['_getPrevWeekStartAndEndDates', '2026-03-30', '2026-03-23 00:00:00 – 2026-03-29 00:00:00'],
  ['_getPrevMonthStartAndEndDates', '2024-03-31', '2024-02-01 00:00:00 – 2024-02-29 00:00:00'],
  ['_getPrevMonthStartAndEndDates', '2024-01-10', '2023-12-01 00:00:00 – 2023-12-31 00:00:00'],
  ['_getNextMonthStartAndEndDates', '2024-01-31', '2024-02-01 00:00:00 – 2024-02-29 00:00:00'],
  ['_getNextMonthStartAndEndDates', '2024-12-05', '2025-01-01 00:00:00 – 2025-01-31 00:00:00'],
  ['_getPreviousYearStartAndEndDates', '2024-02-29', '2023-01-01 00:00:00 – 2023-12-31 00:00:00'],
  ['_getNextYearStartAndEndDates', '2024-02-29', '2025-01-01 00:00:00 – 2025-12-31 00:00:00'],
  ['_getPreviousDayStartAndEndDates', '2024-03-01 10:00:00', '2024-02-29 00:00:00 – 2024-02-29 23:59:59'],
  ['_getNextDayStartAndEndDates', '2026-03-28 02:30:00', '2026-03-29 00:00:00 – 2026-03-29 23:59:59'],
  ['_getCurrentDateStartTimeAndEndTime', '2024-03-03', '2024-02-26 00:00:00 – 2024-03-03 23:59:59'],
] as const)('%s of %s', (period, date, expected) => {
  // `as const` keeps the method names as literal types, which lets `Tool[period]` compile.
  expect(formatRange(Tool[period](tool._onTransTimeStamp(date)))).toBe(expected);
});

test('counts calendar days, not periods of 24 hours', () => {
  setCurrentTime('2026-10-26 00:30:00');
  expect(tool._onGetLastDayDate()).toBe('2026-10-25');
  expect(tool._onGetLastMonthsDate()).toBe('2026-09-26');
  // 25 October is a Sunday with 25 hours. Adding 6 × 24 hours to its midnight would end at 23:00
  // on 30 October.
  expect(tool._onFromWeekToChangeDate('2026-10-25', 6)).toBe('2026/10/31');
  // Only 47 hours pass here, but they count as 2 days.
  expect(Tool.getDaysBetweenDates('2026-03-28', '2026-03-30')).toBe(2);
  // By the clock, this is 1 day and 23 hours back. The incomplete day is dropped, which gives -1.
  expect(Tool.getDaysBetweenDates('2026-03-30', '2026-03-28 01:00:00')).toBe(-1);
  expect(Tool._isDateTodayOrBefore(2026, 9, 26)).toBe(true);
  // Month 8 is September, and its day 57 rolls over to 27 October, which is tomorrow.
  expect(Tool._isDateTodayOrBefore(2026, 8, 57)).toBe(false);
  const times = ['2026-10-25 23:59:59', '2026-10-26 23:59:59'].map((time) => tool._onTransTimeStamp(time));
  expect(times.map(Tool._isTodayText)).toEqual([false, true]);
});

test('has the names of all months and weekdays in the right order', () => {
  const months = Array.from({ length: 12 }, (_, index) => Strings(tool._onChangeMonths(index + 1) as 'jan'));
  expect(months.join(' ')).toBe('Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec');
  const { English, Chinese } = LanguageType;
  // The language comes from the argument here, not from the app's setting.
  expect([English, Chinese].map((type) => Tool._onLanguageChangeMonths(3, type))).toEqual(['Mar', '3']);
  const weekdays = Array.from({ length: 7 }, (_, index) => Strings(tool._onChangeWeekday(index)));
  expect(weekdays.join(' ')).toBe('Sun. Mon. Tue. Wed. Thu. Fri. Sat.');
});

test('formats the year, the month and the day in the right order', () => {
  // Month, day, hour, minute and second are all different single digits, so swapped fields and
  // missing zeros are noticed.
  const date = tool._onTransTimeStamp('2024-05-06 07:08:09');
  expect(tool._onChangeDateToString(date)).toEqual({
    time: '07:08',
    dateTime: '2024-05-06',
    year_month: '2024-05',
    month_day: '05/06',
    dateTimeDetail: '2024-05-06 07:08:09',
    weeks: 'Mon.',
  });
  expect(Tool._onFormatDateWithTimeStamp(date, '.')).toBe('2024.05.06');
  expect(Tool._onFormatDateWithCN(date)).toBe('2024年05月06日');
  expect(tool._onTransformStringFromDate(date, 'YYYY 年 M 月D日')).toBe('2024 年 5 月6日');
  // The clock isn't set in this test, so this date is more than seven days old and is shown as a
  // date, with the month first for Chinese.
  expect(tool._onGetHomeCardTimeDisplayText(date, LanguageType.Chinese)).toBe('05/06');
});

test('a date is still the same day after it was stored', () => {
  // JSON turns the date into a UTC text. Midnight in Berlin becomes "2026-01-04T23:00:00.000Z", so
  // comparing the first ten characters would give the wrong day.
  const [storedMidnight] = JSON.parse(JSON.stringify([new Date(2026, 0, 5)]));
  expect(Tool._isSameDay(storedMidnight, '2026-01-05')).toBe(true);
});

// Exactly seven days still give the weekday, and one second more gives the date. "Today" depends
// on the calendar day: 23 hours can reach the next day, while the last case spans 24 hours and 20
// minutes within one day.
test.each([
  ['2024-05-15 09:00:00', '2024-05-15 23:59:00', 'Today'],
  ['2024-05-15 09:00:00', '2024-05-16 08:00:00', 'Wed.'],
  ['2024-05-15 09:00:00', '2024-05-22 09:00:00', 'Wed.'],
  ['2024-05-15 09:00:00', '2024-05-22 09:00:01', '15 May'],
  ['2026-10-25 00:10:00', '2026-10-25 23:30:00', 'Today'],
])('a record from %s, shown on %s, has the label "%s"', (recorded, now, label) => {
  setCurrentTime(now);
  const record = tool._onTransTimeStamp(recorded);
  expect(tool._onGetHomeCardTimeDisplayText(record, LanguageType.English)).toBe(label);
});

// At this moment it's 23:00 on 31 January in UTC, but already 04:45 on 1 February in Kathmandu. An
// offset of -3 gives 20:00 on 31 January, so it's "Yesterday" there, and the difference is -3 -
// 5.75 = -8.75 hours.
test.each([
  ['UTC', 2, 'Tomorrow +2hrs', '01:00'],
  ['UTC', -5.5, 'Today -5.5hrs', '17:30'],
  ['UTC', 0, 'Today', '23:00'],
  ['Asia/Kathmandu', 5.75, 'Today', '04:45'],
  ['Asia/Kathmandu', 5.5, 'Today -0.25hrs', '04:30'],
  ['Asia/Kathmandu', -3, 'Yesterday -8.75hrs', '20:00'],
])('in %s, the label of the time zone %p is "%s"', (home, offset, label, time) => {
  setTimeZone(home);
  jest.setSystemTime(Date.UTC(2024, 0, 31, 23));
  expect(Tool._onGetTimeZoneTimeTips(offset, 'en')).toBe(label);
  expect(Tool._getZoneTimes(offset, Date.now())).toBe(time);
  expect(formatDate(Tool._getZoneTime(offset, Date.now()), 'HH:mm')).toBe(time);
});

// Two spaces precede AM and PM. Hour 0 becomes 12, and seconds are dropped, not rounded.
test.each([
  ['00:05', '12:05  AM'],
  ['09:30', '9:30  AM'],
  ['12:00', '12:00  PM'],
  ['23:59:30', '11:59  PM'],
])('%s is %s in 12-hour format', (time, text) => {
  expect(Tool._onConvertTimeToAMPM(time)).toBe(text);
});

test.each([
  ['en', '7:00 AM'],
  ['zh-CN', '7:00 上午'],
])('there is a space before the word for AM in %s', (languageId, text) => {
  setLanguage(languageId);
  // The template adds no space, so the label must bring its own.
  expect(`7:00${Tool._onConvertTimeToAMPMToShow('07:00')}`).toBe(text);
});

test('rounds 23:59:30 up to minute 60 without changing the hour', () => {
  expect(tool._onChangeDateTimeToDateObj('2024-05-06 23:59:30')).toMatchObject({
    totalMin: 1440,
    date: { yearStr: '2024', monthStr: '05', dayStr: '06', hourStr: '23', minStr: '60', secondStr: '30' },
  });
  expect(tool._onChangeDateTimeToDateObj('2024-05-06').totalMin).toBe(0);
});

test('converts durations to hours and minutes', () => {
  expect(tool._onChangeTotalMinToHourMin(425).timeStr).toBe('07hr 05min');
  expect(tool._onChangeHourTimeToSecondTime('7时30分')).toEqual({
    totalSeconds: 27000,
    hours: '7',
    minutes: '30',
  });
  expect([-1, 24, 25, 9].map(Tool._onDealTimeDisplayText)).toEqual(['23', '00', '01', '09']);
  // Each input is taken as a PM hour, so 12 stays 12 and the others get 12 added.
  expect([12, 1, 11].map(Tool._onConvert12HourTo24Hour)).toEqual([12, 13, 23]);
});

test('a token expires after exactly 15 days, or at once if the limit is 0 days', () => {
  const days = 86_400_000;
  // The fake clock makes the age exactly 15 days. With a real one, a millisecond could pass before
  // the method reads the time.
  expect(Tool._onCheckAutoLoginTokenAvailable(Date.now() - 15 * days)).toBe(true);
  expect(Tool._onCheckAutoLoginTokenAvailable(Date.now() - 15 * days - 1)).toBe(false);
  // An explicit 0 must not be replaced by the default of 15 days.
  expect(Tool._onCheckAutoLoginTokenAvailable(Date.now() - 1, 0)).toBe(false);
});
