import { clockOffsetMs, moveClock } from './testClock';

/** An end-to-end test opens many screens, and the machine may be busy. */
jest.setTimeout(120_000);

/** Moves the clock of the test and its cloud. `openPhone` moves that of the pages. */
moveClock(clockOffsetMs);
