/** Reads the record texts of the watches: bytes in hexadecimal, numbers with their lowest byte first. */
class Fields {
  private readonly bytes: Buffer;

  constructor(data: string) {
    // Decoding stops at the first character that isn't hexadecimal, so a damaged text gives fewer
    // bytes rather than an error.
    this.bytes = Buffer.from(data, 'hex');
  }

  get length(): number {
    return this.bytes.length;
  }

  /** A number of 1, 2 or 4 bytes; 0 where a short record ends before it. */
  at(position: number, size: 1 | 2 | 4): number {
    // `readUIntLE` throws if it reads past the end, hence the check. The bytes e8 03 give 0x03e8,
    // which is 1000.
    return position + size <= this.bytes.length ? this.bytes.readUIntLE(position, size) : 0;
  }

  /**
   * Records contain Unix seconds, but the rest of the code gets milliseconds.
   */
  time(position: number): number {
    return this.at(position, 4) * 1000;
  }
}

export function sampleValue(data: string): number {
  // The value follows the first four bytes of the record.
  return new Fields(data).at(4, 4);
}

export interface DayTotals {
  steps: number;
  calories: number;
  trainingTime: number;
  standCount: number;
}

export function readTotals(data: string): DayTotals {
  const fields = new Fields(data);
  // The bytes from 8 to 11 are skipped, so `calories` starts at 12 and not directly after `steps`.
  return {
    steps: fields.at(4, 4),
    calories: fields.at(12, 2),
    trainingTime: fields.at(14, 2),
    standCount: fields.at(16, 1),
  };
}

export interface Stage {
  start: number;
  minutes: number;
  type: number;
}

export interface Sleep {
  start: number;
  end: number;
  stages: Stage[];
}

const SLEEP_HEADER = 18;
const STAGE_LENGTH = 8;

export function readSleep(data: string): Sleep {
  const fields = new Fields(data);
  const stages: Stage[] = [];
  // Stages fill the rest of the record after the header. An incomplete one at the end is dropped:
  // 34 bytes contain two stages, 33 only one.
  for (let at = SLEEP_HEADER; at + STAGE_LENGTH <= fields.length; at += STAGE_LENGTH) {
    stages.push({ start: fields.time(at), minutes: fields.at(at + 4, 2), type: fields.at(at + 6, 1) });
  }
  // Start and end come from the header and aren't derived from the stages, so they are available
  // even if there are none.
  return { start: fields.time(0), end: fields.time(4), stages };
}

export interface Score {
  total: number;
  low: number;
  medium: number;
  high: number;
  lowTime: number;
  mediumTime: number;
  highTime: number;
}

export function readScore(data: string): Score {
  // The three scores take four bytes each, and their times follow in the same order with two bytes
  // each.
  const fields = new Fields(data);
  return {
    total: fields.at(4, 4),
    low: fields.at(8, 4),
    medium: fields.at(12, 4),
    high: fields.at(16, 4),
    lowTime: fields.at(20, 2),
    mediumTime: fields.at(22, 2),
    highTime: fields.at(24, 2),
  };
}

export interface WorkoutFields {
  start: number;
  /** Seconds. */
  duration: number;
  sportCode: number;
  heartRate: number;
  calories: number;
  /** Three numbers whose meaning goes with the sport. */
  figures: [number, number, number];
  end: number;
  trainingLoad: number;
}

export function readWorkout(data: string): WorkoutFields {
  const fields = new Fields(data);
  // `duration` is read separately and not calculated from `start` and `end`. Its two bytes hold at
  // most 65535 seconds, a little over 18 hours.
  return {
    start: fields.time(0),
    duration: fields.at(4, 2),
    sportCode: fields.at(6, 1),
    heartRate: fields.at(7, 1),
    calories: fields.at(8, 2),
    figures: [fields.at(10, 4), fields.at(14, 4), fields.at(18, 4)],
    end: fields.time(26),
    trainingLoad: fields.at(32, 2),
  };
}
