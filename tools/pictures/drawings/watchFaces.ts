/*
 * Draws the previews of four rectangular faces, three round ones and an empty slot as SVG strings.
 * Each face concatenates its shapes from back to front and hands them to createRectangularFace or
 * createRoundFace, which puts a full-size background beneath them. The rectangular faces take the
 * time as a parameter, and the default export binds them to the sample time, while builtInFaces
 * offers the unbound functions for other times. The round faces take no time and always show the
 * same picture.
 */
import { padTwoDigits } from '../../../src/platform/dates/calendar';
import { createSvg } from '../createSvg';
import type { Drawings } from '../getDrawing';
import { type ClockTime, getHandAngles, SAMPLE_TIME } from '../svgParts/clock';
import { drawDigits, getDigitsWidth } from '../svgParts/digits';
import {
  createArcPath,
  createTag,
  drawCircle,
  drawLine,
  drawPath,
  drawRect,
  drawRing,
  fillPath,
  getPointOnCircle,
  type Point,
  range,
} from '../svgParts/shapes';

/** Previews of the built-in watch faces. They fill the complete picture, because the screens round the corners. */

const RECTANGULAR_WIDTH = 410;
const RECTANGULAR_HEIGHT = 502;
/**
 * The round faces also contain literals that assume this size, such as 233 for the middle, so a
 * new value here would not move everything.
 */
const ROUND_SIZE = 466;
const ROUND_CENTER: Point = { x: ROUND_SIZE / 2, y: ROUND_SIZE / 2 };

const WHITE = '#FFFFFF';
const PALE = '#F2F0F4';
const GRAY = '#919094';
const SLATE = '#2C2F34';
const NIGHT = '#1B1B1D';
const BLACK = '#000000';
const ACCENT = '#FB471F';
const YELLOW = '#FFC700';

/**
 * Computed once at load for the round faces with hands or dots; the rectangular faces compute
 * angles from their own time.
 */
const { hourAngle: HOUR_ANGLE, minuteAngle: MINUTE_ANGLE } = getHandAngles(SAMPLE_TIME);

function drawActivityFace(time: ClockTime): string {
  const center = { x: 205, y: 200 };
  const { hourAngle, minuteAngle, secondAngle } = getHandAngles(time);
  const minuteMarks = range(60).map((markIndex) => {
    const isHourMark = markIndex % 5 === 0;
    const [innerPoint, outerPoint] = [
      getPointOnCircle(center, isHourMark ? 142 : 156, markIndex * 6),
      getPointOnCircle(center, 164, markIndex * 6),
    ];
    return drawLine(innerPoint, outerPoint, isHourMark ? 7 : 3, isHourMark ? WHITE : '#5E5E62');
  });
  // The second hand lies over the other two, and the disc over all three. The radius of -30
  // carries the second hand past the centre to the opposite side.
  const hands =
    drawLine(center, getPointOnCircle(center, 82, hourAngle), 15, WHITE) +
    drawLine(center, getPointOnCircle(center, 126, minuteAngle), 11, WHITE) +
    drawLine(
      getPointOnCircle(center, -30, secondAngle),
      getPointOnCircle(center, 134, secondAngle),
      4,
      ACCENT,
    ) +
    drawCircle(center.x, center.y, 11, ACCENT);
  const activityBars = [
    { color: ACCENT, progress: 0.78 },
    { color: YELLOW, progress: 0.55 },
    { color: WHITE, progress: 0.9 },
  ].map(({ color, progress }, row) => {
    // Each bar is 28 lower and 16 further in on both sides than the one before. The first has a
    // margin of 58 and a length of 410 - 116 = 294, of which 0.78 is coloured, about 229. The grey
    // track is drawn first so that the progress covers it.
    const y = 400 + row * 28;
    const margin = 58 + row * 16;
    const length = RECTANGULAR_WIDTH - 2 * margin;
    return (
      drawLine({ x: margin, y }, { x: margin + length, y }, 15, '#303033') +
      drawLine({ x: margin, y }, { x: margin + length * progress, y }, 15, color)
    );
  });
  return createRectangularFace(BLACK, minuteMarks.join('') + hands + activityBars.join(''));
}

function drawWidgetsFace({ hours, minutes }: ClockTime): string {
  const digitStyle = { y: 52, width: 62, height: 118, strokeWidth: 15, gap: 13 };
  // Only the minutes are padded: 9 hours and 5 minutes give "9:05". The width therefore varies and
  // is measured below with the same style that draws the digits.
  const text = `${hours}:${padTwoDigits(minutes)}`;
  const time = drawDigits(text, {
    ...digitStyle,
    x: (RECTANGULAR_WIDTH - getDigitsWidth(text, digitStyle)) / 2 - 7,
    color: WHITE,
  });
  // The content uses coordinates inside the tile of 170 × 124, whose middle is (85, 62). Steps of
  // 184 and 138 leave gaps of 14 between tiles, and the second column ends at 382, which leaves
  // the same 28 as on the left.
  const drawTile = (column: number, row: number, color: string, content: string) =>
    createTag(
      'g',
      { transform: `translate(${28 + column * 184} ${206 + row * 138})` },
      drawRect(0, 0, 170, 124, 34, color) + content,
    );
  const heart = fillPath(
    'M85 96C60 78 48 66 48 50C48 38 57 30 67 30C75 30 81 34 85 41C89 34 95 30 103 30C113 30 122 38 122 50C122 66 110 78 85 96Z',
    WHITE,
  );
  const ringCenter = { x: 85, y: 62 };
  const stepsRing =
    drawRing(85, 62, 36, 13, '#5E5E62') + drawPath(createArcPath(ringCenter, 36, 0, 260), 13, ACCENT);
  const sunRays = range(8).map((ray) =>
    drawLine(
      getPointOnCircle(ringCenter, 34, ray * 45),
      getPointOnCircle(ringCenter, 43, ray * 45),
      8,
      NIGHT,
    ),
  );
  const sun = drawCircle(85, 62, 22, NIGHT) + sunRays.join('');
  // The bars stand on y = 94 and end at 100 - height, so a height of 66 gives a line from 94 to
  // 34, without its caps.
  const bars = [26, 50, 38, 66, 44].map((height, index) =>
    drawLine({ x: 41 + index * 22, y: 94 }, { x: 41 + index * 22, y: 100 - height }, 11, PALE),
  );
  const tiles =
    drawTile(0, 0, ACCENT, heart) +
    drawTile(1, 0, SLATE, stepsRing) +
    drawTile(0, 1, SLATE, bars.join('')) +
    drawTile(1, 1, YELLOW, sun);
  return createRectangularFace(BLACK, time + tiles);
}

function drawTypeFace(time: ClockTime): string {
  const digitStyle = { x: 56, width: 138, height: 184, strokeWidth: 44, gap: 22, color: NIGHT };
  const hours = drawDigits(padTwoDigits(time.hours), { ...digitStyle, y: 56 });
  const minutes = drawDigits(padTwoDigits(time.minutes), { ...digitStyle, y: 262 });
  // The dot sits in the middle of the first minute digit: 56 + 138 / 2 = 125 and 262 + 184 / 2 =
  // 354. It has to move along if the digit style or position changes.
  return createRectangularFace(PALE, hours + minutes + drawCircle(125, 354, 15, ACCENT));
}

function drawSquareFace(time: ClockTime): string {
  const center = { x: 205, y: 251 };
  const { hourAngle, minuteAngle } = getHandAngles(time);
  const hourMarks = range(12).map((hourMark) => {
    const size = hourMark % 3 === 0 ? 34 : 20;
    const { x, y } = getPointOnRect(center, 148, 194, hourMark * 30);
    // The mark at 0 must be tested first, because 0 % 3 is 0 as well and it would otherwise become
    // white.
    return drawRect(
      x - size / 2,
      y - size / 2,
      size,
      size,
      5,
      hourMark === 0 ? ACCENT : hourMark % 3 === 0 ? WHITE : GRAY,
    );
  });
  // Butt caps end the hands flat, exactly at their length. The accent square drawn last is centred
  // on (205, 251) and covers their inner ends.
  const drawHand = (length: number, angle: number, strokeWidth: number) =>
    drawLine(center, getPointOnCircle(center, length, angle), strokeWidth, WHITE, {
      'stroke-linecap': 'butt',
    });
  return createRectangularFace(
    SLATE,
    hourMarks.join('') +
      drawHand(84, hourAngle, 26) +
      drawHand(126, minuteAngle, 18) +
      drawRect(186, 232, 38, 38, 6, ACCENT),
  );
}

function drawEchoFace(): string {
  // The radii run from 52 to 207 in steps of 31, and the opacity falls from 1 to 0.225.
  const rings = range(6).map((index) =>
    drawRing(ROUND_CENTER.x, ROUND_CENTER.y, 52 + index * 31, 15, ACCENT, { opacity: 1 - index * 0.155 }),
  );
  // The radii 83 and 176 are those of the second and fifth ring, so the dots sit on the rings.
  // Change them together with the ring spacing.
  const hourPoint = getPointOnCircle(ROUND_CENTER, 83, HOUR_ANGLE);
  const minutePoint = getPointOnCircle(ROUND_CENTER, 176, MINUTE_ANGLE);
  const dots =
    drawCircle(ROUND_CENTER.x, ROUND_CENTER.y, 26, WHITE) +
    drawCircle(hourPoint.x, hourPoint.y, 25, WHITE) +
    drawCircle(minutePoint.x, minutePoint.y, 18, WHITE);
  return createRoundFace(BLACK, rings.join('') + dots);
}

function drawRadioFace(): string {
  // Every sixth mark is tall, at x = 53, 143, 233, 323 and 413. The hour numbers are centred above
  // the middle three, hence their start of 143 and step of 90.
  const scaleMarks = range(25).map((index) => {
    const x = 53 + index * 15;
    const isTall = index % 6 === 0;
    return drawLine({ x, y: 192 }, { x, y: isTall ? 152 : 170 }, isTall ? 7 : 4, NIGHT);
  });
  const hourNumbers = ['9', '10', '11'].map((hour, index) => {
    const digitStyle = { y: 92, width: 24, height: 42, strokeWidth: 7, gap: 6 };
    return drawDigits(hour, {
      ...digitStyle,
      x: 143 + index * 90 - getDigitsWidth(hour, digitStyle) / 2,
      color: NIGHT,
    });
  });
  // The needle is centred on x = 246, 13 to the right of the "10" at 233. Its place and the
  // numbers are fixed, so a different sample time does not change them.
  const needle = drawRect(240, 144, 12, 76, 6, ACCENT);
  // One index runs over 8 rows of 15 dots, with the remainder as column and the quotient as row.
  // Dots whose centre is 204 or more from the middle are dropped by returning an empty list, so
  // the lowest row keeps 5.
  const grille = range(8 * 15).flatMap((index) => {
    const x = 233 + ((index % 15) - 7) * 25;
    const y = 250 + Math.floor(index / 15) * 25;
    return Math.hypot(x - ROUND_CENTER.x, y - ROUND_CENTER.y) < 204 ? [drawCircle(x, y, 7.5, NIGHT)] : [];
  });
  return createRoundFace(YELLOW, scaleMarks.join('') + hourNumbers.join('') + needle + grille.join(''));
}

function drawMonoFace(): string {
  const digitStyle = { width: 44, height: 74, strokeWidth: 13, gap: 9, color: NIGHT };
  // Only "12" needs measuring; a single digit is 44 wide, so 211 centres the "6" on 233. The "3"
  // ends 42 from the right edge, as far as the "9" starts from the left.
  const numerals = [
    drawDigits('12', { ...digitStyle, x: 233 - getDigitsWidth('12', digitStyle) / 2, y: 40 }),
    drawDigits('3', { ...digitStyle, x: 380, y: 196 }),
    drawDigits('6', { ...digitStyle, x: 211, y: 352 }),
    drawDigits('9', { ...digitStyle, x: 42, y: 196 }),
  ];
  // Hours divisible by 3 are left out because the numerals stand there, which leaves eight marks.
  const hourMarks = range(12)
    .filter((hour) => hour % 3 > 0)
    .map((hour) =>
      drawLine(
        getPointOnCircle(ROUND_CENTER, 176, hour * 30),
        getPointOnCircle(ROUND_CENTER, 196, hour * 30),
        9,
        GRAY,
      ),
    );
  const hands =
    drawLine(ROUND_CENTER, getPointOnCircle(ROUND_CENTER, 92, HOUR_ANGLE), 22, NIGHT) +
    drawLine(ROUND_CENTER, getPointOnCircle(ROUND_CENTER, 150, MINUTE_ANGLE), 14, NIGHT) +
    drawCircle(ROUND_CENTER.x, ROUND_CENTER.y, 20, NIGHT) +
    drawCircle(ROUND_CENTER.x, ROUND_CENTER.y, 7, PALE);
  return createRoundFace(PALE, numerals.join('') + hourMarks.join('') + hands);
}

/** Draws an empty slot for a watch face. */
function drawEmptyFace(): string {
  // The round caps add 4 at both ends of each dash, so the 2 long dashes appear 10 long with gaps
  // of 12.
  const outline = { stroke: GRAY, 'stroke-width': 8, 'stroke-dasharray': '2 20', 'stroke-linecap': 'round' };
  return createSvg(
    RECTANGULAR_WIDTH,
    RECTANGULAR_HEIGHT,
    drawRect(12, 12, RECTANGULAR_WIDTH - 24, RECTANGULAR_HEIGHT - 24, 88, 'none', outline),
  );
}

function createRectangularFace(background: string, content: string): string {
  return createSvg(
    RECTANGULAR_WIDTH,
    RECTANGULAR_HEIGHT,
    drawRect(0, 0, RECTANGULAR_WIDTH, RECTANGULAR_HEIGHT, 0, background) + content,
  );
}

function createRoundFace(background: string, content: string): string {
  return createSvg(ROUND_SIZE, ROUND_SIZE, drawRect(0, 0, ROUND_SIZE, ROUND_SIZE, 0, background) + content);
}

/** Returns the point where a line from the centre in this direction crosses the edge of a rectangle. */
function getPointOnRect({ x, y }: Point, halfWidth: number, halfHeight: number, angle: number): Point {
  // With a direction of length 1, each quotient is the distance to one pair of sides, and the
  // smaller one is the side met first. For 148 × 194 and a direction of (0.5, 0.866) these are 296
  // and 224, so the point is on a horizontal side. A zero component gives Infinity, which Math.min
  // passes over.
  const direction = getPointOnCircle({ x: 0, y: 0 }, 1, angle);
  const distance = Math.min(halfWidth / Math.abs(direction.x), halfHeight / Math.abs(direction.y));
  return { x: x + direction.x * distance, y: y + direction.y * distance };
}

/** The four watch faces that every rectangular watch has, in their order on the watch. */
export const builtInFaces = [drawActivityFace, drawWidgetsFace, drawTypeFace, drawSquareFace];

export default {
  // The wrappers are needed because a drawing is called with the theme, which would otherwise
  // arrive as the time.
  faceActivity: () => drawActivityFace(SAMPLE_TIME),
  faceWidgets: () => drawWidgetsFace(SAMPLE_TIME),
  faceType: () => drawTypeFace(SAMPLE_TIME),
  faceSquare: () => drawSquareFace(SAMPLE_TIME),
  faceEmpty: drawEmptyFace,
  faceEcho: drawEchoFace,
  faceRadio: drawRadioFace,
  faceMono: drawMonoFace,
} satisfies Drawings;
