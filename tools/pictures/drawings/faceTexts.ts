import { type DigitLook, digits, digitsWidth } from '../brushes/digits';
import { dotText, dotTextHeight } from '../brushes/dotMatrix';
import type { Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';

/**
 * The text blocks that the custom face lays over the user's picture. Each is drawn at its size on the large preview
 * and fills it. The plain ones are white alone, as the screens tint them; a chosen one carries an accent.
 */

const WHITE = '#FFFFFF';
const ACCENT = '#FB471F';

/** What the block tells, in the words of the watch. */
export interface FaceMoment {
  hours: string;
  minutes: string;
  weekday: string;
  day: string;
}
const ON_PICTURES: FaceMoment = { hours: '10', minutes: '09', weekday: 'TUE', day: '12' };
const dateOf = ({ weekday, day }: FaceMoment) => `${weekday} ${day}`;

type Accent = typeof WHITE | typeof ACCENT;
type Size = [width: number, height: number];
type Block = (size: Size, accent: Accent, moment: FaceMoment) => string;

/** Bold hours over bold minutes, the date in dots beneath. */
const stackedBold: Block = ([width, height], accent, moment) => {
  const date = dateOf(moment);
  const dateHeight = dotTextHeight(date, width);
  const rows = (height - dateHeight - 2 * 9) / 2;
  const look = { x: 0, width: (width - 8) / 2, height: rows, weight: width * 0.13, gap: 8 };
  const hours = digits(moment.hours, { ...look, y: 0, colour: WHITE });
  const minutes = digits(moment.minutes, { ...look, y: rows + 9, colour: accent });
  return svgPage(width, height, hours + minutes + dotText(date, 0, height - dateHeight, width, WHITE));
};

/** Hours, minutes and day, light and tall. */
const column: Block = ([width, height], accent, moment) => {
  const gap = 10;
  const rows = (height - 2 * gap) / 3;
  const look = { width: (width - 12) / 2, height: rows, weight: 3.6, gap: 12, x: 0 };
  const row = (text: string, index: number, colour: string) =>
    digits(text, { ...look, y: index * (rows + gap), colour });
  return svgPage(
    width,
    height,
    row(moment.hours, 0, WHITE) + row(moment.minutes, 1, WHITE) + row(moment.day, 2, accent),
  );
};

/** The time alone. */
const singleLine: Block = ([width, height], accent, moment) => {
  const look = { y: 0, height, weight: height * 0.16, gap: width * 0.055 };
  return svgPage(width, height, time(width, look, accent, moment));
};

/** The date in dots over the time. */
const dateOverTime: Block = ([width, height], accent, moment) => {
  const date = dateOf(moment);
  const dateWidth = width * 0.56;
  const top = dotTextHeight(date, dateWidth) + height * 0.13;
  const look = { y: top, height: height - top, weight: height * 0.055, gap: width * 0.055 };
  return svgPage(width, height, dotText(date, 0, 0, dateWidth, accent) + time(width, look, WHITE, moment));
};

/** All in dots. */
const dotsOnly: Block = ([width, height], accent, moment) => {
  const [time, date] = [`${moment.hours}:${moment.minutes}`, dateOf(moment)];
  const [timeHeight, dateHeight] = [dotTextHeight(time, width), dotTextHeight(date, width)];
  const top = (height - timeHeight - 7 - dateHeight) / 2;
  const under = dotText(date, 0, top + timeHeight + 7, width, accent);
  return svgPage(width, height, dotText(time, 0, top, width, WHITE) + under);
};

/** Sizes on the preview of the upright and of the round watch. */
const UPRIGHT: [[Block, Size], ...[Block, Size][]] = [
  [stackedBold, [66, 119]],
  [column, [62, 140]],
  [singleLine, [110, 33]],
  [dateOverTime, [101, 59]],
  [dotsOnly, [72, 50]],
];
const ROUND: [Block, Size][] = [
  [stackedBold, [72, 123]],
  [column, [56, 114]],
  [singleLine, [123, 47]],
  [dateOverTime, [123, 70]],
];

/** The text block of a watch's own picture face, of one colour, at its size on the preview. */
export function faceText(isRound: boolean, style: number, colour: string, moment: FaceMoment): string {
  const [block, size] = (isRound ? ROUND : UPRIGHT)[style] ?? UPRIGHT[0];
  return block(size, WHITE, moment).replaceAll(WHITE, colour);
}

export default { ...named('textStyle', UPRIGHT), ...named('roundTextStyle', ROUND) } satisfies Drawings;

function named(start: string, blocks: [Block, Size][]): Drawings {
  return Object.fromEntries(
    blocks.flatMap(([block, size], index) => [
      [`${start}${index + 1}`, () => block(size, WHITE, ON_PICTURES)],
      [`${start}${index + 1}Selected`, () => block(size, ACCENT, ON_PICTURES)],
    ]),
  );
}

/** Over the whole width; the colon takes the accent. */
function time(
  width: number,
  look: Pick<DigitLook, 'y' | 'height' | 'weight' | 'gap'>,
  accent: Accent,
  { hours, minutes }: FaceMoment,
): string {
  const digit = (width - look.weight - 4 * look.gap) / 4;
  const sized = { ...look, width: digit };
  const middle = digitsWidth(hours, sized) + look.gap;
  return (
    digits(hours, { ...sized, x: 0, colour: WHITE }) +
    digits(':', { ...sized, x: middle, colour: accent }) +
    digits(minutes, { ...sized, x: middle + look.gap + look.weight, colour: WHITE })
  );
}
