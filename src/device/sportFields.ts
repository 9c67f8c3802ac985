/*
 * Reads the fields of a workout record whose meaning depends on the sport. The sport code selects
 * a list of field names, and the position of a name in that list determines which four bytes hold
 * its value. A sport without a list yields an empty object.
 */
import type { RecordReader } from './RecordReader';
import type { SportModelRecord } from './recordTypes';
import { SportTagType } from './sportTypes';

type FieldName = keyof SportModelRecord;

const ON_FOOT: readonly FieldName[] = ['stepValue', 'distanceValue', 'averageStepValue'];

/** What the watch writes into the three free fields of a workout, by sport. */
const FIELDS_BY_SPORT: Readonly<Record<number, readonly FieldName[]>> = {
  [SportTagType.outdoor_walking]: ON_FOOT,
  [SportTagType.indoor_walking]: ON_FOOT,
  [SportTagType.outdoor_running]: ON_FOOT,
  [SportTagType.indoor_running]: ON_FOOT,
  [SportTagType.trail_running]: ON_FOOT,
  [SportTagType.mountaineering]: ON_FOOT,
  [SportTagType.hiking]: ON_FOOT,
  [SportTagType.jump_rope]: ['skipRopeCount', 'skipRopeMaxCount', 'skipRopeInterruptCount'],
  [SportTagType.outdoor_cycling]: ['averageStepValue', 'distanceValue'],
  [SportTagType.rowing_machine]: ['jetFrequency', 'paddleCount'],
  [SportTagType.elliptical_machine]: ['stepValue', 'jetFrequency'],
};

/**
 * The fields start at bytes 10, 14 and 18, so all three need a record of at least 22 bytes.
 */
const FIRST_FIELD = 10;
const FIELD_LENGTH = 4;

export function sportFields(sportCode: number, record: RecordReader): Partial<SportModelRecord> {
  const fields = (FIELDS_BY_SPORT[sportCode] ?? []).flatMap((name, index) => {
    const start = FIRST_FIELD + index * FIELD_LENGTH;
    // A field that doesn't fit completely is left out instead of being read past the end. With 20
    // bytes, the first two remain.
    return start + FIELD_LENGTH > record.length ? [] : [[name, record.uint32(start)]];
  });
  return Object.fromEntries(fields);
}
