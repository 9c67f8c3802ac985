import { drawLines, drawPerson, fillCircle, fillPath } from './iconParts';

/** Icons for running, jumping, throwing and climbing. */
export const athletics = {
  hillRun: drawPerson(
    13.2,
    3.4,
    'M12.6 7 11 11.8 13.9 13.8 13.5 17.4M11 11.8 9.6 15.2H5.8M12.6 7l2.6 2.6h2.6M12.6 7 8.8 8.2V11',
    drawLines('M2.2 20.4c2.8-1.6 5-1.4 7.4-.2s6 1.2 12.2-2.6', 1.8),
  ),
  hurdle: drawPerson(
    10,
    3.8,
    'M10 7.6 8.6 11.6 19 10.4M8.6 11.6 4.6 13.2 7 16.8M10 7.6 15.2 7.8M10 7.6 6 9',
    drawLines('M13 21.6V14.6H20.4V21.6', 1.8),
  ),
  javelin: drawPerson(
    10,
    5.6,
    'M10 9.4 9.4 14.4 5.6 21.2M9.4 14.4 13.4 17 15 21.2M10 9.4 6.4 10.6 6 6.8M10 9.4 15 10',
    drawLines('M2.4 7.8 21.6 2.8'),
  ),
  longJump: drawPerson(
    11.4,
    4,
    'M11 7.8 8.8 12.8 14.4 12.4 19.4 14.6M8.8 12.8 13.4 15 17.4 18M11 7.8 16.4 8M11 7.8 6.4 6.4',
    drawLines('M2.4 21.4H10M13 21.4c2-1.6 6.4-1.6 8.6 0', 1.8),
  ),
  highJump: drawPerson(
    6.6,
    10.4,
    'M8.8 9.4C10.6 6.6 13.6 6.6 15.4 9.2L20 7M8.8 9.4 6.6 5.4',
    drawLines('M3 14.6H21M3 13V21.6M21 13V21.6', 1.8),
  ),
  trampoline: drawPerson(
    12,
    3.2,
    'M12 7V11L9 13.2 10.4 16M12 11 15 13.2 13.6 16M7.4 5 12 7 16.6 5',
    drawLines('M2.8 18c5 2 13.4 2 18.4 0M5 18.8V21.8M19 18.8V21.8', 1.8),
  ),
  shotPut: drawPerson(
    9.6,
    5.4,
    'M9.6 9.2 8.8 14.4 4.6 21.2M8.8 14.4 13 17 12.8 21.4M9.6 9.2 14.8 10 15 7M9.6 9.2 4.6 7.2',
    fillCircle(15.2, 3.8, 2.3),
  ),
  climber: drawPerson(
    9.2,
    6.4,
    'M9.6 10.2 8.4 15 12.6 14.2 15.8 15.8M8.4 15 7.4 18.4 10.4 21.4M9.6 10.2 12.8 5.6 15.8 4.4M9.6 10.2 13.4 11 16 9.4',
    fillPath('M18.4 2.4H21.6V21.6H16.2L19 15.4 17 11 19.4 6.6Z'),
  ),
  vault: drawPerson(
    15.4,
    3.8,
    'M13.6 7.2 8.4 8.8 3.4 6.6M8.4 8.8 4 12.2M13.6 7.2 15 12.4',
    fillPath('M12.4 14h8a1 1 0 0 1 1 1v6.6h-10V15a1 1 0 0 1 1-1Z'),
  ),
};
