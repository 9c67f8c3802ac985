import { Strings } from '../../../i18n/lookup';
import type { AlarmClockRecord } from '../../../platform/native/watchLists';
import { daysInWords } from '../weekdays';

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
export function alarmsIn(answer: string): AlarmListItem[] {
  const alarms = JSON.parse(answer) as ((AndroidAlarm | IosAlarm) & { label?: string })[];
  return alarms.map((alarm) => {
    const { time, label } = alarm;
    const isIos = 'onOff' in alarm;
    const selectDay = isIos ? alarm.repeat : alarm.repeatPriod;
    const repeat = daysInWords(selectDay) || Strings('only_once');
    return {
      title: time,
      detailTitle: label === undefined ? repeat : `${label} ${repeat}`,
      isOpen: isIos ? alarm.onOff : alarm.switcher,
      selectDay,
      alarmName: label ?? '',
    };
  });
}

/** The watch numbers its alarms anew each time it gets them. */
export const alarmRecords = (alarms: readonly AlarmListItem[]): AlarmClockRecord[] =>
  alarms.map(({ title, isOpen, selectDay, alarmName }, index) => ({
    time: title,
    id: `0${index}`,
    switcher: isOpen,
    repeatPriod: selectDay,
    reserved: 'FF',
    label: alarmName,
  }));

/** When it repeats, in the words of its last change. */
export const repeatOf = ({ detailTitle, alarmName }: AlarmListItem) =>
  detailTitle.startsWith(`${alarmName} `) ? detailTitle.slice(alarmName.length + 1) : detailTitle;
