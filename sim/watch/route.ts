export interface Position {
  latitude: number;
  longitude: number;
}

/** A park, and a loop through it of about 2.5 km. */
const CENTRE: Position = { latitude: 51.5093, longitude: -0.1721 };
const METRES_PER_DEGREE = 111_320;

const FULL_TURN = 2 * Math.PI;
const CORNERS = 10_000;

function placeOnLoop(angle: number): [east: number, north: number] {
  return [480 * Math.cos(angle) + 40 * Math.cos(3 * angle), 260 * Math.sin(angle) + 30 * Math.sin(2 * angle)];
}

/** The angle at which each metre of the loop begins: whoever follows it is as fast in its bends as elsewhere. */
const ANGLES = [0];
let way = 0;
let [lastEast, lastNorth] = placeOnLoop(0);
for (let corner = 1; corner < CORNERS; corner++) {
  const angle = (corner / CORNERS) * FULL_TURN;
  const [east, north] = placeOnLoop(angle);
  way += Math.hypot(east - lastEast, north - lastNorth);
  [lastEast, lastNorth] = [east, north];
  if (way >= ANGLES.length) ANGLES.push(angle);
}

export const LOOP_METRES = ANGLES.length;

/** Where someone is who has followed the loop for that many metres. */
export function positionAfter(metres: number): Position {
  const along = metres % LOOP_METRES;
  const metre = Math.floor(along);
  const [from = 0, to = FULL_TURN] = ANGLES.slice(metre, metre + 2);
  return positionAt(...placeOnLoop(from + (to - from) * (along - metre)));
}
/** The position that lies that many metres from the middle of the park. */
export function positionAt(east: number, north: number): Position {
  return {
    latitude: CENTRE.latitude + north / METRES_PER_DEGREE,
    longitude: CENTRE.longitude + east / (METRES_PER_DEGREE * Math.cos((CENTRE.latitude * Math.PI) / 180)),
  };
}
