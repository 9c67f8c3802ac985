import { padTwoDigits } from '../../../src/platform/dates/calendar';
import { handAngles, PICTURE_TIME, type ShownTime } from '../brushes/clock';
import { digits, digitsWidth } from '../brushes/digits';
import { arc, at, box, disc, fill, line, type Point, range, ring, stroke, tag } from '../brushes/shapes';
import type { Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';

/** Previews of the built-in faces, edge to edge: the screens round their corners. */

const WIDE = 410;
const HIGH = 502;
const ROUND = 466;
const MIDDLE: Point = { x: ROUND / 2, y: ROUND / 2 };

const WHITE = '#FFFFFF';
const PALE = '#F2F0F4';
const GREY = '#919094';
const SLATE = '#2C2F34';
const NIGHT = '#1B1B1D';
const BLACK = '#000000';
const ACCENT = '#FB471F';
const YELLOW = '#FFC700';

const { hour: HOUR_ANGLE, minute: MINUTE_ANGLE } = handAngles(PICTURE_TIME);

function faceActivity(time: ShownTime): string {
  const centre = { x: 205, y: 200 };
  const { hour, minute, second } = handAngles(time);
  const marks = range(60).map((mark) => {
    const onHour = mark % 5 === 0;
    const [inner, outer] = [at(centre, onHour ? 142 : 156, mark * 6), at(centre, 164, mark * 6)];
    return line(inner, outer, onHour ? 7 : 3, onHour ? WHITE : '#5E5E62');
  });
  const hands =
    line(centre, at(centre, 82, hour), 15, WHITE) +
    line(centre, at(centre, 126, minute), 11, WHITE) +
    line(at(centre, -30, second), at(centre, 134, second), 4, ACCENT) +
    disc(centre.x, centre.y, 11, ACCENT);
  const activity = [
    { colour: ACCENT, done: 0.78 },
    { colour: YELLOW, done: 0.55 },
    { colour: WHITE, done: 0.9 },
  ].map(({ colour, done }, row) => {
    const y = 400 + row * 28;
    const inset = 58 + row * 16;
    const length = WIDE - 2 * inset;
    return (
      line({ x: inset, y }, { x: inset + length, y }, 15, '#303033') +
      line({ x: inset, y }, { x: inset + length * done, y }, 15, colour)
    );
  });
  return upright(BLACK, marks.join('') + hands + activity.join(''));
}

function faceWidgets({ hours, minutes }: ShownTime): string {
  const look = { y: 52, width: 62, height: 118, weight: 15, gap: 13 };
  const text = `${hours}:${padTwoDigits(minutes)}`;
  const time = digits(text, { ...look, x: (WIDE - digitsWidth(text, look)) / 2 - 7, colour: WHITE });
  const tile = (column: number, row: number, colour: string, content: string) =>
    tag(
      'g',
      { transform: `translate(${28 + column * 184} ${206 + row * 138})` },
      box(0, 0, 170, 124, 34, colour) + content,
    );
  const heart = fill(
    'M85 96C60 78 48 66 48 50C48 38 57 30 67 30C75 30 81 34 85 41C89 34 95 30 103 30C113 30 122 38 122 50C122 66 110 78 85 96Z',
    WHITE,
  );
  const goal = { x: 85, y: 62 };
  const steps = ring(85, 62, 36, 13, '#5E5E62') + stroke(arc(goal, 36, 0, 260), 13, ACCENT);
  const beams = range(8).map((beam) => line(at(goal, 34, beam * 45), at(goal, 43, beam * 45), 8, NIGHT));
  const sun = disc(85, 62, 22, NIGHT) + beams.join('');
  const bars = [26, 50, 38, 66, 44].map((height, index) =>
    line({ x: 41 + index * 22, y: 94 }, { x: 41 + index * 22, y: 100 - height }, 11, PALE),
  );
  const tiles =
    tile(0, 0, ACCENT, heart) +
    tile(1, 0, SLATE, steps) +
    tile(0, 1, SLATE, bars.join('')) +
    tile(1, 1, YELLOW, sun);
  return upright(BLACK, time + tiles);
}

function faceType(time: ShownTime): string {
  const look = { x: 56, width: 138, height: 184, weight: 44, gap: 22, colour: NIGHT };
  const hours = digits(padTwoDigits(time.hours), { ...look, y: 56 });
  const minutes = digits(padTwoDigits(time.minutes), { ...look, y: 262 });
  return upright(PALE, hours + minutes + disc(125, 354, 15, ACCENT));
}

function faceSquare(time: ShownTime): string {
  const centre = { x: 205, y: 251 };
  const { hour, minute } = handAngles(time);
  const marks = range(12).map((mark) => {
    const side = mark % 3 === 0 ? 34 : 20;
    const { x, y } = onSquare(centre, 148, 194, mark * 30);
    return box(
      x - side / 2,
      y - side / 2,
      side,
      side,
      5,
      mark === 0 ? ACCENT : mark % 3 === 0 ? WHITE : GREY,
    );
  });
  const hand = (length: number, angle: number, weight: number) =>
    line(centre, at(centre, length, angle), weight, WHITE, { 'stroke-linecap': 'butt' });
  return upright(
    SLATE,
    marks.join('') + hand(84, hour, 26) + hand(126, minute, 18) + box(186, 232, 38, 38, 6, ACCENT),
  );
}

function faceEcho(): string {
  const rings = range(6).map((index) =>
    ring(MIDDLE.x, MIDDLE.y, 52 + index * 31, 15, ACCENT, { opacity: 1 - index * 0.155 }),
  );
  const hour = at(MIDDLE, 83, HOUR_ANGLE);
  const minute = at(MIDDLE, 176, MINUTE_ANGLE);
  const spots =
    disc(MIDDLE.x, MIDDLE.y, 26, WHITE) +
    disc(hour.x, hour.y, 25, WHITE) +
    disc(minute.x, minute.y, 18, WHITE);
  return round(BLACK, rings.join('') + spots);
}

function faceRadio(): string {
  const scale = range(25).map((index) => {
    const x = 53 + index * 15;
    const tall = index % 6 === 0;
    return line({ x, y: 192 }, { x, y: tall ? 152 : 170 }, tall ? 7 : 4, NIGHT);
  });
  const hours = ['9', '10', '11'].map((hour, index) => {
    const look = { y: 92, width: 24, height: 42, weight: 7, gap: 6 };
    return digits(hour, { ...look, x: 143 + index * 90 - digitsWidth(hour, look) / 2, colour: NIGHT });
  });
  const needle = box(240, 144, 12, 76, 6, ACCENT);
  const grille = range(8 * 15).flatMap((index) => {
    const x = 233 + ((index % 15) - 7) * 25;
    const y = 250 + Math.floor(index / 15) * 25;
    return Math.hypot(x - MIDDLE.x, y - MIDDLE.y) < 204 ? [disc(x, y, 7.5, NIGHT)] : [];
  });
  return round(YELLOW, scale.join('') + hours.join('') + needle + grille.join(''));
}

function faceMono(): string {
  const look = { width: 44, height: 74, weight: 13, gap: 9, colour: NIGHT };
  const numerals = [
    digits('12', { ...look, x: 233 - digitsWidth('12', look) / 2, y: 40 }),
    digits('3', { ...look, x: 380, y: 196 }),
    digits('6', { ...look, x: 211, y: 352 }),
    digits('9', { ...look, x: 42, y: 196 }),
  ];
  const marks = range(12)
    .filter((hour) => hour % 3 > 0)
    .map((hour) => line(at(MIDDLE, 176, hour * 30), at(MIDDLE, 196, hour * 30), 9, GREY));
  const hands =
    line(MIDDLE, at(MIDDLE, 92, HOUR_ANGLE), 22, NIGHT) +
    line(MIDDLE, at(MIDDLE, 150, MINUTE_ANGLE), 14, NIGHT) +
    disc(MIDDLE.x, MIDDLE.y, 20, NIGHT) +
    disc(MIDDLE.x, MIDDLE.y, 7, PALE);
  return round(PALE, numerals.join('') + marks.join('') + hands);
}

/** A place without a face. */
function faceEmpty(): string {
  const outline = { stroke: GREY, 'stroke-width': 8, 'stroke-dasharray': '2 20', 'stroke-linecap': 'round' };
  return svgPage(WIDE, HIGH, box(12, 12, WIDE - 24, HIGH - 24, 88, 'none', outline));
}

function upright(ground: string, content: string): string {
  return svgPage(WIDE, HIGH, box(0, 0, WIDE, HIGH, 0, ground) + content);
}

function round(ground: string, content: string): string {
  return svgPage(ROUND, ROUND, box(0, 0, ROUND, ROUND, 0, ground) + content);
}

/** Where the hour's direction meets an upright rectangle around the centre. */
function onSquare({ x, y }: Point, halfWidth: number, halfHeight: number, angle: number): Point {
  const way = at({ x: 0, y: 0 }, 1, angle);
  const reach = Math.min(halfWidth / Math.abs(way.x), halfHeight / Math.abs(way.y));
  return { x: x + way.x * reach, y: y + way.y * reach };
}

/** The four that every upright watch has, in their places. */
export const builtInFaces = [faceActivity, faceWidgets, faceType, faceSquare];

export default {
  faceActivity: () => faceActivity(PICTURE_TIME),
  faceWidgets: () => faceWidgets(PICTURE_TIME),
  faceType: () => faceType(PICTURE_TIME),
  faceSquare: () => faceSquare(PICTURE_TIME),
  faceEmpty,
  faceEcho,
  faceRadio,
  faceMono,
} satisfies Drawings;
