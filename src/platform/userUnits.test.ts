/*
 * Checks that distances, speeds, paces and times follow the units set in the shared `DataCache`.
 */
import { DataCache, HourTimeUnit, LengthUnit } from './DataCache';
import {
  convertPaceToUserUnit,
  convertSpeedToUserUnit,
  formatDistance,
  getPaceUnitLabel,
  getSpeedUnitLabel,
} from './distances';
import { formatTimeForUser } from './userTimeFormat';

// 10 km are 6.2137 miles, shown as 6.21. A pace of 300 per kilometre is 482.8 per mile, shown as
// 482, so paces are cut off and not rounded up.
it.each([
  [
    'kilometres and 24 hours',
    LengthUnit.CM_KM,
    HourTimeUnit.HourTime24,
    ['10.00', '12 km/h', '300 min/km', '00:30 – 13:05'],
  ],
  [
    'miles and 12 hours',
    LengthUnit.IN_MI,
    HourTimeUnit.HourTime12,
    ['6.21', '7.46 mi/hr', '482 min/mi', '12:30 AM – 1:05 PM'],
  ],
])('shows distances, speeds, paces and times to a user of %s', (_, lengthUnitType, hourTimeUnit, texts) => {
  // Each row sets both units, because the cache instance keeps those of the row before.
  Object.assign(DataCache.getInstance().unitProps, { lengthUnitType, hourTimeUnit });
  expect([
    formatDistance(10),
    `${convertSpeedToUserUnit(12)} ${getSpeedUnitLabel()}`,
    `${convertPaceToUserUnit(300)} ${getPaceUnitLabel()}`,
    ['00:30', '13:05'].map(formatTimeForUser).join(' – '),
  ]).toEqual(texts);
});
