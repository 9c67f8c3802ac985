/** Reads numbers from a watch's record, which is hexadecimal and little-endian. */
class RecordReader {
  private readonly bytes: Buffer;

  constructor(data: string) {
    // Node's hex decoding stops at the first pair that is not hexadecimal and drops an odd last
    // digit. Damaged text therefore gives a shorter record instead of an error, and fields past
    // its end read as 0.
    this.bytes = Buffer.from(data, 'hex');
  }

  get length(): number {
    return this.bytes.length;
  }

  /** Returns a number of 1, 2 or 4 bytes, or 0 if the record ends before it. */
  readNumber(offset: number, byteCount: 1 | 2 | 4): number {
    return offset + byteCount <= this.bytes.length ? this.bytes.readUIntLE(offset, byteCount) : 0;
  }

  /**
   * Turns the seconds in the record into milliseconds. If the record ends before the four bytes,
   * the time is 0.
   */
  readTime(offset: number): number {
    return this.readNumber(offset, 4) * 1000;
  }
}

/**
 * Skips the first four bytes. For example, '0000000048000000' gives 72, because the lowest byte,
 * 0x48, comes first.
 */
export function decodeSampleValue(data: string): number {
  return new RecordReader(data).readNumber(4, 4);
}

export interface DayTotals {
  steps: number;
  calories: number;
  trainingTime: number;
  standCount: number;
}

/**
 * Bytes 8 to 11, between the steps and the calories, are not read.
 */
export function decodeDayTotals(data: string): DayTotals {
  const reader = new RecordReader(data);
  return {
    steps: reader.readNumber(4, 4),
    calories: reader.readNumber(12, 2),
    trainingTime: reader.readNumber(14, 2),
    standCount: reader.readNumber(16, 1),
  };
}

export interface SleepStageRecord {
  start: number;
  minutes: number;
  type: number;
}

export interface SleepRecord {
  start: number;
  end: number;
  stages: SleepStageRecord[];
}

const SLEEP_HEADER_BYTES = 18;
const STAGE_BYTES = 8;

export function decodeSleep(data: string): SleepRecord {
  const reader = new RecordReader(data);
  const stages: SleepStageRecord[] = [];
  // Reads whole stages only. With 35 bytes, stages start at 18 and 26, and the single byte at 34
  // is ignored. Fewer than 26 bytes give no stages. The last byte of each stage is not read.
  for (let offset = SLEEP_HEADER_BYTES; offset + STAGE_BYTES <= reader.length; offset += STAGE_BYTES) {
    stages.push({
      start: reader.readTime(offset),
      minutes: reader.readNumber(offset + 4, 2),
      type: reader.readNumber(offset + 6, 1),
    });
  }
  return { start: reader.readTime(0), end: reader.readTime(4), stages };
}

export interface VitalityScoreRecord {
  total: number;
  low: number;
  medium: number;
  high: number;
  lowTime: number;
  mediumTime: number;
  highTime: number;
}

export function decodeVitalityScore(data: string): VitalityScoreRecord {
  const reader = new RecordReader(data);
  return {
    total: reader.readNumber(4, 4),
    low: reader.readNumber(8, 4),
    medium: reader.readNumber(12, 4),
    high: reader.readNumber(16, 4),
    lowTime: reader.readNumber(20, 2),
    mediumTime: reader.readNumber(22, 2),
    highTime: reader.readNumber(24, 2),
  };
}

export interface WorkoutRecord {
  start: number;
  /** In seconds. */
  duration: number;
  sportCode: number;
  heartRate: number;
  calories: number;
  /** Three numbers whose meaning depends on the sport. */
  sportSpecificValues: [number, number, number];
  end: number;
  trainingLoad: number;
}

/**
 * The offsets have gaps: bytes 22 to 25 and 30 to 31 are not read. A record that is too short
 * still decodes, with 0 for the missing fields.
 */
export function decodeWorkout(data: string): WorkoutRecord {
  const reader = new RecordReader(data);
  return {
    start: reader.readTime(0),
    duration: reader.readNumber(4, 2),
    sportCode: reader.readNumber(6, 1),
    heartRate: reader.readNumber(7, 1),
    calories: reader.readNumber(8, 2),
    sportSpecificValues: [reader.readNumber(10, 4), reader.readNumber(14, 4), reader.readNumber(18, 4)],
    end: reader.readTime(26),
    trainingLoad: reader.readNumber(32, 2),
  };
}
