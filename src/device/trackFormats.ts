import { GpsCorrector, type GpsPosition, isKnownPosition } from './GpsCorrector';
import { isHexadecimal, reverseBytes, toHex } from './hexadecimal';

/** A point of a track. The coordinates are in degrees. */
export interface TrackPoint extends GpsPosition {
  /** Unix timestamp in seconds, as a hexadecimal number. Only tracks recorded with a watch have it. */
  timeStamp?: string;
}

const PHONE_COORDINATE_LENGTH = 14;
const PHONE_UNITS_PER_DEGREE = 1e12;
const WATCH_FIELD_LENGTH = 8;
const WATCH_UNITS_PER_DEGREE = 1e7;

/** Encodes a coordinate for the track of a phone: two digits for the sign, then the value. */
export function encodePhoneCoordinate(degrees: number): string {
  const units = Math.trunc(Math.abs(degrees) * PHONE_UNITS_PER_DEGREE);
  return (degrees < 0 ? '00' : '01') + toHex(units, PHONE_COORDINATE_LENGTH - 2);
}

export function parsePhoneCoordinate(hex: string): number {
  const degrees = Number.parseInt(hex.slice(2), 16) / PHONE_UNITS_PER_DEGREE;
  return Number.parseInt(hex.slice(0, 2), 16) === 0 ? -degrees : degrees;
}

/** Encodes a track for the file that the phone saves. */
export const encodePhoneTrack = (points: readonly GpsPosition[]): string =>
  points
    .map(({ longitude, latitude }) => encodePhoneCoordinate(longitude) + encodePhoneCoordinate(latitude))
    .join('');

/** Converts a coordinate of the watch to degrees. It is a signed hexadecimal number. */
export function parseWatchCoordinate(hex: string): number {
  return (Number.parseInt(hex, 16) | 0) / WATCH_UNITS_PER_DEGREE;
}

/**
 * Splits a track into points, and these into their fields. Returns undefined if the text is not hexadecimal or has an
 * incomplete point.
 */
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
  return splitPoints(track, PHONE_COORDINATE_LENGTH, 2)
    ?.map(([longitude = '', latitude = '']) => ({
      longitude: parsePhoneCoordinate(longitude),
      latitude: parsePhoneCoordinate(latitude),
    }))
    .filter(isKnownPosition);
}

export function parseWatchTrack(track: string): TrackPoint[] | undefined {
  const points = splitPoints(track, WATCH_FIELD_LENGTH, 3)?.map((fields) => {
    const [timeStamp = '', longitude = '', latitude = ''] = fields.map((field) => reverseBytes(field) ?? '');
    const position = GpsCorrector.getInstance()._onTransForm(
      parseWatchCoordinate(latitude),
      parseWatchCoordinate(longitude),
    );
    return { longitude: position.lon, latitude: position.lat, timeStamp };
  });
  return points?.filter(isKnownPosition);
}
