/*
 * Picks the field names for a sport code and reads one unsigned 32-bit number per name from the
 * workout record, starting at byte 10; a sport without an entry gives an empty object.
 */
import type { RecordReader } from './RecordReader';
import type { SportModelRecord } from './recordTypes';
import { SportTagType } from './sportTypes';

type FieldName = keyof SportModelRecord;

const STEP_FIELDS: readonly FieldName[] = ['stepValue', 'distanceValue', 'averageStepValue'];

/** Each workout record has three fields whose meaning depends on the sport. */
const FIELDS_BY_SPORT: Readonly<Record<number, readonly FieldName[]>> = {
  [SportTagType.outdoor_walking]: STEP_FIELDS,
  [SportTagType.indoor_walking]: STEP_FIELDS,
  [SportTagType.outdoor_running]: STEP_FIELDS,
  [SportTagType.indoor_running]: STEP_FIELDS,
  [SportTagType.trail_running]: STEP_FIELDS,
  [SportTagType.mountaineering]: STEP_FIELDS,
  [SportTagType.hiking]: STEP_FIELDS,
  [SportTagType.jump_rope]: ['skipRopeCount', 'skipRopeMaxCount', 'skipRopeInterruptCount'],
  [SportTagType.outdoor_cycling]: ['averageStepValue', 'distanceValue'],
  [SportTagType.rowing_machine]: ['jetFrequency', 'paddleCount'],
  [SportTagType.elliptical_machine]: ['stepValue', 'jetFrequency'],
};

const FIRST_FIELD_OFFSET = 10;
const FIELD_BYTES = 4;

export function parseSportFields(sportCode: number, record: RecordReader): Partial<SportModelRecord> {
  const fields = (FIELDS_BY_SPORT[sportCode] ?? []).flatMap((name, index) => {
    const offset = FIRST_FIELD_OFFSET + index * FIELD_BYTES;
    // A field that the record is too short for is left out instead of being read past the end. The
    // third field starts at 10 + 2 × 4 = 18 and needs 22 bytes, so a record of 20 bytes yields
    // only two. The outer brackets are for flatMap, which removes one level and keeps the pair.
    return offset + FIELD_BYTES > record.byteCount ? [] : [[name, record.getUint32(offset)]];
  });
  return Object.fromEntries(fields);
}
