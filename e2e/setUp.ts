import { clockOffsetMs, moveClock } from './testClock';

/** A journey goes through many screens, on machines that do other things as well. */
jest.setTimeout(120_000);

/** For the cloud, which runs beside the journey, and for its own dates. Pages are told by `openPhone`. */
moveClock(clockOffsetMs);
