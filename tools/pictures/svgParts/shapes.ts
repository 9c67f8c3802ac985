/** SVG elements that the drawings consist of. Angles are in degrees, clockwise from twelve o'clock. */

export interface Point {
  x: number;
  y: number;
}

type Attributes = Record<string, string | number>;

/**
 * Rounds numbers to three decimals but writes strings unchanged, so path data has to be rounded
 * before it gets here. Without content the tag closes itself.
 */
export function createTag(name: string, attributes: Attributes, content = ''): string {
  const attributeText = Object.entries(attributes)
    .map(([key, value]) => ` ${key}="${typeof value === 'number' ? roundToThousandths(value) : value}"`)
    .join('');
  return content ? `<${name}${attributeText}>${content}</${name}>` : `<${name}${attributeText}/>`;
}

export function drawCircle(
  x: number,
  y: number,
  radius: number,
  color: string,
  attributes: Attributes = {},
): string {
  // `attributes` comes last, here and in the other shapes, so a caller can also replace a default
  // such as `fill`.
  return createTag('circle', { cx: x, cy: y, r: radius, fill: color, ...attributes });
}

/**
 * The stroke lies half inside and half outside the radius: a radius of 30 with a stroke of 6
 * covers 27 to 33.
 */
export function drawRing(
  x: number,
  y: number,
  radius: number,
  strokeWidth: number,
  color: string,
  attributes: Attributes = {},
): string {
  return createTag('circle', {
    cx: x,
    cy: y,
    r: radius,
    fill: 'none',
    stroke: color,
    'stroke-width': strokeWidth,
    ...attributes,
  });
}

export function drawRect(
  x: number,
  y: number,
  width: number,
  height: number,
  cornerRadius: number,
  color: string,
  attributes = {},
): string {
  return createTag('rect', { x, y, width, height, rx: cornerRadius, fill: color, ...attributes });
}

/**
 * The round ends extend half the stroke width beyond both points, so a line of length zero still
 * shows as a dot.
 */
export function drawLine(
  from: Point,
  to: Point,
  strokeWidth: number,
  color: string,
  attributes: Attributes = {},
): string {
  const endPoints = { x1: from.x, y1: from.y, x2: to.x, y2: to.y };
  return createTag('line', {
    ...endPoints,
    stroke: color,
    'stroke-width': strokeWidth,
    'stroke-linecap': 'round',
    ...attributes,
  });
}

export function drawPath(
  path: string,
  strokeWidth: number,
  color: string,
  attributes: Attributes = {},
): string {
  const lineStyle = { 'stroke-linecap': 'round', 'stroke-linejoin': 'round' };
  return createTag('path', {
    d: path,
    fill: 'none',
    stroke: color,
    'stroke-width': strokeWidth,
    ...lineStyle,
    ...attributes,
  });
}

export function fillPath(path: string, color: string, attributes: Attributes = {}): string {
  return createTag('path', { d: path, fill: color, ...attributes });
}

export function getPointOnCircle(center: Point, radius: number, angle: number): Point {
  // Angle 0 of `cos` and `sin` points right, so 90 degrees are taken off to start at the top.
  // Because y grows downwards in SVG, larger angles run clockwise: 90 becomes 0 and gives the
  // rightmost point.
  const radians = ((angle - 90) * Math.PI) / 180;
  return { x: center.x + radius * Math.cos(radians), y: center.y + radius * Math.sin(radians) };
}

/** Returns the path of an arc, for `drawPath`. */
export function createArcPath(center: Point, radius: number, startAngle: number, endAngle: number): string {
  const start = getPointOnCircle(center, radius, startAngle);
  const end = getPointOnCircle(center, radius, endAngle);
  // Two arcs of the same radius join the points clockwise or anticlockwise, and this flag picks
  // the longer one, for example for 270 degrees. The 1 after it in the path means clockwise, so
  // `endAngle` should be the larger angle.
  const largeArcFlag = endAngle - startAngle > 180 ? 1 : 0;
  return `M${roundToThousandths(start.x)} ${roundToThousandths(start.y)}A${roundToThousandths(radius)} ${roundToThousandths(radius)} 0 ${largeArcFlag} 1 ${roundToThousandths(end.x)} ${roundToThousandths(end.y)}`;
}

export function range(count: number): number[] {
  return Array.from({ length: count }, (_, index) => index);
}

/**
 * Also removes floating-point noise: 0.1 + 0.2 becomes 0.3.
 */
export function roundToThousandths(value: number): number {
  return Math.round(value * 1000) / 1000;
}
