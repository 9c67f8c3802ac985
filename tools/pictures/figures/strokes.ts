const LINE = 'fill="none" stroke="currentColor" stroke-linecap="round" stroke-linejoin="round"';

/** People at the line weight of the icon packages: a head, limbs from joint to joint, and what they use. */
export function person(headX: number, headY: number, limbs: string, gear = ''): string {
  return `<circle cx="${headX}" cy="${headY}" r="1.9"/><path ${LINE} stroke-width="1.8" d="${limbs}"/>${gear}`;
}

export const lines = (path: string, width = 1.3): string =>
  `<path ${LINE} stroke-width="${width}" d="${path}"/>`;
export const solid = (path: string): string => `<path d="${path}"/>`;
export const ball = (x: number, y: number, radius: number): string =>
  `<circle cx="${x}" cy="${y}" r="${radius}"/>`;
export const ring = (x: number, y: number, radius: number, width = 1.4): string =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="none" stroke="currentColor" stroke-width="${width}"/>`;
