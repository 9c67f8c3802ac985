export interface RingSizes {
  /** Width and height of the square that contains the rings. */
  size: number;
  circleWidth: number;
  clearance: number;
}

/** Full rings are open between nine and twelve o'clock. */
export const fullArcDegrees = 270;

/** Returns the radius of a ring, measured at the centre of its line. The outermost ring has index 0. */
export function getRingRadius({ size, circleWidth, clearance }: RingSizes, ringIndex: number): number {
  return size / 2 - (ringIndex + 1) * circleWidth - ringIndex * clearance;
}

/** Returns the length in degrees of the arc for the reached share of a goal. */
export function getReachedDegrees(progress = 0): number {
  return progress > 0 ? fullArcDegrees * Math.min(progress, 1) : 0;
}

/** Returns the SVG path of an arc that runs clockwise from twelve o'clock, up to 270 degrees. */
export function getArcPath(center: number, radius: number, degrees: number): string {
  const angle = (degrees * Math.PI) / 180;
  const x = center + radius * Math.sin(angle);
  const y = center - radius * Math.cos(angle);
  const largeArcFlag = degrees > 180 ? 1 : 0;
  return `M ${center} ${center - radius} A ${radius} ${radius} 0 ${largeArcFlag} 1 ${x} ${y}`;
}
