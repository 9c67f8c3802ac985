export interface RingSizes {
  /** The side of the square around the rings. */
  size: number;
  circleWidth: number;
  clearance: number;
}

/** A full ring is open between nine and twelve o'clock. */
export const fullArc = 270;

/** The radius of a ring's centre line; the outermost ring is number 0. */
export function ringRadius({ size, circleWidth, clearance }: RingSizes, ring: number): number {
  return size / 2 - (ring + 1) * circleWidth - ring * clearance;
}

/** How far round the reached share of a goal goes, in degrees. */
export function reachedArc(share = 0): number {
  return share > 0 ? fullArc * Math.min(share, 1) : 0;
}

/** An arc of up to 270 degrees that runs clockwise from twelve o'clock, as a path of SVG. */
export function arcPath(centre: number, radius: number, degrees: number): string {
  const angle = (degrees * Math.PI) / 180;
  const x = centre + radius * Math.sin(angle);
  const y = centre - radius * Math.cos(angle);
  const takesLongWay = degrees > 180 ? 1 : 0;
  return `M ${centre} ${centre - radius} A ${radius} ${radius} 0 ${takesLongWay} 1 ${x} ${y}`;
}
