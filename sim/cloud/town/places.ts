import { LOOP_METRES, positionAfter, positionAt } from '../../watch/route';

/** Metres east and north of the middle of the park. */
type Point = readonly [east: number, north: number];

export interface Place {
  kind: 'park' | 'water' | 'path' | 'street' | 'avenue';
  name?: string;
  /** Degrees of longitude and latitude. */
  coordinates: [number, number][];
}

/** The town ends that far from the park. */
const REACH = 1800;
const STEP = 60;
const BLOCK = { width: 150, depth: 120 };
const AVENUE_EVERY = 4;

const PARK = { east: 620, north: 370 };
const RIVER_WIDTH = 80;

const AVENUES = ['Alder', 'Birch', 'Cedar', 'Elm', 'Hazel', 'Juniper', 'Linden', 'Maple'];

const steps = (from: number, to: number, step: number) =>
  Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, index) => from + index * step);

function onMap(points: readonly Point[]): [number, number][] {
  return points.map(([east, north]) => {
    const { longitude, latitude } = positionAt(east, north);
    return [Number(longitude.toFixed(6)), Number(latitude.toFixed(6))];
  });
}

/** A rectangle with wide corners, large enough for the loop that everybody walks. */
const isInPark = ([east, north]: Point) => (east / PARK.east) ** 4 + (north / PARK.north) ** 4 < 1;

const middleOfRiver = (east: number) => -700 - 90 * Math.sin(east / 450);

const isInRiver = ([east, north]: Point) => Math.abs(north - middleOfRiver(east)) < RIVER_WIDTH / 2;

/** What is left of a street where the park and the river interrupt it. */
function pieces(street: readonly Point[], hasBridge: boolean): Point[][] {
  const left: Point[][] = [[]];
  for (const point of street) {
    if (isInPark(point) || (isInRiver(point) && !hasBridge)) left.push([]);
    else left.at(-1)?.push(point);
  }
  return left.filter(({ length }) => length > 1);
}

/** Parallel streets, each a little bent; every fourth is an avenue. */
function streets(
  distance: number,
  pointAt: (along: number, across: number) => Point,
  names: string[],
): Place[] {
  const count = Math.floor(REACH / distance);
  return steps(-count, count, 1).flatMap((number) => {
    const isAvenue = number % AVENUE_EVERY === 0;
    const name = isAvenue ? names[(number / AVENUE_EVERY + names.length) % names.length] : undefined;
    const line = steps(-REACH, REACH, STEP).map((along) =>
      pointAt(along, number * distance + 20 * Math.sin(along / 400 + number / 3)),
    );
    return pieces(line, isAvenue).map(
      (piece): Place => ({ kind: isAvenue ? 'avenue' : 'street', name, coordinates: onMap(piece) }),
    );
  });
}

function ring(pointAt: (angle: number) => Point): [number, number][] {
  return onMap(steps(0, 72, 1).map((step) => pointAt((step / 36) * Math.PI)));
}

const corner = (value: number, reach: number) => Math.sign(value) * reach * Math.sqrt(Math.abs(value));

function river(): [number, number][] {
  const banks = (side: number) =>
    steps(-REACH, REACH, STEP).map((east): Point => [east, middleOfRiver(east) + (side * RIVER_WIDTH) / 2]);
  const [north, south] = [banks(1), banks(-1)];
  return onMap([...north, ...south.reverse(), ...north.slice(0, 1)]);
}

/** The way that the simulated phone and watches take. */
function loop(): [number, number][] {
  return [...steps(0, LOOP_METRES, 40), 0].map((metres) => {
    const { longitude, latitude } = positionAfter(metres);
    return [longitude, latitude];
  });
}

/** An invented town around the park where the simulated workouts take place. */
export function townPlaces(): Place[] {
  return [
    {
      kind: 'park',
      name: 'Ring Park',
      coordinates: ring((angle) => [corner(Math.cos(angle), PARK.east), corner(Math.sin(angle), PARK.north)]),
    },
    {
      kind: 'water',
      name: 'Heron Lake',
      coordinates: ring((angle) => [
        220 * Math.cos(angle) - 40 * Math.sin(2 * angle),
        70 * Math.sin(angle) + 25 * Math.cos(angle),
      ]),
    },
    { kind: 'water', name: 'Quill', coordinates: river() },
    { kind: 'path', coordinates: loop() },
    ...streets(
      BLOCK.width,
      (along, across) => [across, along],
      AVENUES.map((tree) => `${tree} Avenue`),
    ),
    ...streets(
      BLOCK.depth,
      (along, across) => [along, across],
      AVENUES.map((tree) => `${tree} Street`),
    ),
  ];
}
