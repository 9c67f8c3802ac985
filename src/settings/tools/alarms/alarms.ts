import { parseList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import type { AlarmClockRecord } from '../../../platform/native/watchLists';
import { formatWatchWeekdays, parseWeekdays } from '../weekdays';

/** An alarm as the list shows it. */
export interface AlarmListItem {
  /** "HH:mm". */
  title: string;
  /** The label, if the watch knows of one, and when it repeats. */
  detailTitle: string;
  isOpen: boolean;
  /** As the watch writes weekdays; without any, the alarm rings once. */
  selectDay: string;
  alarmName: string;
}

type AndroidAlarm = Pick<AlarmClockRecord, 'time' | 'switcher' | 'repeatPriod'>;

interface IosAlarm {
  time: string;
  onOff: boolean;
  repeat: string;
}

/** Reads the watch's answer, whose fields differ between the phones. */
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

/** An alarm is known by what it says: its number is only its place. */
export const getAlarmKey = ({ title, alarmName, selectDay }: AlarmListItem) =>
  JSON.stringify([title, alarmName, parseWeekdays(selectDay)]);

/** The watch numbers its alarms anew each time it gets them. */
export const createAlarmRecords = (alarms: readonly AlarmListItem[]): AlarmClockRecord[] =>
  alarms.map(({ title, isOpen, selectDay, alarmName }, index) => ({
    time: title,
    id: `0${index}`,
    switcher: isOpen,
    repeatPriod: selectDay,
    reserved: 'FF',
    label: alarmName,
  }));

/** When it repeats, in the words of its last change. */
export const getRepeatText = ({ detailTitle, alarmName }: AlarmListItem) =>
  detailTitle.startsWith(`${alarmName} `) ? detailTitle.slice(alarmName.length + 1) : detailTitle;
