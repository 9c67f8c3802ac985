/*
 * Turns the state of the selected watch into readable lists for the panel. Each control holds a
 * function that reads the watch's settings or lists when it runs, so it follows both a new
 * selection and newly arrived data. Small helpers turn raw values into text, and createLines drops
 * the parts that don't apply. Alarms, tasks and switches can also be changed from their rows,
 * which goes through the panel actions and not straight into the state.
 */
import { HealthFuctionType, WatchSettings } from '../../../src/device/enumerations';
import { formatDate, startOfDay } from '../../../src/platform/dates/calendar';
import type { PanelControl, PanelLine } from '../../panel/panel';
import {
  formatCityTime,
  formatRepeatDays,
  getCardName,
  getSportName,
  getWidgetName,
} from '../../watch/displayNames';
import {
  CALL_REMINDER_KEY,
  METRES_PER_MILE,
  type ReminderSettings,
  WORKOUT_DETECTION_KEY,
} from '../../watch/settings';
import { isFirstModel } from '../../watch/watchInfo';
import { isForwardingEnabled, NOTICE_SOURCES, parseMessageSwitches } from '../noticeSources';
import type { PanelActions } from '../panelActions';
import type { Services } from '../services';
import type { SelectedWatch } from './SelectedWatch';

/**
 * The keys are those under which the watch stores its switches. They are used both to read a
 * switch and to set it, so only the labels are free to change.
 */
const SWITCH_LABELS: Readonly<Record<string, string>> = {
  [WatchSettings.disturb_mode]: 'Do not disturb',
  [WatchSettings.bright_screen]: 'Raise to wake',
  [CALL_REMINDER_KEY]: 'Announces calls',
  [WatchSettings.call_switch]: 'Accepts calls',
  [WORKOUT_DETECTION_KEY]: 'Detects workouts',
  [HealthFuctionType.heart_rate_detect]: 'Measures heart rate',
  [HealthFuctionType.oxygen_detect]: 'Measures blood oxygen',
  [HealthFuctionType.pressure_detect]: 'Measures stress',
};

/**
 * An upper heart rate limit of this value counts as switched off. Lower limits use 0 for that.
 */
const ALERT_OFF_VALUE = 255;
/** Ages that the watch has if the birthday is unknown. */
const UNKNOWN_AGES = ['0', '255'];

/**
 * Lets callers write a condition in front of a text: false, null and the empty string give no
 * line, so an unset value leaves no gap in the list.
 */
const createLines = (...texts: (string | false | null)[]): PanelLine[] =>
  texts.filter((text): text is string => Boolean(text)).map((text) => ({ text }));

/**
 * Takes seconds since midnight and adds them to the start of an arbitrary day, of which only the
 * time is shown: 45000 becomes 12:30.
 */
const formatTimeOfDay = (seconds: number) => formatDate(startOfDay(0).getTime() + seconds * 1000, 'HH:mm');

/**
 * Takes seconds, as a number or numeric string, while Date needs milliseconds. The result has no
 * year, as in '5 March'.
 */
const formatDay = (unixSeconds: string | number) =>
  new Date(Number(unixSeconds) * 1000).toLocaleDateString('en-GB', { day: 'numeric', month: 'long' });

/** Describes the weather by city and temperature. The other fields aren't shown. */
function describeWeather(json: string): string | false {
  // An empty string means there is no weather yet. It has to be caught here because JSON.parse
  // throws on it.
  if (!json) return false;
  // The cast checks nothing at run time, so both fields are treated as optional.
  const { cityName, weathers } = JSON.parse(json) as {
    cityName?: string;
    weathers?: { temperature?: number };
  };
  // Uses ?? so that a temperature of 0 is shown as 0 and only a missing one becomes a question
  // mark.
  return `${cityName ?? 'Weather'}, ${weathers?.temperature ?? '?'} °C`;
}

function describeReminder(name: string, reminder: ReminderSettings | undefined): string | false {
  // Gives no line for a reminder that is off or that the watch has no entry for.
  if (!reminder?.isOn) return false;
  const { interval, breakStart, breakEnd } = reminder;
  // A start of 0 counts as no break. With 43200 and 50400 the text ends in 'but not from 12:00 to
  // 14:00'.
  const breakText =
    breakStart > 0 && `, but not from ${formatTimeOfDay(breakStart)} to ${formatTimeOfDay(breakEnd)}`;
  // Without a break, breakText is false, and the fallback keeps that word out of the text.
  return `${name} every ${interval} minutes${breakText || ''}`;
}

/** Creates lists of what is stored on the selected watch, to show that the app's settings have arrived. */
export function createWatchContentLists(
  { simulation: { os } }: Services,
  actions: PanelActions,
  selectedWatch: SelectedWatch,
): PanelControl[] {
  // A function and not a value, since the selection and the state may both change after the
  // controls are created.
  const getSettings = () => selectedWatch.current.state.value.settings;
  const getLists = () => selectedWatch.current.state.value.lists;
  const createList = (label: string, getLines: () => PanelLine[]): PanelControl => ({
    kind: 'list',
    label,
    lines: getLines,
  });
  /** Creates a list that only the second watch model has. */
  const createListForSecondModel = (label: string, getLines: () => PanelLine[]): PanelControl => ({
    kind: 'list',
    label,
    // The model is checked at each read because another watch may be selected by then. For the
    // first model the result is undefined, which is distinct from the empty list of a second model
    // that has no entries.
    lines: () => (isFirstModel(selectedWatch.current.info.pid) ? undefined : getLines()),
  });

  return [
    createList('Alarms', () =>
      getLists().alarms.map(({ time, isOn, repeat, label }, index) => ({
        text: [time, formatRepeatDays(repeat), label].filter(Boolean).join(', '),
        isOn,
        // An alarm is addressed by its position in the stored list, so the rows must keep that
        // order: filtering or sorting them before the map would switch the wrong alarm.
        turn: (isEnabled) => actions.setAlarm(selectedWatch.current, index, isEnabled),
      })),
    ),
    createListForSecondModel('Tasks', () =>
      getLists().tasks.map(({ id, taskMsg, selectDate, switcher, isComplete }) => ({
        text: switcher ? `${taskMsg}, ${selectDate.slice(0, 16)}` : taskMsg,
        isOn: isComplete,
        // Tasks are addressed by their id, so their position doesn't matter here.
        turn: (isDone) => actions.setTaskComplete(selectedWatch.current, id, isDone),
      })),
    ),
    createListForSecondModel('World clocks', () =>
      createLines(...getLists().worldClocks.map(formatCityTime)),
    ),
    createList('Contacts', () =>
      createLines(
        ...getLists().contacts.map(({ contactName, contactNumber }) => `${contactName}, ${contactNumber}`),
      ),
    ),
    createListForSecondModel('Quick replies', () =>
      createLines(...getLists().replies.map(({ replyMsg }) => replyMsg)),
    ),
    createListForSecondModel('Quick cards', () =>
      createLines(
        ...getLists().cardPages.map(({ assemblyList }) =>
          assemblyList
            .map(({ assemblyId, sportId }) => getCardName(Number(assemblyId), Number(sportId)))
            .join(', '),
        ),
      ),
    ),
    createList('Widgets', () =>
      createLines(getLists().widgets.split(',').map(getWidgetName).filter(Boolean).join(', ')),
    ),
    createList('Common sports', () => createLines(getLists().commonSports.map(getSportName).join(', '))),
    createList('Goals', () => {
      const { stepGoal, distanceGoal, calorieGoal, sleepGoal, exerciseGoal, standGoal, units } =
        getSettings();
      // The goal is stored in metres. 5000 gives '5 km' or '3.1 mi', and Number removes a trailing
      // zero, so '3.0' becomes 3.
      const distance =
        units.length === '1'
          ? `${Number((distanceGoal / METRES_PER_MILE).toFixed(1))} mi`
          : `${distanceGoal / 1000} km`;
      // The sleep goal is stored in minutes: 450 becomes '7 h 30 min'. The line on exercise and
      // standing is left out for the first model.
      return createLines(
        `${stepGoal} steps, ${distance}, ${calorieGoal} kcal`,
        !isFirstModel(selectedWatch.current.info.pid) &&
          `${exerciseGoal} minutes of exercise, stand up ${standGoal} times`,
        `${Math.floor(sleepGoal / 60)} h ${sleepGoal % 60} min of sleep`,
      );
    }),
    createList('Alerts', () => {
      const { staticHeartRateHigh, staticHeartRateLow, sportHeartRateHigh, staticBloodOxyLow } =
        getSettings().thresholds;
      // Only limits that are switched on give a line, so the list is empty if none is.
      return createLines(
        staticHeartRateHigh < ALERT_OFF_VALUE && `Heart rate above ${staticHeartRateHigh} at rest`,
        staticHeartRateLow > 0 && `Heart rate below ${staticHeartRateLow} at rest`,
        sportHeartRateHigh < ALERT_OFF_VALUE && `Heart rate above ${sportHeartRateHigh} during exercise`,
        staticBloodOxyLow > 0 && `Blood oxygen below ${staticBloodOxyLow}%`,
      );
    }),
    createList('Reminders', () => {
      const { reminders } = getSettings();
      return createLines(
        describeReminder('Stand up', reminders[WatchSettings.sedentary_remind]),
        describeReminder('Drink', reminders[WatchSettings.water_remind]),
      );
    }),
    createList('Notifications from', () => {
      const { forwarding } = getSettings();
      // What counts as enabled depends on the phone's system as well as on the stored forwarding
      // settings, so both are passed on.
      const selectedSources = NOTICE_SOURCES.filter((source) => isForwardingEnabled(source, forwarding, os));
      // The system is tested first, so the message switches are parsed on Android only.
      const requiresLockedPhone = os === 'android' && parseMessageSwitches(forwarding).screenOnOff;
      // If no source is enabled, the joined text is empty and createLines drops it.
      return createLines(
        selectedSources.map(({ name }) => name).join(', '),
        requiresLockedPhone && 'Only while the phone is locked',
      );
    }),
    createList('Menstrual cycle', () => {
      const { cycle } = getLists();
      // Dates are strings of Unix seconds, and '0' stands for none. The comparison must be with
      // the string, because '0' is truthy. Period, marked days and reminders are tested
      // separately, so any of them can appear alone.
      return createLines(
        cycle.cycleStartDate !== '0' &&
          `Period of ${cycle.period} days since ${formatDay(cycle.cycleStartDate)}`,
        cycle.cycleStartDate !== '0' && `Cycle of ${cycle.cyclePeriod} days`,
        cycle.cycleMarkStartDate !== '0' &&
          `Marked from ${formatDay(cycle.cycleMarkStartDate)} to ${formatDay(cycle.cycleMarkEndDate)}`,
        cycle.notifySwitch &&
          `Reminds ${cycle.cycleStartNotifyBefore}, ${cycle.ovulationStartNotifyBefore} and ${cycle.fertileStartNotifyBefore} days ahead`,
      );
    }),
    createList('Data from the phone', () => {
      const { weather, heartStatistics: heartRates, assistanceFrom } = selectedWatch.current.state.value;
      // The time of the GPS data is in milliseconds, hence the division before formatDay, which
      // expects seconds.
      return createLines(
        describeWeather(weather),
        heartRates && `Heart rate today: ${heartRates.min} to ${heartRates.max}`,
        assistanceFrom > 0 && `GPS data of ${formatDay(assistanceFrom / 1000)}`,
      );
    }),
    createList('Switches', () =>
      Object.entries(SWITCH_LABELS).map(([key, text]) => ({
        text,
        isOn: getSettings().switches[key] === true,
        // Sets the switch on the watch that is selected at the time of the click. A key that the
        // watch has no value for is shown as off.
        turn: (isOn) => actions.setSwitch(selectedWatch.current, key, isOn),
      })),
    ),
    createList('Wearer and units', () => {
      const { units, body, language } = getSettings();
      // Unit settings are strings in which '1' selects 12 hours, miles or °F, and every other
      // value gives the alternative. The language is filtered out if it is empty, so no comma is
      // left at the end.
      return createLines(
        body.height && `${body.height} cm, ${body.weight} kg`,
        !UNKNOWN_AGES.includes(body.age) && `${body.age} years old`,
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
