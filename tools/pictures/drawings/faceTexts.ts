import { createSvg } from '../createSvg';
import type { Drawings } from '../getDrawing';
import { type DigitStyle, drawDigits, getDigitsWidth } from '../svgParts/digits';
import { drawDotText, getDotTextHeight } from '../svgParts/dotMatrix';

/**
 * The styles for the text on a custom watch face. Each is drawn at its size on the large preview. The normal pictures
 * are white, so that the screens can tint them. Those for the selected style have an accent colour.
 */

const WHITE = '#FFFFFF';
const ACCENT = '#FB471F';

/** Date and time as texts, in the format of the watch. */
export interface FaceDateTime {
  hours: string;
  minutes: string;
  weekday: string;
  day: string;
}
const SAMPLE_DATE_TIME: FaceDateTime = { hours: '10', minutes: '09', weekday: 'TUE', day: '12' };
const formatDate = ({ weekday, day }: FaceDateTime) => `${weekday} ${day}`;

type Accent = typeof WHITE | typeof ACCENT;
type Size = [width: number, height: number];
type DrawTextBlock = (size: Size, accent: Accent, dateTime: FaceDateTime) => string;

/** Draws bold hours above bold minutes, with the date in dots below. */
const drawStackedBoldTime: DrawTextBlock = ([width, height], accent, dateTime) => {
  const date = formatDate(dateTime);
  const dateHeight = getDotTextHeight(date, width);
  const rowHeight = (height - dateHeight - 2 * 9) / 2;
  const digitStyle = { x: 0, width: (width - 8) / 2, height: rowHeight, strokeWidth: width * 0.13, gap: 8 };
  const hours = drawDigits(dateTime.hours, { ...digitStyle, y: 0, color: WHITE });
  const minutes = drawDigits(dateTime.minutes, { ...digitStyle, y: rowHeight + 9, color: accent });
  return createSvg(width, height, hours + minutes + drawDotText(date, 0, height - dateHeight, width, WHITE));
};

/** Draws hours, minutes and the day of the month below each other, in tall thin digits. */
const drawColumn: DrawTextBlock = ([width, height], accent, dateTime) => {
  const gap = 10;
  const rowHeight = (height - 2 * gap) / 3;
  const digitStyle = { width: (width - 12) / 2, height: rowHeight, strokeWidth: 3.6, gap: 12, x: 0 };
  const drawRow = (text: string, index: number, color: string) =>
    drawDigits(text, { ...digitStyle, y: index * (rowHeight + gap), color });
  return createSvg(
    width,
    height,
    drawRow(dateTime.hours, 0, WHITE) +
      drawRow(dateTime.minutes, 1, WHITE) +
      drawRow(dateTime.day, 2, accent),
  );
};

/** Draws only the time. */
const drawTimeOnly: DrawTextBlock = ([width, height], accent, dateTime) => {
  const digitStyle = { y: 0, height, strokeWidth: height * 0.16, gap: width * 0.055 };
  return createSvg(width, height, drawTime(width, digitStyle, accent, dateTime));
};

/** Draws the date in dots above the time. */
const drawDateAboveTime: DrawTextBlock = ([width, height], accent, dateTime) => {
  const date = formatDate(dateTime);
  const dateWidth = width * 0.56;
  const top = getDotTextHeight(date, dateWidth) + height * 0.13;
  const digitStyle = { y: top, height: height - top, strokeWidth: height * 0.055, gap: width * 0.055 };
  return createSvg(
    width,
    height,
    drawDotText(date, 0, 0, dateWidth, accent) + drawTime(width, digitStyle, WHITE, dateTime),
  );
};

/** Draws the time above the date, both in dots. */
const drawDotMatrix: DrawTextBlock = ([width, height], accent, dateTime) => {
  const [time, date] = [`${dateTime.hours}:${dateTime.minutes}`, formatDate(dateTime)];
  const [timeHeight, dateHeight] = [getDotTextHeight(time, width), getDotTextHeight(date, width)];
  const top = (height - timeHeight - 7 - dateHeight) / 2;
  const dateSvg = drawDotText(date, 0, top + timeHeight + 7, width, accent);
  return createSvg(width, height, drawDotText(time, 0, top, width, WHITE) + dateSvg);
};

/** The text styles of the rectangular and the round watch, with their sizes on the preview. */
const RECTANGULAR_STYLES: [[DrawTextBlock, Size], ...[DrawTextBlock, Size][]] = [
  [drawStackedBoldTime, [66, 119]],
  [drawColumn, [62, 140]],
  [drawTimeOnly, [110, 33]],
  [drawDateAboveTime, [101, 59]],
  [drawDotMatrix, [72, 50]],
];
const ROUND_STYLES: [DrawTextBlock, Size][] = [
  [drawStackedBoldTime, [72, 123]],
  [drawColumn, [56, 114]],
  [drawTimeOnly, [123, 47]],
  [drawDateAboveTime, [123, 70]],
];

/** Draws the text on a custom watch face, in one colour and at its size on the preview. */
export function drawFaceText(
  isRound: boolean,
  styleIndex: number,
  color: string,
  dateTime: FaceDateTime,
): string {
  const [drawBlock, size] =
    (isRound ? ROUND_STYLES : RECTANGULAR_STYLES)[styleIndex] ?? RECTANGULAR_STYLES[0];
  return drawBlock(size, WHITE, dateTime).replaceAll(WHITE, color);
}

export default {
  ...createDrawings('textStyle', RECTANGULAR_STYLES),
  ...createDrawings('roundTextStyle', ROUND_STYLES),
} satisfies Drawings;

function createDrawings(namePrefix: string, textStyles: [DrawTextBlock, Size][]): Drawings {
  return Object.fromEntries(
    textStyles.flatMap(([drawBlock, size], index) => [
      [`${namePrefix}${index + 1}`, () => drawBlock(size, WHITE, SAMPLE_DATE_TIME)],
      [`${namePrefix}${index + 1}Selected`, () => drawBlock(size, ACCENT, SAMPLE_DATE_TIME)],
    ]),
  );
}

/** Draws the time over the full width. The colon has the accent colour. */
function drawTime(
  width: number,
  digitStyle: Pick<DigitStyle, 'y' | 'height' | 'strokeWidth' | 'gap'>,
  accent: Accent,
  { hours, minutes }: FaceDateTime,
): string {
  const digitWidth = (width - digitStyle.strokeWidth - 4 * digitStyle.gap) / 4;
  const sizedStyle = { ...digitStyle, width: digitWidth };
  const colonX = getDigitsWidth(hours, sizedStyle) + digitStyle.gap;
  return (
    drawDigits(hours, { ...sizedStyle, x: 0, color: WHITE }) +
    drawDigits(':', { ...sizedStyle, x: colonX, color: accent }) +
    drawDigits(minutes, { ...sizedStyle, x: colonX + digitStyle.gap + digitStyle.strokeWidth, color: WHITE })
  );
}
