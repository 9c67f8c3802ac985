import { clockOffsetMs, moveClock } from '../tools/testClock';

const TIMEOUT_MS = 120_000;
const DEBUG_TIMEOUT_MS = 3_600_000;

/**
 * An end-to-end test opens many screens, and the machine may be busy. With `PWDEBUG`, a developer can pause the test, so
 * it needs more time.
 */
jest.setTimeout(process.env.PWDEBUG ? DEBUG_TIMEOUT_MS : TIMEOUT_MS);

/** Moves the clock of the test and its cloud. `openPhone` moves that of the pages. */
moveClock(clockOffsetMs);
