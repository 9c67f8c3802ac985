/*
 * Feeds hexadecimal records to the parser and compares the results, mostly through `parse`, which
 * picks the record type by its decimal ID. `createRecord` builds the records from values and byte
 * counts, so the order and sizes of the fields in a test must match the offsets that the parser
 * reads. The clock is fixed at `NOW`, because steps and workout totals depend on the current day.
 * The log is replaced by a mock that all tests share.
 */
import { ConsoleLog } from '../platform/ConsoleLog';
import { WatchBleProtocol } from './WatchBleProtocol';

/**
 * Months count from 0, so this is noon on 15 May in local time. An hour earlier is then the same
 * day in the time zone of the computer.
 */
const NOW = new Date(2024, 4, 15, 12).getTime();
/**
 * Records hold seconds, not milliseconds.
 */
const today = NOW / 1000 - 3600;
const yesterday = today - 86_400;

const protocol = new WatchBleProtocol();
const language = { strings: (key: string) => `<${key}>` };
const log = jest.fn();

/** Creates a record as the watch does. Each field has a value and its number of bytes. The lowest byte comes first. */
function createRecord(...fields: [value: number, bytes: number][]): string {
  return fields
    .map(([value, bytes]) => {
      // `writeUIntLE` takes at most 6 bytes and throws if the value doesn't fit. 1000 in 4 bytes
      // becomes `e8030000`.
      const field = Buffer.alloc(bytes);
      field.writeUIntLE(value, 0, bytes);
      return field.toString('hex');
    })
    .join('');
}

const parse = (functionId: number | string, records: string[], isFromCloud = false) =>
  protocol._parseFunctionData(
    records.map((functionData) => ({ functionId, functionData })),
    functionId,
    language,
    isFromCloud,
  );

beforeEach(() => {
  jest.useFakeTimers({ now: NOW });
  jest.spyOn(ConsoleLog, '_onConsoleLog').mockImplementation(log);
});

// The ID is read as decimal even with leading zeros: `0086` is 86, which is hexadecimal 0056, the
// type for steps. `0056` is 56, or hexadecimal 0038, which has no parser.
test.each([
  [86, 1],
  ['86', 1],
  ['0086', 1],
  ['0056', undefined],
  [218, undefined],
])('parses daily steps only for their decimal ID (%p)', (functionId, results) => {
  const steps = createRecord([today, 4], [1000, 4], [700, 4], [40, 2], [30, 2], [9, 1]);
  expect(parse(functionId, [steps])).toEqual(
    results && [
      {
        time: today,
        stepValue: 1000,
        distanceValue: 700,
        powerValue: 40,
        exerciseDuration: 30,
        standTime: 9,
      },
    ],
  );
});

describe('daily steps', () => {
  // These are 14 bytes, the shortest valid record. The two optional fields need 17.
  const createSteps = (time: number) => createRecord([time, 4], [1000, 4], [700, 4], [40, 2]);

  test('from yesterday are returned only if they are from the cloud', () => {
    expect(parse(86, [createSteps(yesterday)])).toEqual([]);
    expect(parse(86, [createSteps(yesterday)], true)).toEqual([
      { time: yesterday, stepValue: 1000, distanceValue: 700, powerValue: 40 },
    ]);
  });

  test('have no values for the missing end of a record', () => {
    const whole = createRecord([today, 4], [1000, 4], [700, 4], [40, 2], [30, 2], [9, 1]);
    // 33 digits are 16 whole bytes and a half. The exercise duration in bytes 14 and 15 is
    // complete, but it is left out too, because both optional fields are read only from 17 bytes
    // on.
    expect(parse(86, [whole.slice(0, 33)])).toEqual([
      { time: today, stepValue: 1000, distanceValue: 700, powerValue: 40 },
    ]);
  });

  test('are taken from the first record only', () => {
    // The second record would be valid, but the list is cut to one record before the day is
    // checked.
    expect(parse(86, [createSteps(yesterday), createSteps(today)])).toEqual([]);
  });
});

describe('workouts', () => {
  // The three numbers 11, 22 and 33 start at byte 10, and their meaning depends on the sport. Ten
  // zero bytes follow, in two fields because of the limit of 6 bytes, so that the training load
  // lands at byte 32.
  const createWorkout = (time: number, seconds: number, sportCode: number, trainingLoad?: number) =>
    createRecord(
      [time, 4],
      [seconds, 2],
      [sportCode, 1],
      [120, 1],
      [300, 2],
      [11, 4],
      [22, 4],
      [33, 4],
      [0, 6],
      [0, 4],
      ...(trainingLoad === undefined ? [] : [[trainingLoad, 2] as [number, number]]),
    );

  test('from the cloud: returns the newest one, with the duration of all workouts of today', () => {
    // The total is 600 + 300 = 900 seconds. The third record is long enough but not hexadecimal,
    // and the last one is from yesterday, so neither counts. The newest workout must come first,
    // because the parser goes by position and doesn't compare times.
    const list = [
      createWorkout(today, 600, 5, 77),
      createWorkout(today - 60, 300, 2),
      'zz'.repeat(34),
      createWorkout(yesterday, 5, 2),
    ];
    expect(parse(87, list, true)).toEqual([
      {
        starTimeValue: today,
        sportTypeValue: '<outdoor_cycling>',
        sportTypeTagValue: 'outdoor_cycling',
        durationValue: 600,
        powerValue: 300,
        averageHeartRateValue: 120,
        totalSpendTime: 900,
        trainLoadValue: 77,
        averageStepValue: 11,
        distanceValue: 22,
      },
    ]);
  });

  // The same three numbers get other names for each sport, or none at all. Without a training load
  // the record has 32 bytes, so that field is missing, too.
  test.each([
    [2, 'outdoor_running', { stepValue: 11, distanceValue: 22, averageStepValue: 33 }],
    [6, 'jump_rope', { skipRopeCount: 11, skipRopeMaxCount: 22, skipRopeInterruptCount: 33 }],
    [14, 'rowing_machine', { jetFrequency: 11, paddleCount: 22 }],
    [24, 'elliptical_machine', { stepValue: 11, jetFrequency: 22 }],
    [15, 'yoga', {}],
    [200, 'all', {}],
  ])('with the sport code %p have the type "%s"', (code, sportTypeTagValue, fields) => {
    expect(parse(87, [createWorkout(today, 600, code)])).toEqual([
      {
        starTimeValue: today,
        sportTypeValue: `<${sportTypeTagValue}>`,
        sportTypeTagValue,
        durationValue: 600,
        powerValue: 300,
        averageHeartRateValue: 120,
        totalSpendTime: 600,
        ...fields,
      },
    ]);
  });

  test('from the cloud: returns none if the newest one is incomplete', () => {
    // 18 digits are 9 bytes, one less than a workout needs. The next record doesn't take its
    // place, because the list is cut to the first record before parsing.
    expect(
      parse(87, [createWorkout(today, 600, 5).slice(0, 18), createWorkout(yesterday, 5, 2)], true),
    ).toEqual([]);
  });

  test('without a start time are left out', () => {
    expect(parse(87, [createWorkout(0, 600, 2), createWorkout(today, 5, 2)])).toHaveLength(1);
  });
});

test('leaves out heart rates without a time, and returns the others in one record', () => {
  expect(parse(83, [createRecord([0, 4], [60, 4]), createRecord([today, 4], [61, 4])])).toEqual([
    { heartRateItemList: [{ heartRate: 61, time: today }] },
  ]);
  expect(parse(83, [])).toEqual([{ heartRateItemList: [] }]);
});

// A stage takes 8 bytes and the stages start at byte 18. With 12 bytes of them the record ends at
// byte 30, so a second stage, which would end at byte 34, is dropped.
test.each([
  [0, 0],
  [8, 1],
  [12, 1],
  [320, 40],
])('a night with %p bytes of sleep stages has %p complete stages', (bytes, stages) => {
  const sleep = createRecord([today, 4], [today + 60, 4], [90, 2], [200, 2], [50, 2], [5, 2], [1, 1], [2, 1]);
  const items = createRecord([today, 4], [30, 2], [3, 1], [0, 1])
    .repeat(40)
    .slice(0, bytes * 2);
  expect(parse(88, [sleep + items], true)).toEqual([
    {
      fallSleepTime: today,
      awakeTime: today + 60,
      deepSleepTimeLength: 90,
      lightSleepTimeLength: 200,
      activeSleepTimeLength: 50,
      awakeTimeLength: 5,
      breathQuality: 1,
      sleepCount: 2,
      sleepDetailList: Array(stages).fill({ startTime: today, durationTime: 30, sleepType: 3 }),
      isDownload: true,
    },
  ]);
});

test.each([
  ['DailyStep', 86, 13],
  ['SportModelRecord', 87, 9],
  ['HeartRate', 83, 7],
  ['Sleep', 88, 17],
  ['BloodOxygen', 85, 7],
  ['Stress', 157, 7],
  ['BloodPressure', 84, 7],
  ['VitalityScore', 341, 7],
])('%s: logs a record that is too short or not hexadecimal, and leaves it out', (recordType, id, bytes) => {
  // The first record is one byte too short. The others are long enough: one has no valid digits,
  // and the last has only an invalid half byte at its end, which isn't used as a value but still
  // makes the record invalid.
  for (const broken of ['1'.repeat(bytes * 2), 'x'.repeat(80), `${'1'.repeat(80)}x`]) {
    // The calls of earlier tests and rounds would otherwise be counted below.
    log.mockClear();
    expect(parse(id, [broken])).toEqual(recordType === 'HeartRate' ? [{ heartRateItemList: [] }] : []);
    // One entry is expected for workouts as well, although they are parsed twice: the second pass
    // doesn't log.
    expect(log.mock.calls).toEqual([
      [`WatchBleProtocol_parse${recordType}`, `parsed_to_illegal_data :"${broken}"`],
    ]);
  }
});

test('leaves out a record without data', () => {
  const reading = createRecord([today, 4], [60, 4]);
  // `parse` gives each record its data, so this test calls the parser directly, and needs a cast
  // for the entry that is null and the one without data.
  const records = [{ functionId: 85 }, null, { functionId: 85, functionData: reading }];
  const parsedRecords = protocol._parseBloodOxygen(
    records as Parameters<typeof protocol._parseBloodOxygen>[0],
  );
  expect(parsedRecords).toEqual([{ time: today, value: 60 }]);
});

test('returns the records in the order of the watch', () => {
  const readings = [
    createRecord([today, 4], [120, 2], [80, 2]),
    createRecord([today + 1, 4], [121, 2], [81, 2]),
  ];
  expect(parse(84, readings)).toEqual([
    { time: today, bloodPressureSp: 120, bloodPressureDp: 80 },
    { time: today + 1, bloodPressureSp: 121, bloodPressureDp: 81 },
  ]);
});
