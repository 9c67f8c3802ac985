/*
 * Draws a watch face as an SVG image. `renderFaceSvg` chooses the size for the shape of the watch,
 * paints the background and lets the renderer of the design draw over it. The renderers share one
 * canvas, which holds the colours, the measures and the time. Later shapes cover earlier ones, so
 * the order in which the strings are joined matters.
 */
import { padTwoDigits } from '../../../src/platform/dates/calendar';
import { createSvg } from '../../../tools/pictures/createSvg';
import { type ClockTime, getHandAngles, SAMPLE_TIME } from '../../../tools/pictures/svgParts/clock';
import { drawDigits, getDigitsWidth } from '../../../tools/pictures/svgParts/digits';
import {
  createArcPath,
  drawCircle,
  drawLine,
  drawPath,
  drawRect,
  drawRing,
  getPointOnCircle,
  type Point,
  range,
} from '../../../tools/pictures/svgParts/shapes';

export interface FaceColors {
  background: string;
  foreground: string;
  accent: string;
}

/**
 * What a renderer needs to draw. Lengths are in the units of the SVG image, and most are fractions
 * of the radius so that they fit both shapes.
 */
interface Canvas extends FaceColors {
  width: number;
  height: number;
  center: Point;
  radius: number;
  time: ClockTime;
}

/**
 * Draws the hour, minute and second hands in this order, and the cap last, so that it covers the
 * place where they meet. The negative radius lets the second hand begin 30 units behind the
 * centre.
 */
function drawHands({ center, radius, foreground, accent, time }: Canvas): string {
  const { hourAngle, minuteAngle, secondAngle } = getHandAngles(time);
  return (
    drawLine(center, getPointOnCircle(center, radius * 0.5, hourAngle), 18, foreground) +
    drawLine(center, getPointOnCircle(center, radius * 0.78, minuteAngle), 12, foreground) +
    drawLine(
      getPointOnCircle(center, -30, secondAngle),
      getPointOnCircle(center, radius * 0.82, secondAngle),
      4,
      accent,
    ) +
    drawCircle(center.x, center.y, 12, accent)
  );
}

const DESIGN_RENDERERS = {
  classic: (canvas: Canvas) => {
    const { center, radius, foreground, accent } = canvas;
    // One mark every 30 degrees. Only the first, at 12 o'clock, has the accent colour.
    const hourMarks = range(12).map((hour) =>
      drawLine(
        getPointOnCircle(center, radius * 0.86, hour * 30),
        getPointOnCircle(center, radius * 0.98, hour * 30),
        9,
        hour ? foreground : accent,
      ),
    );
    return hourMarks.join('') + drawHands(canvas);
  },
  pilot: (canvas: Canvas) => {
    const { center, radius, foreground, accent } = canvas;
    const digitStyle = { width: 30, height: 52, strokeWidth: 9, gap: 7, color: foreground };
    const numerals = range(12).map((index) => {
      // Index 0 is the top of the dial, where 12 stands.
      const hour = String(index || 12);
      const { x, y } = getPointOnCircle(center, radius * 0.84, index * 30);
      return drawDigits(hour, {
        ...digitStyle,
        x: x - getDigitsWidth(hour, digitStyle) / 2,
        y: y - digitStyle.height / 2,
      });
    });
    return numerals.join('') + drawRing(center.x, center.y, radius * 0.62, 3, accent) + drawHands(canvas);
  },
  digital: ({ center, foreground, accent, time }: Canvas) => {
    const digitStyle = { width: 110, height: 150, strokeWidth: 30, gap: 20 };
    // Both rows have two digits, so one width serves for both. Each is 150 high, and they leave 15
    // free above and below the centre.
    const x = center.x - getDigitsWidth('10', digitStyle) / 2;
    return (
      drawDigits(padTwoDigits(time.hours), { ...digitStyle, x, y: center.y - 165, color: foreground }) +
      drawDigits(padTwoDigits(time.minutes), { ...digitStyle, x, y: center.y + 15, color: accent })
    );
  },
  goals: ({ center, radius, foreground, accent, time }: Canvas) => {
    const digitStyle = { width: 42, height: 70, strokeWidth: 12, gap: 10, color: foreground };
    // Each arc lies on a faint full ring of its own colour. The outer one spans 250 degrees, the
    // inner one 250 - 80 = 170.
    const arcs = [0.95, 0.76].map((radiusFraction, index) => {
      const color = index ? foreground : accent;
      return (
        drawRing(center.x, center.y, radius * radiusFraction, 24, color, { opacity: 0.25 }) +
        drawPath(createArcPath(center, radius * radiusFraction, 0, 250 - index * 80), 24, color)
      );
    });
    // The hour isn't padded, so the text may have three or four digits. Its width is therefore
    // measured each time.
    const text = `${time.hours}:${padTwoDigits(time.minutes)}`;
    const x = center.x - getDigitsWidth(text, digitStyle) / 2;
    return arcs.join('') + drawDigits(text, { ...digitStyle, x, y: center.y - digitStyle.height / 2 });
  },
  stripes: (canvas: Canvas) => {
    const { width, height, accent } = canvas;
    // The stripes begin at 55, 64, 73, 82 and 91 % of the height, with gaps as high as the
    // stripes. Their opacity falls from 1 to 0.28.
    const stripes = range(5).map((index) =>
      drawRect(0, height * (0.55 + index * 0.09), width, height * 0.045, 0, accent, {
        opacity: 1 - index * 0.18,
      }),
    );
    return stripes.join('') + drawHands(canvas);
  },
} satisfies Record<string, (canvas: Canvas) => string>;

/**
 * Derived from the renderers, so a new one is a valid design at once. `satisfies` checks them
 * without losing their names.
 */
export type FaceDesign = keyof typeof DESIGN_RENDERERS;

export function renderFaceSvg(
  design: FaceDesign,
  colors: FaceColors,
  isRound: boolean,
  time = SAMPLE_TIME,
): string {
  // The radius follows from the width, less a margin of 24: 209 for the round shape and 181 for
  // the other, whose width is the shorter side.
  const [width, height] = isRound ? [466, 466] : [410, 502];
  const canvas = {
    ...colors,
    width,
    height,
    center: { x: width / 2, y: height / 2 },
    radius: width / 2 - 24,
    time,
  };
  return createSvg(
    width,
    height,
    drawRect(0, 0, width, height, 0, colors.background) + DESIGN_RENDERERS[design](canvas),
  );
}
