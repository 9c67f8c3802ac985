import { GpsCorrector, isKnownPosition } from '../../device/GpsCorrector';
import type { PhoneLocation } from '../../platform/native/phoneServices';
import { phone } from '../../platform/phone';
import type { MotionPoint } from './WorkoutRoute';

/** Signal value without any bar. The highest value is 3. */
const NO_SIGNAL = -1;
/** Maximum position error in metres for each signal value on Android. */
const ANDROID_ACCURACY_LEVELS = [
  [50, 2],
  [100, 1],
  [200, 0],
] as const;

/** Without a new position for this long, the signal counts as lost. Phones don't have one every second. */
export const POSITION_TIMEOUT_MS = 10_000;

const STANDING_SPEED = -1;
const MIN_GPS_LEVEL = 1;

export interface GpsFix {
  /** The position, converted by `GpsCorrector`. Undefined if the phone doesn't know it. */
  readonly point: MotionPoint | undefined;
  readonly gpsSignal: number;
  /** Whether the position is accurate enough for the route. */
  readonly isAccepted: boolean;
}

/** Returns one signal bar less, for a phone that has lost its position. */
export const reduceGpsSignal = (signal: number) => Math.max(NO_SIGNAL, signal - 1);

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

/** Reads a position that the phone reports as JSON. Returns undefined if there is no valid position. */
export function parseGpsFix(text: string | null | undefined, previousSignal: number): GpsFix | undefined {
  const location = parseLocation(text);
  if (!location || !isNumber(location.mLatitude) || !isNumber(location.mLongitude)) return undefined;
  const { lat, lon } = GpsCorrector.getInstance()._onTransForm(location.mLatitude, location.mLongitude);
  const point = { timeStamp: String(location.timeStamp ?? ''), latitude: lat, longitude: lon };
  return {
    point: isKnownPosition(point) ? point : undefined,
    ...(phone.os === 'android'
      ? getAndroidGpsQuality(location, isKnownPosition(point), previousSignal)
      : getIosGpsQuality(location, previousSignal)),
  };
}

function parseLocation(text: string | null | undefined): Partial<PhoneLocation> | undefined {
  try {
    const location: unknown = JSON.parse(text ?? '');
    return typeof location === 'object' && location !== null ? location : undefined;
  } catch {
    return undefined;
  }
}

type GpsQuality = Pick<GpsFix, 'gpsSignal' | 'isAccepted'>;

function getAndroidGpsQuality(
  { mAccuracy }: Partial<PhoneLocation>,
  isKnown: boolean,
  previousSignal: number,
): GpsQuality {
  if (!isNumber(mAccuracy) || mAccuracy <= 0) {
    return { gpsSignal: isKnown ? previousSignal : reduceGpsSignal(previousSignal), isAccepted: false };
  }
  const [, gpsSignal] = ANDROID_ACCURACY_LEVELS.find(([maxErrorMetres]) => mAccuracy <= maxErrorMetres) ?? [
    0,
    NO_SIGNAL,
  ];
  return { gpsSignal, isAccepted: isKnown && gpsSignal > NO_SIGNAL };
}

function getIosGpsQuality({ gpsLevel, speed }: Partial<PhoneLocation>, previousSignal: number): GpsQuality {
  if (!isNumber(gpsLevel)) return { gpsSignal: previousSignal, isAccepted: speed !== STANDING_SPEED };
  return { gpsSignal: gpsLevel + 1, isAccepted: speed !== STANDING_SPEED && gpsLevel >= MIN_GPS_LEVEL };
}
