/*
 * Builds the icons as strings of SVG elements without a root element, on a grid of 24 × 24 units.
 * Each entry except `interval` goes through `drawPerson`, which puts the equipment after the head
 * and limbs, so equipment is painted over the person. Equipment has to meet the limbs by its
 * coordinates: the rope in `ropeJump` starts at 5.4 10 and ends at 18.6 10, where the arms end.
 * The strings are made once, when the module loads. `customIcons` spreads them after `machines`
 * and before `athletics`, so a key that occurs in two of these objects keeps the later icon.
 */
import { drawLines, drawPerson, drawRing, fillCircle, fillPath } from './iconParts';

/**
 * Must stand above `exercises`, whose entries read it while the module loads. With the default
 * width of 1.3, the line at y 21.4 covers 20.75 to 22.05 and so stays inside the grid. Poses that
 * share it are placed for this height, so moving it means checking the hands and feet of each of
 * them.
 */
const FLOOR = drawLines('M3 21.4H21');

/** Icons for exercises that are done in one place. */
export const exercises = {
  starJump: drawPerson(12, 4, 'M12 8V14M4.2 5.6 7 9.4 12 8 17 9.4 19.8 5.6M12 14 7.2 21.2M12 14 16.8 21.2'),
  raisedLotus: drawPerson(
    12,
    7.4,
    'M12 11.4V16.2M9.6 2.2 7.4 7.6 12 11.4 16.6 7.6 14.4 2.2M12 16.2 4.4 17.6 14.6 21M12 16.2 19.6 17.6 9.4 21',
  ),
  ropeJump: drawPerson(
    12,
    3.6,
    'M12 7.4V13L10 18.6M12 13 14 18.6M5.4 10 8.4 10.8 12 7.6 15.6 10.8 18.6 10',
    drawLines('M5.4 10C2.6 16.4 6 22 12 22S21.4 16.4 18.6 10'),
  ),
  interval: `${drawRing(12, 13.4, 8, 1.8)}${drawLines('M9.5 2H14.5M12 2V5M18.4 6.2 19.8 7.6', 1.8)}${fillPath('M13.1 8.2 8.6 14.2h2.9l-.8 4.4 4.7-6.2h-3z')}`,
  sideLunge: drawPerson(
    10,
    4.2,
    'M10.4 8 11.8 13.6 7.4 16.2 6 21.2M11.8 13.6 18.4 21.2M10.4 8 5.4 6.6M10.4 8 14.8 6.4 17.8 3',
  ),
  stepAerobics: drawPerson(
    10.4,
    3.6,
    'M10.4 7.4V12.6L14.6 13 14.8 16.4M10.4 12.6 9.2 16.8 7.6 21.2M5.4 5.2 6.6 8.8 10.4 7.4 14.2 8.8 15.4 5.2',
    fillPath('M11.8 18.2h8a1 1 0 0 1 1 1v2.6h-10v-2.6a1 1 0 0 1 1-1Z'),
  ),
  pilates: drawPerson(5.4, 7.4, 'M6.8 11 10.8 17.6 20 9.4M6.8 11 14.6 10.8', FLOOR),
  medicineBall: drawPerson(
    12.6,
    5,
    'M12 8.8 9 14 14.2 15.2 12.4 21.2H15M12 8.8 17 9.2',
    fillCircle(19.6, 9, 2.4),
  ),
  armRaise: drawPerson(
    12,
    4,
    'M12 8V14L9.4 21.4M12 14 14.6 21.4M5.4 9.6 12 8 18.6 9.6',
    drawLines('M4 7.2V12M20 7.2V12', 2.4),
  ),
  sidePlank: drawPerson(5.4, 8.4, 'M8 11 20.6 19.4M8 11V19.4M8 11 11.4 4.4', FLOOR),
  toeTouch: drawPerson(11.6, 10, 'M8.4 12.8 5.6 18.4H18.6V15.2M8.4 12.8 16.2 14.4', FLOOR),
  boxJump: drawPerson(
    7.4,
    4,
    'M7.4 7.8 6 12.4 10.6 12.6 9.6 16.6M7.4 7.8 12.2 6.6M6 12.4 6.4 16.8 3.6 18.6',
    fillPath('M14 13.4h6.4a1 1 0 0 1 1 1v7.2H13v-7.2a1 1 0 0 1 1-1Z'),
  ),
  sitUp: drawPerson(5.8, 9, 'M6.8 12.8 10.8 18.4 15.2 11.8 18.4 18.4M6.8 12.8 12 12.6', FLOOR),
  foamRoller: drawPerson(
    4.6,
    10.6,
    'M7.4 12 13 12.2 17 14.6 20.4 19.2M7.4 12 6.2 18.8',
    drawRing(12.4, 17, 2.9, 1.8) + FLOOR,
  ),
  splits: drawPerson(12, 5.4, 'M12 9.2V16.6M3 19.6 12 16.8 21 19.6M7 5.8 12 9.2 17 5.8'),
  pushUp: drawPerson(
    4.6,
    11.2,
    'M7.4 12.8 20.6 18.8M7.4 12.8 10.8 15.6 7.6 18.8',
    `${drawLines('M14 3V9.4M11.8 5.2 14 3 16.2 5.2M11.8 7.2 14 9.4 16.2 7.2')}${FLOOR}`,
  ),
  plank: drawPerson(4.4, 11.8, 'M7.2 13.4 20.6 18.8M7.2 13.4V18.8H11', FLOOR),
  battleRope: drawPerson(
    6.4,
    4.6,
    'M6.4 8.4 4.8 13.8 8.8 15.6 7.8 21.2M4.8 13.8 3.4 21.2M6.4 8.4 10.8 10.4',
    drawLines(
      'M10.8 10.4c1.4-3.4 2.8-3.4 3.8-.2s2.2 3.2 3.4 0 2.2-2.8 3.6-1.2M10.2 13c1.6 3.2 3 3 4.2.4s2.6-2.6 3.8 0 2 2.2 3.4 1.2',
    ),
  ),
  pullUp: drawPerson(
    12,
    6.6,
    'M12 10.4V15.6L10 18.4 11 21.6M12 15.6 14 18.4 13 21.6M7 3.4V8L12 10.4 17 8V3.4',
    drawLines('M2.6 3.2H21.4', 1.8),
  ),
  horizontalBar: drawPerson(
    13.4,
    7.8,
    'M8.6 3.6 10.4 9.4 13.4 14.4 18.6 17',
    drawLines('M2.8 21.6V3.2H21.2V21.6'),
  ),
  parallelBars: drawPerson(
    7.6,
    3.8,
    'M8.4 7.6 10 11 19.4 8.4M8.4 7.6 7.4 13',
    drawLines('M2.8 13.6H21.2M6 13.6V21.6M18 13.6V21.6', 1.8),
  ),
};
