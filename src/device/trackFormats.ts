import { GpsCorrector, type GpsPosition } from './GpsCorrector';
import { hexadecimal, isHexadecimal, reverseBytes } from './hexadecimal';

/** One point of a track, in degrees. */
export interface TrackPoint extends GpsPosition {
  /** The watch's Unix seconds in hexadecimal, the highest byte first. */
  timeStamp?: string;
}

const PHONE_COORDINATE = 14;
const PHONE_UNITS_PER_DEGREE = 1e12;
const WATCH_FIELD = 8;
const WATCH_UNITS_PER_DEGREE = 1e7;

export function phoneCoordinate(degrees: number): string {
  const units = Math.trunc(Math.abs(degrees) * PHONE_UNITS_PER_DEGREE);
  return (degrees < 0 ? '00' : '01') + hexadecimal(units, PHONE_COORDINATE - 2);
}

export function phoneCoordinateDegrees(text: string): number {
  const degrees = Number.parseInt(text.slice(2), 16) / PHONE_UNITS_PER_DEGREE;
  return Number.parseInt(text.slice(0, 2), 16) === 0 ? -degrees : degrees;
}

/** A track as the phone keeps it. */
export const phoneTrack = (points: readonly GpsPosition[]): string =>
  points.map(({ longitude, latitude }) => phoneCoordinate(longitude) + phoneCoordinate(latitude)).join('');

/** Degrees from the watch's signed number, written with its highest byte first. */
export function watchCoordinateDegrees(text: string): number {
  return (Number.parseInt(text, 16) | 0) / WATCH_UNITS_PER_DEGREE;
}

/** Cuts a track into its points; what doesn't consist of whole ones is none. */
function points(track: string, fieldLength: number, fieldCount: number): string[][] | undefined {
  const length = fieldLength * fieldCount;
  if (track.length % length || !isHexadecimal(track)) return undefined;
  return Array.from({ length: track.length / length }, (_, point) =>
    Array.from({ length: fieldCount }, (_, field) => {
      const start = point * length + field * fieldLength;
      return track.slice(start, start + fieldLength);
    }),
  );
}

export function readPhoneTrack(track: string): TrackPoint[] | undefined {
  const line = points(track, PHONE_COORDINATE, 2)?.map(([longitude = '', latitude = '']) => ({
    longitude: phoneCoordinateDegrees(longitude),
    latitude: phoneCoordinateDegrees(latitude),
  }));
  return line && line.length > 2 ? GpsCorrector.getInstance()._onCorrectLine(line) : line;
}

export function readWatchTrack(track: string): TrackPoint[] | undefined {
  return points(track, WATCH_FIELD, 3)?.map((fields) => {
    const [timeStamp = '', longitude = '', latitude = ''] = fields.map((field) => reverseBytes(field) ?? '');
    const position = GpsCorrector.getInstance()._onTransForm(
      watchCoordinateDegrees(latitude),
      watchCoordinateDegrees(longitude),
    );
    return { longitude: position.lon, latitude: position.lat, timeStamp };
  });
}
