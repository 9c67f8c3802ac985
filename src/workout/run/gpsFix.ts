import { GpsCorrector, isKnownPosition } from '../../device/GpsCorrector';
import type { PhoneLocation } from '../../platform/native/phoneServices';
import { phone } from '../../platform/phone';
import type { MotionPoint } from './WorkoutRoute';

/** Without a new position for this long, the signal counts as lost. Phones don't have one every second. */
export const POSITION_TIMEOUT_MS = 10_000;

/** Signal value without any bar. The highest value is 3. */
const NO_SIGNAL = -1;

/** The phone's latest report about its position. */
export interface GpsFix {
  /** The position, converted by `GpsCorrector`. Undefined if the phone doesn't know it, or has no new one. */
  readonly point: MotionPoint | undefined;
  /** Whether the position is accurate enough for the route. */
  readonly isAccepted: boolean;
  readonly gpsSignal: number;
  /** Duration of the workout at the last valid position, in milliseconds without pauses. */
  readonly lastFixMs: number;
}

export const INITIAL_GPS_FIX: GpsFix = { point: undefined, isAccepted: false, gpsSignal: 2, lastFixMs: 0 };

/**
 * Reads a position that the phone reports as JSON. The text is empty if there is no new position. `previousFix` and
 * `activeMs`, the duration of the workout, are only needed for the signal.
 */
export function parseGpsFix(text?: string | null, previousFix = INITIAL_GPS_FIX, activeMs = 0): GpsFix {
  const { gpsSignal, lastFixMs } = previousFix;
  const location = parseLocation(text);
  if (!location) {
    // If there is a text without a valid position, the phone has lost its signal.
    const isSignalLost = text || activeMs - lastFixMs > POSITION_TIMEOUT_MS;
    const nextSignal = isSignalLost ? reduceSignal(gpsSignal) : gpsSignal;
    return { point: undefined, isAccepted: false, gpsSignal: nextSignal, lastFixMs };
  }
  const { lat, lon } = GpsCorrector.getInstance()._onTransForm(location.mLatitude, location.mLongitude);
  const point = { timeStamp: String(location.timeStamp ?? ''), latitude: lat, longitude: lon };
  const isKnown = isKnownPosition(point);
  const rateLocation = phone.os === 'android' ? rateAndroidLocation : rateIosLocation;
  return {
    point: isKnown ? point : undefined,
    ...rateLocation(location, gpsSignal, isKnown),
    lastFixMs: activeMs,
  };
}

/** Returns undefined if the text contains no valid position. */
function parseLocation(text?: string | null): PhoneLocation | undefined {
  try {
    const location: PhoneLocation | null = JSON.parse(text ?? '');
    return isNumber(location?.mLatitude) && isNumber(location.mLongitude) ? location : undefined;
  } catch {
    return undefined;
  }
}

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

const reduceSignal = (signal: number) => Math.max(NO_SIGNAL, signal - 1);

// Android

/** A less accurate position is usually the place of a distant mast. */
const MAX_ERROR_METRES = 200;

function getAndroidSignal(errorMetres: number): number {
  if (errorMetres <= 50) return 2;
  if (errorMetres <= 100) return 1;
  if (errorMetres <= MAX_ERROR_METRES) return 0;
  return NO_SIGNAL;
}

function rateAndroidLocation({ mAccuracy }: PhoneLocation, previousSignal: number, isKnown: boolean) {
  if (!isNumber(mAccuracy) || mAccuracy <= 0) {
    return { gpsSignal: isKnown ? previousSignal : reduceSignal(previousSignal), isAccepted: false };
  }
  return { gpsSignal: getAndroidSignal(mAccuracy), isAccepted: isKnown && mAccuracy <= MAX_ERROR_METRES };
}

// iPhones

const STANDING_SPEED = -1;
const MIN_GPS_LEVEL = 1;

function rateIosLocation({ gpsLevel, speed }: PhoneLocation, previousSignal: number) {
  const isMoving = speed !== STANDING_SPEED;
  if (!isNumber(gpsLevel)) return { gpsSignal: previousSignal, isAccepted: isMoving };
  return { gpsSignal: gpsLevel + 1, isAccepted: isMoving && gpsLevel >= MIN_GPS_LEVEL };
}
