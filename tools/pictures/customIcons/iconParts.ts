const LINE_ATTRIBUTES = 'fill="none" stroke="currentColor" stroke-linecap="round" stroke-linejoin="round"';

/**
 * Draws a person in the style of the icon packages: a head, limbs as lines from joint to joint, and optional equipment.
 */
export function drawPerson(headX: number, headY: number, limbs: string, equipment = ''): string {
  return `<circle cx="${headX}" cy="${headY}" r="1.9"/><path ${LINE_ATTRIBUTES} stroke-width="1.8" d="${limbs}"/>${equipment}`;
}

export const drawLines = (path: string, width = 1.3): string =>
  `<path ${LINE_ATTRIBUTES} stroke-width="${width}" d="${path}"/>`;
export const fillPath = (path: string): string => `<path d="${path}"/>`;
export const fillCircle = (x: number, y: number, radius: number): string =>
  `<circle cx="${x}" cy="${y}" r="${radius}"/>`;
export const drawRing = (x: number, y: number, radius: number, width = 1.4): string =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="none" stroke="currentColor" stroke-width="${width}"/>`;
