import { GpsCorrector } from '../../device/GpsCorrector';
import type { PhoneLocation } from '../../platform/native/phoneServices';
import { phone } from '../../platform/phone';
import type { MotionPoint } from './Track';

/** No signal lights no bar, the best three. */
const WORST_SIGNAL = -1;
/** The widest error in metres at which each bar is lit, on Android. */
const ANDROID_SIGNALS = [
  [50, 2],
  [100, 1],
  [200, 0],
] as const;

/** Phones don't have a new position for every second. */
export const POSITION_LOST_MS = 10_000;

const AT_REST = -1;
const WEAK_GPS_LEVEL = 1;

export interface Fix {
  /** The corrected position. */
  readonly point: MotionPoint;
  readonly gpsSignal: number;
  /** Whether it may join the way. */
  readonly isAccepted: boolean;
}

/** One bar less, for a phone that has lost its position. */
export const weakerSignal = (signal: number) => Math.max(WORST_SIGNAL, signal - 1);

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

/** What the phone says of its position, as JSON text; none where that is no position. */
export function readFix(text: string | null | undefined, gpsSignal: number): Fix | undefined {
  const location = parse(text);
  if (!location || !isNumber(location.mLatitude) || !isNumber(location.mLongitude)) return undefined;
  const { lat, lon } = GpsCorrector.getInstance()._onTransForm(location.mLatitude, location.mLongitude);
  return {
    point: { timeStamp: String(location.timeStamp ?? ''), latitude: lat, longitude: lon },
    ...(phone.kind === 'android' ? judgeOnAndroid(location, gpsSignal) : judgeOnIos(location, gpsSignal)),
  };
}

function parse(text: string | null | undefined): Partial<PhoneLocation> | undefined {
  try {
    const location: unknown = JSON.parse(text ?? '');
    return typeof location === 'object' && location !== null ? location : undefined;
  } catch {
    return undefined;
  }
}

type Judgement = Pick<Fix, 'gpsSignal' | 'isAccepted'>;

function judgeOnAndroid(
  { mLatitude, mLongitude, mAccuracy }: Partial<PhoneLocation>,
  signal: number,
): Judgement {
  const isNowhere = mLatitude === 0 && mLongitude === 0;
  if (!isNumber(mAccuracy) || mAccuracy <= 0) {
    return { gpsSignal: isNowhere ? weakerSignal(signal) : signal, isAccepted: false };
  }
  const [, gpsSignal] = ANDROID_SIGNALS.find(([error]) => mAccuracy <= error) ?? [0, WORST_SIGNAL];
  return { gpsSignal, isAccepted: !isNowhere };
}

function judgeOnIos({ gpsLevel, speed }: Partial<PhoneLocation>, signal: number): Judgement {
  if (!isNumber(gpsLevel)) return { gpsSignal: signal, isAccepted: speed !== AT_REST };
  return { gpsSignal: gpsLevel + 1, isAccepted: speed !== AT_REST && gpsLevel >= WEAK_GPS_LEVEL };
}
