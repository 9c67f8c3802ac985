/*
 * Builds the panel controls that show the clock and move it forward, by a fixed span or to the
 * next suitable morning. The span until morning is worked out at the press, from the clock as it
 * then stands.
 */
import type { PanelControl } from '../../panel/panel';
import type { TimeTravel } from '../timeTravel';
import { createButton, createNote } from './controls';

const HOUR_MS = 60 * 60 * 1000;
const MORNING_HOUR = 8;
const MIN_NIGHT_DURATION_MS = 4 * HOUR_MS;

/**
 * At 03:00 the result is five hours. At 05:00 only three would be left, so it is 27 hours, to
 * 08:00 the next day.
 */
function getMsUntilMorning(): number {
  const now = new Date();
  // A copy, because setHours changes the date in place and now is still needed.
  const morning = new Date(now);
  morning.setHours(MORNING_HOUR, 0, 0, 0);
  // If this morning is over or less than four hours away, use the next one.
  if (morning.getTime() - now.getTime() < MIN_NIGHT_DURATION_MS) morning.setDate(morning.getDate() + 1);
  return morning.getTime() - now.getTime();
}

export function createTimeControls(timeTravel: TimeTravel): PanelControl[] {
  return [
    createNote('Date and time', () => new Date().toLocaleString()),
    createButton('Skip 1 hour', () => timeTravel.advance(HOUR_MS)),
    createButton('Skip 8 hours', () => timeTravel.advance(8 * HOUR_MS)),
    createButton('Skip to next morning', () => timeTravel.advance(getMsUntilMorning())),
  ];
}
