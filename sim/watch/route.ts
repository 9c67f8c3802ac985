export interface Position {
  latitude: number;
  longitude: number;
}

/** A park, and a loop through it of about 2.4 km. */
const CENTRE: Position = { latitude: 51.5093, longitude: -0.1721 };
const LOOP_LENGTH = 2400;
const METRES_PER_DEGREE = 111_320;

/** Where someone is who has followed the loop for that many metres. */
export function positionAfter(metres: number): Position {
  const angle = (metres / LOOP_LENGTH) * 2 * Math.PI;
  const east = 480 * Math.cos(angle) + 40 * Math.cos(3 * angle);
  const north = 260 * Math.sin(angle) + 30 * Math.sin(2 * angle);
  return positionAt(east, north);
}

/** The position that lies that many metres from the middle of the park. */
export function positionAt(east: number, north: number): Position {
  return {
    latitude: CENTRE.latitude + north / METRES_PER_DEGREE,
    longitude: CENTRE.longitude + east / (METRES_PER_DEGREE * Math.cos((CENTRE.latitude * Math.PI) / 180)),
  };
}
