import { parseList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import type { AlarmClockRecord } from '../../../platform/native/watchLists';
import { formatWatchWeekdays, parseWeekdays } from '../weekdays';

/** An alarm as the list shows it. */
export interface AlarmListItem {
  /** Time of the alarm ("HH:mm"). */
  title: string;
  /** The label, if there is one, and when the alarm repeats. */
  detailTitle: string;
  /** Whether the alarm is on. */
  isOpen: boolean;
  /** Weekdays in the format of the watch (see `weekdays.ts`). Without any, the alarm rings once. */
  selectDay: string;
  /** Label of the alarm, or empty. */
  alarmName: string;
}

type AndroidAlarm = Pick<AlarmClockRecord, 'time' | 'switcher' | 'repeatPriod'>;

interface IosAlarm {
  time: string;
  onOff: boolean;
  repeat: string;
}

/** Parses the alarms of the watch. Android and iOS have different fields. */
export function parseAlarms(response: string): AlarmListItem[] {
  return parseList<(AndroidAlarm | IosAlarm) & { label?: string | null }>(response).map((alarm) => {
    const isIos = 'onOff' in alarm;
    const selectDay = isIos ? alarm.repeat : alarm.repeatPriod;
    const repeatText = formatWatchWeekdays(selectDay) || Strings('only_once');
    const label = alarm.label ?? undefined;
    return {
      title: alarm.time,
      detailTitle: label === undefined ? repeatText : `${label} ${repeatText}`,
      isOpen: isIos ? alarm.onOff : alarm.switcher,
      selectDay,
      alarmName: label ?? '',
    };
  });
}

/** Identifies an alarm by its content, because its ID is only its position. */
export const getAlarmKey = ({ title, alarmName, selectDay }: AlarmListItem) =>
  JSON.stringify([title, alarmName, parseWeekdays(selectDay)]);

/**
 * Converts alarms to the format of the watch. Their IDs are their positions, because the watch numbers them again each
 * time.
 */
export const createAlarmRecords = (alarms: readonly AlarmListItem[]): AlarmClockRecord[] =>
  alarms.map(({ title, isOpen, selectDay, alarmName }, index) => ({
    time: title,
    id: `0${index}`,
    switcher: isOpen,
    repeatPriod: selectDay,
    reserved: 'FF',
    label: alarmName,
  }));

/** Returns the text that says when the alarm repeats. */
export const getRepeatText = ({ detailTitle, alarmName }: AlarmListItem) =>
  detailTitle.startsWith(`${alarmName} `) ? detailTitle.slice(alarmName.length + 1) : detailTitle;
