/*
 * Draws watch faces as SVG. facePicture derives a canvas from the shape of the watch, fills the
 * ground and lets the chosen design add its shapes. Designs return strings that are joined in
 * drawing order, so what comes later covers what comes earlier. Most lengths are fractions of the
 * radius, which lets one design fit both shapes.
 */
import { padTwoDigits } from '../../../src/platform/dates/calendar';
import { handAngles, PICTURE_TIME, type ShownTime } from '../../../tools/pictures/brushes/clock';
import { digits, digitsWidth } from '../../../tools/pictures/brushes/digits';
import {
  arc,
  at,
  box,
  disc,
  line,
  type Point,
  range,
  ring,
  stroke,
} from '../../../tools/pictures/brushes/shapes';
import { svgPage } from '../../../tools/pictures/svgPage';

export interface FaceColours {
  ground: string;
  ink: string;
  accent: string;
}

interface Canvas extends FaceColours {
  width: number;
  height: number;
  centre: Point;
  radius: number;
  time: ShownTime;
}

/**
 * The second hand and the hub come last so that they lie on top of the other two hands. The
 * negative distance gives the second hand a short tail beyond the centre.
 */
function hands({ centre, radius, ink, accent, time }: Canvas): string {
  const { hour, minute, second } = handAngles(time);
  return (
    line(centre, at(centre, radius * 0.5, hour), 18, ink) +
    line(centre, at(centre, radius * 0.78, minute), 12, ink) +
    line(at(centre, -30, second), at(centre, radius * 0.82, second), 4, accent) +
    disc(centre.x, centre.y, 12, accent)
  );
}

const DESIGNS = {
  classic: (canvas: Canvas) => {
    const { centre, radius, ink, accent } = canvas;
    // Twelve marks at steps of 30 degrees fill the circle. Index 0 is the top, the only mark in
    // the accent colour.
    const marks = range(12).map((hour) =>
      line(
        at(centre, radius * 0.86, hour * 30),
        at(centre, radius * 0.98, hour * 30),
        9,
        hour ? ink : accent,
      ),
    );
    return marks.join('') + hands(canvas);
  },
  pilot: (canvas: Canvas) => {
    const { centre, radius, ink, accent } = canvas;
    const look = { width: 30, height: 52, weight: 9, gap: 7, colour: ink };
    const numerals = range(12).map((index) => {
      // Index 0 stands at the top and shows 12; index 3 stands at 90 degrees and shows 3.
      const hour = String(index || 12);
      const { x, y } = at(centre, radius * 0.84, index * 30);
      // The point is the middle of the numeral, but drawing starts at its corner. The width is
      // measured for each numeral because "10" is wider than "9".
      return digits(hour, { ...look, x: x - digitsWidth(hour, look) / 2, y: y - look.height / 2 });
    });
    return numerals.join('') + ring(centre.x, centre.y, radius * 0.62, 3, accent) + hands(canvas);
  },
  digital: ({ centre, ink, accent, time }: Canvas) => {
    const look = { width: 110, height: 150, weight: 30, gap: 20 };
    // Both rows have two digits and share this left edge. The hours reach from 165 to 15 above the
    // centre and the minutes from 15 to 165 below it, which leaves a gap of 30.
    const x = centre.x - digitsWidth('10', look) / 2;
    return (
      digits(padTwoDigits(time.hours), { ...look, x, y: centre.y - 165, colour: ink }) +
      digits(padTwoDigits(time.minutes), { ...look, x, y: centre.y + 15, colour: accent })
    );
  },
  goals: ({ centre, radius, ink, accent, time }: Canvas) => {
    const look = { width: 42, height: 70, weight: 12, gap: 10, colour: ink };
    // Each goal is a faint full ring with a stronger arc on top. The outer arc ends at 250
    // degrees, the inner one at 250 - 80 = 170.
    const arcs = [0.95, 0.76].map((part, index) => {
      const colour = index ? ink : accent;
      return (
        ring(centre.x, centre.y, radius * part, 24, colour, { opacity: 0.25 }) +
        stroke(arc(centre, radius * part, 0, 250 - index * 80), 24, colour)
      );
    });
    const text = `${time.hours}:${padTwoDigits(time.minutes)}`;
    // The hours aren't padded, so "9:05" is narrower than "10:05" and the text has to be measured
    // to be centred.
    const x = centre.x - digitsWidth(text, look) / 2;
    return arcs.join('') + digits(text, { ...look, x, y: centre.y - look.height / 2 });
  },
  stripes: (canvas: Canvas) => {
    const { width, height, accent } = canvas;
    // The stripes start at 0.55, 0.64, 0.73, 0.82 and 0.91 of the height. Each is half a step
    // thick, and the opacity falls from 1 to 0.28.
    const stripes = range(5).map((index) =>
      box(0, height * (0.55 + index * 0.09), width, height * 0.045, 0, accent, { opacity: 1 - index * 0.18 }),
    );
    return stripes.join('') + hands(canvas);
  },
} satisfies Record<string, (canvas: Canvas) => string>;

/**
 * `satisfies` keeps the literal keys of DESIGNS, so a new design becomes part of this type by
 * itself.
 */
export type FaceDesign = keyof typeof DESIGNS;

export function facePicture(
  design: FaceDesign,
  colours: FaceColours,
  isRound: boolean,
  time = PICTURE_TIME,
): string {
  // The radius follows from the width: 466 / 2 - 24 = 209 for round and 410 / 2 - 24 = 181 for
  // square watches, whose greater height stays free above and below.
  const [width, height] = isRound ? [466, 466] : [410, 502];
  const canvas = {
    ...colours,
    width,
    height,
    centre: { x: width / 2, y: height / 2 },
    radius: width / 2 - 24,
    time,
  };
  return svgPage(width, height, box(0, 0, width, height, 0, colours.ground) + DESIGNS[design](canvas));
}
