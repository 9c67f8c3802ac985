/*
 * Saves a different setting for each reminder, replaces the copies in memory with those of a new
 * `CachedRecords`, and loads both from storage again. The different intervals, 60 and 90, reveal
 * whether one reminder overwrites the other.
 */
import { CachedRecords } from '../platform/cache/CachedRecords';
import { DataCache } from '../platform/DataCache';
import { reminderNames, reminderTypes } from './reminders';

/**
 * `saveSetting` and `loadSetting` are typed to return nothing that could be awaited, so the test
 * gives the storage a fixed 20 ms.
 */
const waitForStorage = () => new Promise((resolve) => setTimeout(resolve, 20));

it('stores the settings of each reminder separately', async () => {
  await DataCache.getInstance().whenLoaded;
  const reminders = reminderNames.map((name) => reminderTypes[name]);
  const settings = [60, 90].map((times) => ({ open: '1', times, startTime: '12:00', endTime: '14:00' }));
  for (const [index, setting] of settings.entries()) reminders[index]?.saveSetting(setting);
  await waitForStorage();
  // At the next start of the app, these settings aren't in memory.
  const { drinkWaterReminderCache, standUpReminderCache } = new CachedRecords();
  Object.assign(DataCache.getInstance(), { drinkWaterReminderCache, standUpReminderCache });
  for (const reminder of reminders) reminder.loadSetting();
  await waitForStorage();
  expect(reminders.map((reminder) => reminder.getSetting())).toEqual(settings);
});
