/*
 * Draws the pictures for empty screens in two ways. Those made by `createIllustration` share one
 * size and one disc and supply only the content on it; the sleep, quick card and watch pictures
 * build their own SVG because their size or background differs. Within a picture, the order of the
 * joined strings is the order of painting, and several drawings use it to hide the ends of lines
 * under a later shape.
 */
import { getColor, type Theme } from '../colors';
import { createSvg } from '../createSvg';
import type { Drawing, Drawings } from '../getDrawing';
import {
  createArcPath,
  drawCircle,
  drawLine,
  drawPath,
  drawRect,
  drawRing,
  fillPath,
  getPointOnCircle,
  range,
} from '../svgParts/shapes';

/**
 * Illustrations for empty lists and searches without a result. Each is a simple object on a grey disc, with one part in
 * the accent colour.
 */

interface IllustrationColors {
  background: string;
  card: string;
  foreground: string;
  muted: string;
  accent: string;
}

const SIZE = 74;
const CENTER = { x: SIZE / 2, y: SIZE / 2 };

/**
 * Some colours differ from those of the same name in `COLORS`. In the dark theme, `card` there is
 * #303033, which is the colour of the disc here, so a card would disappear on it.
 */
const getColors = (theme: Theme): IllustrationColors => ({
  background: theme === 'light' ? '#D3D2D7' : '#303033',
  card: theme === 'light' ? '#FFFFFF' : '#5E5E62',
  foreground: getColor(theme, 'foreground'),
  muted: theme === 'light' ? '#ABABAF' : '#919094',
  accent: getColor(theme, 'accent'),
});

/**
 * Called while the module loads, so it has to stand above the illustrations. The colours are
 * looked up later, on each call with a theme.
 */
const createIllustration =
  (drawContent: (colors: IllustrationColors) => string): Drawing =>
  (theme) => {
    const colors = getColors(theme);
    return createSvg(
      SIZE,
      SIZE,
      drawCircle(CENTER.x, CENTER.y, SIZE / 2, colors.background) + drawContent(colors),
    );
  };

const drawEmptySearch = createIllustration(({ card, foreground, accent }) => {
  // The cross is centred on 33, 32, the centre of the lens, so the two have to move together.
  const cross =
    drawLine({ x: 29, y: 28 }, { x: 37, y: 36 }, 2.6, accent) +
    drawLine({ x: 37, y: 28 }, { x: 29, y: 36 }, 2.6, accent);
  return (
    drawLine({ x: 45, y: 44 }, { x: 54, y: 53 }, 5.5, foreground) +
    drawCircle(33, 32, 15, card, { stroke: foreground, 'stroke-width': 3 }) +
    cross
  );
});

const drawEmptyContacts = createIllustration(({ card, foreground, muted, accent }) => {
  // The tabs cover x 52 to 57 and the card, painted later, ends at 54. This hides 2 units of each
  // tab and lets 3 stick out.
  const tabs = [26, 36, 46].map((y, index) => drawRect(52, y, 5, 7, 2, index === 0 ? accent : muted));
  const person =
    drawCircle(37, 31, 6, foreground) + fillPath('M26 50C26 43 30 40 37 40C44 40 48 43 48 50Z', foreground);
  return tabs.join('') + drawRect(20, 17, 34, 41, 6, card) + person;
});

const drawEmptyReplies = createIllustration(({ card, foreground, muted, accent }) => {
  const backBubble = fillPath('M30 19H52A6 6 0 0 1 58 25V36A6 6 0 0 1 52 42V48L45 42H30Z', muted);
  const frontBubble = fillPath(
    'M22 26H42A6 6 0 0 1 48 32V43A6 6 0 0 1 42 49H29L22 56V49A6 6 0 0 1 16 43V32A6 6 0 0 1 22 26Z',
    card,
  );
  // The dots are 7.5 apart around 32, 37.5, the middle of the front bubble's body, which covers x
  // 16 to 48 and y 26 to 49.
  return (
    backBubble +
    frontBubble +
    drawCircle(24.5, 37.5, 2.4, foreground) +
    drawCircle(32, 37.5, 2.4, accent) +
    drawCircle(39.5, 37.5, 2.4, foreground)
  );
});

const drawEmptyTarget = createIllustration(({ card, foreground, muted, accent }) => {
  const rings =
    drawCircle(35, 39, 20, card) + drawRing(35, 39, 13, 3, muted) + drawCircle(35, 39, 5, foreground);
  // The shaft starts at the centre of the rings and rises at 45 degrees, 17 units right and 17 up.
  // Both strokes of the arrow's end start at its tip, 52, 22.
  const arrow =
    drawLine({ x: 35, y: 39 }, { x: 52, y: 22 }, 2.6, accent) + drawPath('M52 22V15M52 22H59', 2.6, accent);
  return rings + arrow;
});

const drawEmptyAlarms = createIllustration(({ card, foreground, muted, accent }) => {
  const bells = drawPath('M19 25L27 18M55 25L47 18', 6, muted);
  const feet = drawPath('M25 54L22 58M49 54L52 58', 4, foreground);
  // The clock comes after the bells and feet to cover their inner ends. A foot starts about 19.2
  // from the centre, under the clock's outer edge at 20.5, and ends about 24.2 away.
  return (
    bells +
    feet +
    drawCircle(37, 39, 19, card, { stroke: foreground, 'stroke-width': 3 }) +
    drawPath('M37 28V39', 3, foreground) +
    drawPath('M37 39L45 43', 3, accent)
  );
});

const drawEmptyWorldClocks = createIllustration(({ card, foreground, muted, accent }) => {
  const lines = drawPath('M15.5 34H54.5M35 14.5C24 26 24 42 35 53.5M35 14.5C46 26 46 42 35 53.5', 1.8, muted);
  // The ring comes last and covers the ends of the lines, which lie on its radius of 19.5.
  const globe = drawCircle(35, 34, 19.5, card) + lines + drawRing(35, 34, 19.5, 2.6, foreground);
  return globe + drawCircle(51, 50, 11, accent) + drawPath('M51 43.5V50L55.5 52.5', 2.4, '#FFFFFF');
});

const drawEmptyTasks = createIllustration(({ card, foreground, muted, accent }) => {
  // The first row gets a tick and the others a ring. The heights have to match those in `texts`,
  // so that each mark stands beside its line.
  const rows = [33, 42, 51].map((y, index) =>
    index === 0
      ? drawPath(`M25 ${y}L27.5 ${y + 2.5}L32 ${y - 2.5}`, 2.4, accent)
      : drawRing(28.5, y, 2.4, 1.8, muted),
  );
  const texts = [33, 42, 51].map((y) => drawLine({ x: 37, y }, { x: 48, y }, 2.6, muted));
  return (
    drawRect(19, 18, 36, 42, 6, card) +
    drawRect(29, 14, 16, 8, 4, foreground) +
    rows.join('') +
    texts.join('')
  );
});

/** Draws the picture that replaces the round chart of the sleep stages if there is no data. */
function drawEmptySleep(theme: Theme): string {
  const { background, card, muted, accent } = getColors(theme);
  // Two arcs between the same points form the crescent: a long outer one of radius 30 and an inner
  // one of radius 25 back. The points are about 48.4 apart, so the inner radius can't go below
  // 24.2 without SVG enlarging it.
  const moon = fillPath('M66 32A30 30 0 1 0 90 74A25 25 0 0 1 66 32Z', card);
  const stars = drawCircle(82, 40, 3, accent) + drawCircle(95, 54, 2, muted) + drawCircle(76, 54, 1.8, muted);
  return createSvg(120, 120, drawCircle(60, 60, 60, background) + moon + stars);
}

/** Draws an empty slot for a card of the watch. Both themes use the same file. */
function drawEmptyQuickCard(): string {
  const color = '#767579';
  // The dots reach 35 + 1.2 = 36.2 from the centre, just inside the half width of 37.
  const dots = range(28).map((index) => {
    const { x, y } = getPointOnCircle(CENTER, 35, (index * 360) / 28);
    return drawCircle(x, y, 1.2, color);
  });
  return createSvg(
    SIZE,
    SIZE,
    drawCircle(CENTER.x, CENTER.y, 31, color, { opacity: 0.16 }) +
      dots.join('') +
      drawPath('M37 29V45M29 37H45', 2.8, color),
  );
}

/** Draws the picture for a search that found no watch: a watch whose signals get no response. */
function drawEmptyWatches(theme: Theme): string {
  const { background, card, foreground, muted, accent } = getColors(theme);
  const center = { x: 80, y: 80 };
  // Two arcs on each side, each 32 degrees to both sides of its middle, such as 58 to 122. The
  // dash pattern breaks them into small marks 8.6 apart.
  const waves = [50, 64].flatMap((radius) =>
    [90, 270].map((middleAngle) =>
      drawPath(createArcPath(center, radius, middleAngle - 32, middleAngle + 32), 3, muted, {
        'stroke-dasharray': '0.1 8.5',
      }),
    ),
  );
  // The straps reach 10 units under the watch, which is painted over them: the upper one ends at y
  // 58 and the watch starts at 48.
  const straps = drawRect(64, 34, 32, 24, 5, muted) + drawRect(64, 102, 32, 24, 5, muted);
  const watch = drawRect(54, 48, 52, 64, 16, card, { stroke: foreground, 'stroke-width': 3.2 });
  const cross = drawPath('M73 73L87 87M87 73L73 87', 4, accent);
  return createSvg(160, 160, drawCircle(80, 80, 80, background) + waves.join('') + straps + watch + cross);
}

export default {
  emptySearch: drawEmptySearch,
  emptyContacts: drawEmptyContacts,
  emptyReplies: drawEmptyReplies,
  emptyTarget: drawEmptyTarget,
  emptyAlarms: drawEmptyAlarms,
  emptyWorldClocks: drawEmptyWorldClocks,
  emptyTasks: drawEmptyTasks,
  emptySleep: drawEmptySleep,
  emptyQuickCard: drawEmptyQuickCard,
  emptyWatches: drawEmptyWatches,
} satisfies Drawings;
