export interface Position {
  latitude: number;
  longitude: number;
}

/** The centre of a park with a loop of about 2.5 km. */
const PARK_CENTER: Position = { latitude: 51.5093, longitude: -0.1721 };
const METRES_PER_DEGREE = 111_320;

const FULL_TURN = 2 * Math.PI;
const LOOP_SECTIONS = 10_000;

function getLoopPoint(angle: number): [east: number, north: number] {
  return [480 * Math.cos(angle) + 40 * Math.cos(3 * angle), 260 * Math.sin(angle) + 30 * Math.sin(2 * angle)];
}

/** Returns the angle on the loop at each metre. With these angles, the speed is the same in bends as elsewhere. */
function calculateAnglesByMetre(): number[] {
  const angles = [0];
  let distance = 0;
  let [lastEast, lastNorth] = getLoopPoint(0);
  for (let section = 1; section < LOOP_SECTIONS; section++) {
    const angle = (section / LOOP_SECTIONS) * FULL_TURN;
    const [east, north] = getLoopPoint(angle);
    distance += Math.hypot(east - lastEast, north - lastNorth);
    [lastEast, lastNorth] = [east, north];
    if (distance >= angles.length) angles.push(angle);
  }
  return angles;
}

const ANGLES_BY_METRE = calculateAnglesByMetre();
export const LOOP_METRES = ANGLES_BY_METRE.length;

/** Returns the position after this many metres on the loop. */
export function getPositionAfter(metres: number): Position {
  const loopDistance = metres % LOOP_METRES;
  const wholeMetres = Math.floor(loopDistance);
  const [startAngle = 0, endAngle = FULL_TURN] = ANGLES_BY_METRE.slice(wholeMetres, wholeMetres + 2);
  return offsetToPosition(
    ...getLoopPoint(startAngle + (endAngle - startAngle) * (loopDistance - wholeMetres)),
  );
}

/** Returns the position this many metres east and north of the centre of the park. */
export function offsetToPosition(east: number, north: number): Position {
  return {
    latitude: PARK_CENTER.latitude + north / METRES_PER_DEGREE,
    longitude:
      PARK_CENTER.longitude + east / (METRES_PER_DEGREE * Math.cos((PARK_CENTER.latitude * Math.PI) / 180)),
  };
}
