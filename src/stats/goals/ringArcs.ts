export interface RingSizes {
  /** The side of the square around the rings. */
  size: number;
  circleWidth: number;
  clearance: number;
}

/** A full ring is open between nine and twelve o'clock. */
export const fullArcDegrees = 270;

/** The radius of a ring's centre line; the outermost ring is number 0. */
export function getRingRadius({ size, circleWidth, clearance }: RingSizes, ringIndex: number): number {
  return size / 2 - (ringIndex + 1) * circleWidth - ringIndex * clearance;
}

/** How far round the reached share of a goal goes, in degrees. */
export function getReachedDegrees(share = 0): number {
  return share > 0 ? fullArcDegrees * Math.min(share, 1) : 0;
}

/** An arc of up to 270 degrees that runs clockwise from twelve o'clock, as a path of SVG. */
export function getArcPath(center: number, radius: number, degrees: number): string {
  const angle = (degrees * Math.PI) / 180;
  const x = center + radius * Math.sin(angle);
  const y = center - radius * Math.cos(angle);
  const largeArcFlag = degrees > 180 ? 1 : 0;
  return `M ${center} ${center - radius} A ${radius} ${radius} 0 ${largeArcFlag} 1 ${x} ${y}`;
}
