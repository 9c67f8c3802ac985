import type { ReminderSetting } from '../../platform/cache/recordTypes';
import { padTwoDigits } from '../../platform/dates/calendar';
import type { ReminderBreak } from '../../platform/native/watchSettings';
import { phone } from '../../platform/phone';

/** A reminder to stand up or to drink. */
export interface Reminder {
  isOn: boolean;
  intervalMinutes: number;
  /** Whether there is a break without reminders, from `startTime` to `endTime` ("HH:mm"). */
  hasBreak: boolean;
  startTime: string;
  endTime: string;
}

/**
 * The watch's response: switch ("01" for on), interval, and start and end of the break in seconds since midnight ("0"
 * for no break).
 */
export type SedentaryReminderSetting = readonly (string | undefined)[];

export const defaultReminder: Reminder = {
  isOn: false,
  intervalMinutes: 60,
  hasBreak: true,
  startTime: '12:00',
  endTime: '14:00',
};

/**
 * Returns the reminder with the values of the watch's response. If the reminder is off, the response contains nothing
 * else.
 */
export function applyWatchResponse(
  reminder: Reminder,
  [open, interval = '', start, end]: SedentaryReminderSetting,
): Reminder {
  if (open === '00') return { ...reminder, isOn: false };
  if (open !== '01') return reminder;
  const [startSeconds, endSeconds] = [Number(start) || 0, Number(end) || 0];
  return {
    isOn: true,
    intervalMinutes: Number.parseInt(interval, phone.os === 'android' ? 16 : 10) || reminder.intervalMinutes,
    hasBreak: startSeconds !== 0,
    startTime: startSeconds === 0 ? reminder.startTime : _secondChangeTime(startSeconds),
    endTime: endSeconds === 0 ? reminder.endTime : _secondChangeTime(endSeconds),
  };
}

/** Returns the phone's copy of a reminder. Unlike the watch, it has all values even if the reminder is off. */
export function parseStoredReminder({ open, times, startTime, endTime }: ReminderSetting): Reminder {
  const reminder = applyWatchResponse(defaultReminder, ['01', String(times), startTime, endTime]);
  const intervalMinutes = typeof times === 'number' ? times : reminder.intervalMinutes;
  return { ...reminder, isOn: open === '01', intervalMinutes };
}

export function encodeBreak({
  hasBreak,
  startTime,
  endTime,
}: Pick<Reminder, 'hasBreak' | 'startTime' | 'endTime'>): ReminderBreak {
  if (!hasBreak) return { startTime: '0', endTime: '0' };
  return { startTime: _changeSecondsFromTime(startTime), endTime: _changeSecondsFromTime(endTime) };
}

/** Formats seconds since midnight as "HH:mm". */
export function _secondChangeTime(seconds: number): string {
  const secondsOfDay = Math.min(Math.max(seconds, 0), 86_400);
  return `${padTwoDigits(Math.floor(secondsOfDay / 3600))}:${padTwoDigits(Math.floor((secondsOfDay % 3600) / 60))}`;
}

/** Converts "HH:mm" to seconds since midnight. Returns "0" if the format is wrong. */
export function _changeSecondsFromTime(time: string): string {
  if (time.length !== 5) return '0';
  const [hours, minutes] = time.split(':').map(Number) as [number, number];
  return String(hours * 3600 + minutes * 60);
}
