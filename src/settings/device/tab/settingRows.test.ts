/*
 * Checks which settings a watch gets and how they are split into cards. Each expected string has a
 * space between rows and a bar between cards, so a wrong order or a wrong card fails the test just
 * like a missing row.
 */
import { WatchAppearanceType } from '../../../device/enumerations';
import { groupRowsByCard } from './settingRows';

const { square1, square2 } = WatchAppearanceType;
/**
 * The last card of a connected watch, the same for both models. A disconnected watch keeps only
 * two of these rows.
 */
const commonRows = 'user_guide device_update about_device recover_set';

it.each([
  [
    'first watch model',
    { pid: square1, isConnected: true, platform: 'android' },
    `common_sports health_monitor top_contacts notice_remind incall_remind alarm_clock|setting_more|${commonRows}`,
  ],
  [
    'second watch model',
    { pid: square2, isConnected: true, platform: 'android' },
    'common_sports health_monitor top_contacts quick_card|notice_remind incall_remind world_clock alarm_clock ' +
      `quick_reply task_reminders|setting_more|${commonRows}`,
  ],
  [
    'second watch model with an iPhone',
    { pid: square2, isConnected: true, platform: 'ios' },
    'common_sports health_monitor top_contacts quick_card|notice_remind incall_remind world_clock alarm_clock ' +
      `task_reminders|setting_more|${commonRows}`,
  ],
  [
    'disconnected watch',
    { pid: square2, isConnected: false, platform: 'android' },
    'user_guide about_device',
  ],
] as const)('shows the settings of a %s', (_, watch, expected) => {
  // Only the row types are compared, so changed icons, titles or `open` functions go unnoticed
  // here.
  const cards = groupRowsByCard(watch).map((rows) => rows.map(({ type }) => type).join(' '));
  expect(cards.join('|')).toBe(expected);
});
