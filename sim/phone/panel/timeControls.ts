import type { PanelControl } from '../../panel/panel';
import type { TimeTravel } from '../timeTravel';
import { button, note } from './controls';

const HOUR = 60 * 60 * 1000;
const MORNING = 8;
const SHORTEST_NIGHT = 4 * HOUR;

function untilMorning(): number {
  const now = new Date();
  const morning = new Date(now);
  morning.setHours(MORNING, 0, 0, 0);
  // A few minutes before it are no night.
  if (morning.getTime() - now.getTime() < SHORTEST_NIGHT) morning.setDate(morning.getDate() + 1);
  return morning.getTime() - now.getTime();
}

export function timeControls(time: TimeTravel): PanelControl[] {
  return [
    note('The phone says', () => new Date().toLocaleString()),
    button('An hour passes', () => time.pass(HOUR)),
    button('Eight hours pass', () => time.pass(8 * HOUR)),
    button('The night passes', () => time.pass(untilMorning())),
  ];
}
