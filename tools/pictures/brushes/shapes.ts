/** The few shapes that the drawings are made of; angles are in degrees, clockwise from twelve o'clock. */

export interface Point {
  x: number;
  y: number;
}

type Attributes = Record<string, string | number>;

/**
 * Numbers are rounded here, but strings are written unchanged, so path data must be rounded by
 * whoever builds it, as arc does. Empty content gives a self-closing element.
 */
export function tag(name: string, attributes: Attributes, content = ''): string {
  const written = Object.entries(attributes)
    .map(([key, value]) => ` ${key}="${typeof value === 'number' ? round(value) : value}"`)
    .join('');
  return content ? `<${name}${written}>${content}</${name}>` : `<${name}${written}/>`;
}

export function disc(x: number, y: number, r: number, fill: string, more: Attributes = {}): string {
  // Here and in the other shapes, more comes last, so it can replace the attributes set before it.
  return tag('circle', { cx: x, cy: y, r, fill, ...more });
}

/**
 * The stroke is centred on r: radius 30 with weight 6 covers 27 to 33.
 */
export function ring(
  x: number,
  y: number,
  r: number,
  weight: number,
  stroke: string,
  more: Attributes = {},
): string {
  return tag('circle', { cx: x, cy: y, r, fill: 'none', stroke, 'stroke-width': weight, ...more });
}

export function box(
  x: number,
  y: number,
  width: number,
  height: number,
  rx: number,
  fill: string,
  more = {},
): string {
  return tag('rect', { x, y, width, height, rx, fill, ...more });
}

/**
 * Round ends add half the weight beyond both points, so a line of length 44 with weight 6 covers
 * 50.
 */
export function line(from: Point, to: Point, weight: number, stroke: string, more: Attributes = {}): string {
  const ends = { x1: from.x, y1: from.y, x2: to.x, y2: to.y };
  return tag('line', { ...ends, stroke, 'stroke-width': weight, 'stroke-linecap': 'round', ...more });
}

export function stroke(d: string, weight: number, colour: string, more: Attributes = {}): string {
  const ends = { 'stroke-linecap': 'round', 'stroke-linejoin': 'round' };
  return tag('path', { d, fill: 'none', stroke: colour, 'stroke-width': weight, ...ends, ...more });
}

export function fill(d: string, colour: string, more: Attributes = {}): string {
  return tag('path', { d, fill: colour, ...more });
}

export function at(centre: Point, radius: number, angle: number): Point {
  // Mathematical angles start at three o'clock, hence the 90 degrees. Because y grows downwards in
  // SVG, increasing angles run clockwise: 0 is above the centre and 90 to its right.
  const turn = ((angle - 90) * Math.PI) / 180;
  return { x: centre.x + radius * Math.cos(turn), y: centre.y + radius * Math.sin(turn) };
}

/** An open arc, to be drawn with `stroke`. */
export function arc(centre: Point, radius: number, from: number, to: number): string {
  const start = at(centre, radius, from);
  const end = at(centre, radius, to);
  // Two arcs of the same radius and direction join two points, and this flag picks the longer one:
  // 0 to 90 gives 0, 0 to 270 gives 1. The arc must stay below a full turn, since SVG omits an arc
  // whose ends coincide.
  const large = to - from > 180 ? 1 : 0;
  return `M${round(start.x)} ${round(start.y)}A${round(radius)} ${round(radius)} 0 ${large} 1 ${round(end.x)} ${round(end.y)}`;
}

/**
 * Counts from 0, so 3 gives 0, 1, 2, and 0 gives an empty list.
 */
export function range(count: number): number[] {
  return Array.from({ length: count }, (_, index) => index);
}

export function round(value: number): number {
  // Three decimals keep the SVG short: 1 / 3 becomes 0.333.
  return Math.round(value * 1000) / 1000;
}
