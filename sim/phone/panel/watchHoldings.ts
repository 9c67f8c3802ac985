/*
 * Describes in words what the chosen watch has stored, as a set of lists for the panel. Nothing is
 * read while the controls are being built: each list has a function that looks up the chosen watch
 * and its state when called. Conditions inside the lists yield false for whatever doesn't apply,
 * and the lines helper removes it. Rows for alarms, tasks and switches also carry a handler, which
 * passes the change to the happenings.
 */
import { HealthFuctionType, WatchSettings } from '../../../src/device/enumerations';
import { formatDate, startOfDay } from '../../../src/platform/dates/calendar';
import type { PanelControl, PanelLine } from '../../panel/panel';
import { isFirstModel } from '../../watch/models';
import { cardName, cityClock, daysOf, sportName, widgetName } from '../../watch/names';
import { CALL_REMINDER, METRES_PER_MILE, type Reminder, WORKOUT_DETECTION } from '../../watch/settings';
import type { Happenings } from '../happenings';
import { isForwarded, messageSwitches, NOTICE_SOURCES } from '../noticeSources';
import type { Services } from '../services';
import type { ChosenWatch } from './ChosenWatch';

/**
 * Each key is both looked up in the watch's switches and sent back when the switch is turned, so
 * it has to match what the watch uses.
 */
const SWITCHES: Readonly<Record<string, string>> = {
  [WatchSettings.disturb_mode]: 'Do not disturb',
  [WatchSettings.bright_screen]: 'Raise to wake',
  [CALL_REMINDER]: 'Tells of calls',
  [WatchSettings.call_switch]: 'Takes calls',
  [WORKOUT_DETECTION]: 'Notices workouts',
  [HealthFuctionType.heart_rate_detect]: 'Measures the heart',
  [HealthFuctionType.oxygen_detect]: 'Measures blood oxygen',
  [HealthFuctionType.pressure_detect]: 'Measures stress',
};

/**
 * Marks an upper limit for the heart as not set, so only values below it are described.
 */
const NO_HIGH_ALERT = 255;
/** Where no birthday is known. */
const NO_AGE = ['0', '255'];

/**
 * Accepts false, null and empty texts and leaves them out, which lets the lists put a condition
 * before a text with &&.
 */
const lines = (...texts: (string | false | null)[]): PanelLine[] =>
  texts.filter((text): text is string => Boolean(text)).map((text) => ({ text }));

/**
 * The argument counts from midnight, so 27000 gives 07:30. The day it is added to doesn't show in
 * the result.
 */
const timeOfDay = (seconds: number) => formatDate(startOfDay(0).getTime() + seconds * 1000, 'HH:mm');

/**
 * Number accepts the numeric strings of the cycle dates as well as plain numbers. Both are in
 * seconds and are multiplied for Date, which takes milliseconds.
 */
const dayOf = (seconds: string | number) =>
  new Date(Number(seconds) * 1000).toLocaleDateString('en-GB', { day: 'numeric', month: 'long' });

/** Only the cloud knows what else stands in there. */
function describeWeather(text: string): string | false {
  // Before any weather has arrived the text is empty, and parsing it would throw. Any other text
  // has to be valid JSON.
  if (!text) return false;
  const { cityName, weathers } = JSON.parse(text) as {
    cityName?: string;
    weathers?: { temperature?: number };
  };
  // A missing city or temperature still gives a line: with neither it reads 'Weather, ? °C'.
  return `${cityName ?? 'Weather'}, ${weathers?.temperature ?? '?'} °C`;
}

function describeReminder(name: string, reminder: Reminder | undefined): string | false {
  // The optional chaining also covers a watch that has no entry for this reminder.
  if (!reminder?.isOn) return false;
  const { interval, breakStart, breakEnd } = reminder;
  // Only a start above 0 counts as a pause. From 46800 to 50400 is written as 13:00 to 14:00.
  const pause = breakStart > 0 && `, but not from ${timeOfDay(breakStart)} to ${timeOfDay(breakEnd)}`;
  // The fallback turns a pause of false into nothing; otherwise the template would print 'false'.
  return `${name} every ${interval} minutes${pause || ''}`;
}

/** What the chosen watch holds, in words: the proof that the app's settings arrive. */
export function watchHoldings(
  { simulation: { kind } }: Services,
  happenings: Happenings,
  chosen: ChosenWatch,
): PanelControl[] {
  // Called inside the lists and not once up front, so that they follow the chosen watch.
  const settings = () => chosen.current.state.value.settings;
  const lists = () => chosen.current.state.value.lists;
  const list = (label: string, describe: () => PanelLine[]): PanelControl => ({
    kind: 'list',
    label,
    lines: describe,
  });
  /** The first model has no such thing. */
  const secondModelList = (label: string, describe: () => PanelLine[]): PanelControl => ({
    kind: 'list',
    label,
    // Tests the model on each read, since the choice can change. For the first model describe
    // isn't called at all, and undefined takes the place of the lines.
    lines: () => (isFirstModel(chosen.current.model.pid) ? undefined : describe()),
  });

  return [
    list('Alarms', () =>
      lists().alarms.map(({ time, isOn, repeat, label }, index) => ({
        text: [time, daysOf(repeat), label].filter(Boolean).join(', '),
        isOn,
        // The index is the alarm's place in the stored list and the only thing that identifies it,
        // so the rows mustn't be filtered or reordered before this map.
        turn: (on) => happenings.switchAlarm(chosen.current, index, on),
      })),
    ),
    secondModelList('Tasks', () =>
      lists().tasks.map(({ id, taskMsg, selectDate, switcher, isComplete }) => ({
        text: switcher ? `${taskMsg}, ${selectDate.slice(0, 16)}` : taskMsg,
        isOn: isComplete,
        // Uses the task's own id, which stays right even if the list is reordered.
        turn: (isDone) => happenings.completeTask(chosen.current, id, isDone),
      })),
    ),
    secondModelList('World clocks', () => lines(...lists().worldClocks.map(cityClock))),
    list('Contacts', () =>
      lines(...lists().contacts.map(({ contactName, contactNumber }) => `${contactName}, ${contactNumber}`)),
    ),
    secondModelList('Quick replies', () => lines(...lists().replies.map(({ replyMsg }) => replyMsg))),
    secondModelList('Cards', () =>
      lines(
        ...lists().cardPages.map(({ assemblyList }) =>
          assemblyList
            .map(({ assemblyId, sportId }) => cardName(Number(assemblyId), Number(sportId)))
            .join(', '),
        ),
      ),
    ),
    list('Widgets', () => lines(lists().widgets.split(',').map(widgetName).filter(Boolean).join(', '))),
    list('Common sports', () => lines(lists().commonSports.map(sportName).join(', '))),
    list('Goals', () => {
      const { stepGoal, distanceGoal, calorieGoal, sleepGoal, exerciseGoal, standGoal, units } = settings();
      // Goals are kept in metres whatever the unit: 8000 is shown as '8 km' or '5 mi'. The miles
      // are rounded to one decimal, and Number drops a final zero.
      const distance =
        units.length === '1'
          ? `${Number((distanceGoal / METRES_PER_MILE).toFixed(1))} mi`
          : `${distanceGoal / 1000} km`;
      // Minutes of sleep are split into hours and a rest, so 500 reads '8 h 20 min'. The middle
      // line applies to the second model only.
      return lines(
        `${stepGoal} steps, ${distance}, ${calorieGoal} kcal`,
        !isFirstModel(chosen.current.model.pid) &&
          `${exerciseGoal} minutes of exercise, ${standGoal} times up`,
        `${Math.floor(sleepGoal / 60)} h ${sleepGoal % 60} min of sleep`,
      );
    }),
    list('Alerts', () => {
      const { staticHeartRateHigh, staticHeartRateLow, sportHeartRateHigh, staticBloodOxyLow } =
        settings().thresholds;
      // The tests differ by direction: an upper limit is off at 255, a lower one at 0. A high
      // limit of 120 with a low limit of 0 gives the line 'Heart above 120 at rest' and none for
      // the low side.
      return lines(
        staticHeartRateHigh < NO_HIGH_ALERT && `Heart above ${staticHeartRateHigh} at rest`,
        staticHeartRateLow > 0 && `Heart below ${staticHeartRateLow} at rest`,
        sportHeartRateHigh < NO_HIGH_ALERT && `Heart above ${sportHeartRateHigh} in sport`,
        staticBloodOxyLow > 0 && `Blood oxygen below ${staticBloodOxyLow}%`,
      );
    }),
    list('Reminders', () => {
      const { reminders } = settings();
      // A reminder that is off gives false and so no line; with both off the list is empty.
      return lines(
        describeReminder('Stand up', reminders[WatchSettings.sedentary_remind]),
        describeReminder('Drink', reminders[WatchSettings.water_remind]),
      );
    }),
    list('Notices from', () => {
      const { forwarding } = settings();
      const names = NOTICE_SOURCES.filter((source) => isForwarded(source, forwarding, kind));
      // Applies to Android alone. For another kind of phone the stored switches aren't even parsed
      // here.
      const isLockedOnly = kind === 'android' && messageSwitches(forwarding).screenOnOff;
      // Without any forwarded source the first text is empty and disappears, while the remark
      // about the locked phone can still be shown.
      return lines(
        names.map(({ name }) => name).join(', '),
        isLockedOnly && 'Only while the phone is locked',
      );
    }),
    list('Cycle', () => {
      const { cycle } = lists();
      // A start date of '0' means not set and hides both the period and the cycle length. The
      // marked days have their own start date and the reminders their own switch, so they don't
      // depend on it.
      return lines(
        cycle.cycleStartDate !== '0' && `Period of ${cycle.period} days since ${dayOf(cycle.cycleStartDate)}`,
        cycle.cycleStartDate !== '0' && `Cycle of ${cycle.cyclePeriod} days`,
        cycle.cycleMarkStartDate !== '0' &&
          `Marked from ${dayOf(cycle.cycleMarkStartDate)} to ${dayOf(cycle.cycleMarkEndDate)}`,
        cycle.notifySwitch &&
          `Reminds ${cycle.cycleStartNotifyBefore}, ${cycle.ovulationStartNotifyBefore} and ${cycle.fertileStartNotifyBefore} days ahead`,
      );
    }),
    list('From the phone', () => {
      const { weather, heartStatistics: heart, assistanceFrom } = chosen.current.state.value;
      // Heart statistics that haven't arrived give no line. The GPS time is in milliseconds, so
      // 1000 of them make one of the seconds that dayOf expects.
      return lines(
        describeWeather(weather),
        heart && `Heart today from ${heart.min} to ${heart.max}`,
        assistanceFrom > 0 && `GPS data of ${dayOf(assistanceFrom / 1000)}`,
      );
    }),
    list('Switches', () =>
      Object.entries(SWITCHES).map(([name, text]) => ({
        text,
        isOn: settings().switches[name] === true,
        // Names the switch by its key, not by its label. The row counts as on only if the stored
        // value is exactly true, so a missing one is shown as off.
        turn: (isOn) => happenings.turnSwitch(chosen.current, name, isOn),
      })),
    ),
    list('Wearer and units', () => {
      const { units, body, language } = settings();
      // Height and weight share a line that depends on the height alone. The units always give a
      // line, since each test has a text for both outcomes; only the language may be missing from
      // it.
      return lines(
        body.height && `${body.height} cm, ${body.weight} kg`,
        !NO_AGE.includes(body.age) && `${body.age} years old`,
        [
          units.time === '1' ? '12 hours' : '24 hours',
          units.length === '1' ? 'miles' : 'kilometres',
          units.temperature === '1' ? '°F' : '°C',
          language,
        ]
          .filter(Boolean)
          .join(', '),
      );
    }),
  ];
}
