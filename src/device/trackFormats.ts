import { GpsCorrector, type GpsPosition } from './GpsCorrector';
import { isHexadecimal, reverseBytes, toHex } from './hexadecimal';

/** One point of a track, in degrees. */
export interface TrackPoint extends GpsPosition {
  /** The watch's Unix seconds in hexadecimal, the highest byte first. */
  timeStamp?: string;
}

const PHONE_COORDINATE_LENGTH = 14;
const PHONE_UNITS_PER_DEGREE = 1e12;
const WATCH_FIELD_LENGTH = 8;
const WATCH_UNITS_PER_DEGREE = 1e7;

export function encodePhoneCoordinate(degrees: number): string {
  const units = Math.trunc(Math.abs(degrees) * PHONE_UNITS_PER_DEGREE);
  return (degrees < 0 ? '00' : '01') + toHex(units, PHONE_COORDINATE_LENGTH - 2);
}

export function parsePhoneCoordinate(hex: string): number {
  const degrees = Number.parseInt(hex.slice(2), 16) / PHONE_UNITS_PER_DEGREE;
  return Number.parseInt(hex.slice(0, 2), 16) === 0 ? -degrees : degrees;
}

/** A track as the phone keeps it. */
export const encodePhoneTrack = (points: readonly GpsPosition[]): string =>
  points
    .map(({ longitude, latitude }) => encodePhoneCoordinate(longitude) + encodePhoneCoordinate(latitude))
    .join('');

/** Degrees from the watch's signed number, written with its highest byte first. */
export function parseWatchCoordinate(hex: string): number {
  return (Number.parseInt(hex, 16) | 0) / WATCH_UNITS_PER_DEGREE;
}

/** Cuts a track into its points; what doesn't consist of whole ones is none. */
function splitPoints(track: string, fieldLength: number, fieldCount: number): string[][] | undefined {
  const pointLength = fieldLength * fieldCount;
  if (track.length % pointLength || !isHexadecimal(track)) return undefined;
  return Array.from({ length: track.length / pointLength }, (_, pointIndex) =>
    Array.from({ length: fieldCount }, (_, fieldIndex) => {
      const start = pointIndex * pointLength + fieldIndex * fieldLength;
      return track.slice(start, start + fieldLength);
    }),
  );
}

export function parsePhoneTrack(track: string): TrackPoint[] | undefined {
  const points = splitPoints(track, PHONE_COORDINATE_LENGTH, 2)?.map(([longitude = '', latitude = '']) => ({
    longitude: parsePhoneCoordinate(longitude),
    latitude: parsePhoneCoordinate(latitude),
  }));
  return points && points.length > 2 ? GpsCorrector.getInstance()._onCorrectLine(points) : points;
}

export function parseWatchTrack(track: string): TrackPoint[] | undefined {
  return splitPoints(track, WATCH_FIELD_LENGTH, 3)?.map((fields) => {
    const [timeStamp = '', longitude = '', latitude = ''] = fields.map((field) => reverseBytes(field) ?? '');
    const position = GpsCorrector.getInstance()._onTransForm(
      parseWatchCoordinate(latitude),
      parseWatchCoordinate(longitude),
    );
    return { longitude: position.lon, latitude: position.lat, timeStamp };
  });
}
