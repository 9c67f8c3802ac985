import { getPositionAfter, LOOP_METRES, offsetToPosition } from '../../watch/route';

/** Metres east and north of the centre of the park. */
type Point = readonly [east: number, north: number];

export interface TownPlace {
  kind: 'park' | 'water' | 'path' | 'street' | 'avenue';
  name?: string;
  /** Longitude and latitude in degrees. */
  coordinates: [number, number][];
}

/** Metres from the centre of the park to the edge of the town. */
const TOWN_RADIUS = 1800;
const POINT_DISTANCE = 60;
const BLOCK = { width: 150, depth: 120 };
const AVENUE_INTERVAL = 4;

const PARK = { east: 620, north: 370 };
const RIVER_WIDTH = 80;

const TREE_NAMES = ['Alder', 'Birch', 'Cedar', 'Elm', 'Hazel', 'Juniper', 'Linden', 'Maple'];

const createRange = (from: number, to: number, step: number) =>
  Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, index) => from + index * step);

function toCoordinates(points: readonly Point[]): [number, number][] {
  return points.map(([east, north]) => {
    const { longitude, latitude } = offsetToPosition(east, north);
    return [Number(longitude.toFixed(6)), Number(latitude.toFixed(6))];
  });
}

/** The park is a rectangle with rounded corners. The loop that workouts follow fits into it. */
const isInPark = ([east, north]: Point) => (east / PARK.east) ** 4 + (north / PARK.north) ** 4 < 1;

/** Returns how far north the middle of the river is at this distance to the east. */
const getRiverCenter = (east: number) => -700 - 90 * Math.sin(east / 450);

const isInRiver = ([east, north]: Point) => Math.abs(north - getRiverCenter(east)) < RIVER_WIDTH / 2;

/** Splits a street where the park or the river interrupts it. */
function splitStreet(street: readonly Point[], hasBridge: boolean): Point[][] {
  const pieces: Point[][] = [[]];
  for (const point of street) {
    if (isInPark(point) || (isInRiver(point) && !hasBridge)) pieces.push([]);
    else pieces.at(-1)?.push(point);
  }
  return pieces.filter(({ length }) => length > 1);
}

/** Creates parallel streets, which are slightly curved. Every fourth one is an avenue. */
function createStreets(
  spacing: number,
  getPoint: (along: number, across: number) => Point,
  avenueNames: string[],
): TownPlace[] {
  const count = Math.floor(TOWN_RADIUS / spacing);
  return createRange(-count, count, 1).flatMap((streetNumber) => {
    const isAvenue = streetNumber % AVENUE_INTERVAL === 0;
    const name = isAvenue
      ? avenueNames[(streetNumber / AVENUE_INTERVAL + avenueNames.length) % avenueNames.length]
      : undefined;
    const points = createRange(-TOWN_RADIUS, TOWN_RADIUS, POINT_DISTANCE).map((along) =>
      getPoint(along, streetNumber * spacing + 20 * Math.sin(along / 400 + streetNumber / 3)),
    );
    return splitStreet(points, isAvenue).map(
      (piece): TownPlace => ({
        kind: isAvenue ? 'avenue' : 'street',
        name,
        coordinates: toCoordinates(piece),
      }),
    );
  });
}

function createOutline(getPoint: (angle: number) => Point): [number, number][] {
  return toCoordinates(createRange(0, 72, 1).map((step) => getPoint((step / 36) * Math.PI)));
}

const roundCorner = (value: number, radius: number) => Math.sign(value) * radius * Math.sqrt(Math.abs(value));

function createRiver(): [number, number][] {
  const createBank = (side: number) =>
    createRange(-TOWN_RADIUS, TOWN_RADIUS, POINT_DISTANCE).map(
      (east): Point => [east, getRiverCenter(east) + (side * RIVER_WIDTH) / 2],
    );
  const [northBank, southBank] = [createBank(1), createBank(-1)];
  return toCoordinates([...northBank, ...southBank.reverse(), ...northBank.slice(0, 1)]);
}

/** Creates the path that the simulated phone and watches follow. */
function createLoopPath(): [number, number][] {
  return [...createRange(0, LOOP_METRES, 40), 0].map((metres) => {
    const { longitude, latitude } = getPositionAfter(metres);
    return [longitude, latitude];
  });
}

/** Creates an invented town around the park where the simulated workouts take place. */
export function createTownPlaces(): TownPlace[] {
  return [
    {
      kind: 'park',
      name: 'Ring Park',
      coordinates: createOutline((angle) => [
        roundCorner(Math.cos(angle), PARK.east),
        roundCorner(Math.sin(angle), PARK.north),
      ]),
    },
    {
      kind: 'water',
      name: 'Heron Lake',
      coordinates: createOutline((angle) => [
        220 * Math.cos(angle) - 40 * Math.sin(2 * angle),
        70 * Math.sin(angle) + 25 * Math.cos(angle),
      ]),
    },
    { kind: 'water', name: 'Quill', coordinates: createRiver() },
    { kind: 'path', coordinates: createLoopPath() },
    ...createStreets(
      BLOCK.width,
      (along, across) => [across, along],
      TREE_NAMES.map((tree) => `${tree} Avenue`),
    ),
    ...createStreets(
      BLOCK.depth,
      (along, across) => [along, across],
      TREE_NAMES.map((tree) => `${tree} Street`),
    ),
  ];
}
