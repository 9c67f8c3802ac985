/*
 * Builds SVG fragments for the 24 × 24 grid when the module loads; `customIcons` then merges them
 * with the other groups. Limbs are path data from joint to joint, with a new M wherever another
 * limb branches off. The machine follows the person in the string and is painted on top.
 * `spinningBike` has no person and joins its ring, hub and lines directly.
 */
import { drawLines, drawPerson, drawRing, fillCircle } from './iconParts';

/**
 * Marks the indoor variants `indoorRun` and `indoorWalk`. The peak is at y 2.4, so both heads sit
 * low, at y 8.6: with their radius of 1.9 they reach up to 6.7 and stay below the roof.
 */
const ROOF = drawLines('M2.5 9 12 2.4 21.5 9', 1.8);

/** Icons for gym machines and indoor sports. */
export const machines = {
  indoorRun: drawPerson(
    12.9,
    8.6,
    'M12.3 11.9 11 15.7 13.7 17.4 13.3 21.4M11 15.7 9.8 18.5H6.5M12.3 11.9l2.3 2.2h2.2M12.3 11.9 9 12.7V15',
    ROOF,
  ),
  indoorWalk: drawPerson(
    12,
    8.6,
    'M12 11.9 11.5 16.3 13.3 18.2 13.8 21.6M11.5 16.3 10.6 18.8 9 21.6M12 11.9 14 14.3l1.9.5M12 11.9 9.7 13.3v2.5',
    ROOF,
  ),
  treadmill: drawPerson(
    10.4,
    3.6,
    'M10.3 7.3 9.7 12.4 12 14.8 12.6 18.6M9.7 12.4 8.6 15.4 6.6 18.6M10.3 7.3 12.8 10.2 15.6 10.6M10.3 7.3 7.8 8.9V11.8',
    drawLines('M3 21.4H17.6L20.4 9.4H17.6', 1.8),
  ),
  indoorCycle: drawPerson(
    8.8,
    3.8,
    'M8.7 7.4 7.4 12.2 12 13.6 10.8 17.4M8.7 7.4 11.4 10.2 15 10',
    drawLines('M4.8 14.4H9M7 14.4 8.4 21.4M17 8 14.8 10.2 16.4 17.2M4.5 21.4H20') + drawRing(16.2, 17.2, 2.8),
  ),
  spinningBike: `${drawRing(7.6, 15, 4.2, 1.8)}${fillCircle(7.6, 15, 1.4)}${drawLines('M7.6 15H14.4L16.6 7.4M13.8 7.4H19.4M14.4 15 16.4 21.4M7.6 15 9.4 5.4 6 4.6M3.5 21.4H20.5', 1.8)}`,
  stairStepper: drawPerson(
    9.6,
    3.6,
    'M9.4 7.3 8.6 12.4 12.2 13.2 11.8 16.4M8.6 12.4 8.2 15.8 7 18.8M9.4 7.3 12 10.2 15.6 9.6',
    drawLines('M17.8 21.4 15.4 8 17.4 7M9.8 17.6H14M4.6 20H9M3.5 21.8H20.5'),
  ),
  crossTrainer: drawPerson(
    10.4,
    3.6,
    'M10.4 7.4 9.8 12.6 13.2 14.6 12.6 18M9.8 12.6 8 16 5.6 17.6M10.4 7.4 13 10 16.4 8.6M10.4 7.4 8.4 10.4',
    drawLines('M18.6 21.4 16.2 5M3.6 18.8 14.6 19 18.2 17.4M3.5 21.6H20.5', 1.5),
  ),
  rower: drawPerson(
    8.4,
    5.6,
    'M8.3 9.3 6.6 15.4 11.8 12.2 15.6 15.8M8.3 9.3 14 10.2',
    `${drawLines('M14 10.2H19.6M19.6 7V18.6M4.4 17.2H9')}${drawLines('M3 19.4H21', 1.8)}`,
  ),
  smithMachine: drawPerson(
    12,
    5.8,
    'M12 9.5V14.2M8.2 8 8.6 10.8 12 9.5 15.4 10.8 15.8 8M12 14.2 8.2 16.4 9.2 21M12 14.2 15.8 16.4 14.8 21',
    `${drawLines('M4.6 21.6V2.4H19.4V21.6')}${drawLines('M2.4 8H21.6', 1.8)}`,
  ),
};
