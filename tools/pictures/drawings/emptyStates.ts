import { arc, at, box, disc, fill, line, range, ring, stroke } from '../brushes/shapes';
import type { Drawing, Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';
import { colourIn, type Theme } from '../tones';

/** What an empty list or result shows: a plain thing on a soft disc, with one spot of the accent colour. */

interface Tones {
  ground: string;
  card: string;
  ink: string;
  quiet: string;
  accent: string;
}

const SIDE = 74;
const MIDDLE = { x: SIDE / 2, y: SIDE / 2 };

const tones = (theme: Theme): Tones => ({
  ground: theme === 'light' ? '#D3D2D7' : '#303033',
  card: theme === 'light' ? '#FFFFFF' : '#5E5E62',
  ink: colourIn(theme, 'ink'),
  quiet: theme === 'light' ? '#ABABAF' : '#919094',
  accent: colourIn(theme, 'accent'),
});

const onDisc =
  (thing: (colours: Tones) => string): Drawing =>
  (theme) => {
    const colours = tones(theme);
    return svgPage(SIDE, SIDE, disc(MIDDLE.x, MIDDLE.y, SIDE / 2, colours.ground) + thing(colours));
  };

const emptySearch = onDisc(({ card, ink, accent }) => {
  const cross =
    line({ x: 29, y: 28 }, { x: 37, y: 36 }, 2.6, accent) +
    line({ x: 37, y: 28 }, { x: 29, y: 36 }, 2.6, accent);
  return (
    line({ x: 45, y: 44 }, { x: 54, y: 53 }, 5.5, ink) +
    disc(33, 32, 15, card, { stroke: ink, 'stroke-width': 3 }) +
    cross
  );
});

const emptyContacts = onDisc(({ card, ink, quiet, accent }) => {
  const tabs = [26, 36, 46].map((y, index) => box(52, y, 5, 7, 2, index === 0 ? accent : quiet));
  const person = disc(37, 31, 6, ink) + fill('M26 50C26 43 30 40 37 40C44 40 48 43 48 50Z', ink);
  return tabs.join('') + box(20, 17, 34, 41, 6, card) + person;
});

const emptyReplies = onDisc(({ card, ink, quiet, accent }) => {
  const behind = fill('M30 19H52A6 6 0 0 1 58 25V36A6 6 0 0 1 52 42V48L45 42H30Z', quiet);
  const front = fill(
    'M22 26H42A6 6 0 0 1 48 32V43A6 6 0 0 1 42 49H29L22 56V49A6 6 0 0 1 16 43V32A6 6 0 0 1 22 26Z',
    card,
  );
  return (
    behind + front + disc(24.5, 37.5, 2.4, ink) + disc(32, 37.5, 2.4, accent) + disc(39.5, 37.5, 2.4, ink)
  );
});

const emptyTarget = onDisc(({ card, ink, quiet, accent }) => {
  const rings = disc(35, 39, 20, card) + ring(35, 39, 13, 3, quiet) + disc(35, 39, 5, ink);
  const arrow =
    line({ x: 35, y: 39 }, { x: 52, y: 22 }, 2.6, accent) + stroke('M52 22V15M52 22H59', 2.6, accent);
  return rings + arrow;
});

const emptyAlarms = onDisc(({ card, ink, quiet, accent }) => {
  const bells = stroke('M19 25L27 18M55 25L47 18', 6, quiet);
  const feet = stroke('M25 54L22 58M49 54L52 58', 4, ink);
  return (
    bells +
    feet +
    disc(37, 39, 19, card, { stroke: ink, 'stroke-width': 3 }) +
    stroke('M37 28V39', 3, ink) +
    stroke('M37 39L45 43', 3, accent)
  );
});

const emptyWorldClocks = onDisc(({ card, ink, quiet, accent }) => {
  const lines = stroke('M15.5 34H54.5M35 14.5C24 26 24 42 35 53.5M35 14.5C46 26 46 42 35 53.5', 1.8, quiet);
  const globe = disc(35, 34, 19.5, card) + lines + ring(35, 34, 19.5, 2.6, ink);
  return globe + disc(51, 50, 11, accent) + stroke('M51 43.5V50L55.5 52.5', 2.4, '#FFFFFF');
});

const emptyTasks = onDisc(({ card, ink, quiet, accent }) => {
  const rows = [33, 42, 51].map((y, index) =>
    index === 0
      ? stroke(`M25 ${y}L27.5 ${y + 2.5}L32 ${y - 2.5}`, 2.4, accent)
      : ring(28.5, y, 2.4, 1.8, quiet),
  );
  const texts = [33, 42, 51].map((y) => line({ x: 37, y }, { x: 48, y }, 2.6, quiet));
  return box(19, 18, 36, 42, 6, card) + box(29, 14, 16, 8, 4, ink) + rows.join('') + texts.join('');
});

/** Takes the place of the round chart of the sleep stages. */
function emptySleep(theme: Theme): string {
  const { ground, card, quiet, accent } = tones(theme);
  const moon = fill('M66 32A30 30 0 1 0 90 74A25 25 0 0 1 66 32Z', card);
  const stars = disc(82, 40, 3, accent) + disc(95, 54, 2, quiet) + disc(76, 54, 1.8, quiet);
  return svgPage(120, 120, disc(60, 60, 60, ground) + moon + stars);
}

/** A free place of a quick-card page, the same file in both themes. */
function emptyQuickCard(): string {
  const colour = '#767579';
  const dots = range(28).map((index) => {
    const { x, y } = at(MIDDLE, 35, (index * 360) / 28);
    return disc(x, y, 1.2, colour);
  });
  return svgPage(
    SIDE,
    SIDE,
    disc(MIDDLE.x, MIDDLE.y, 31, colour, { opacity: 0.16 }) +
      dots.join('') +
      stroke('M37 29V45M29 37H45', 2.8, colour),
  );
}

/** A scan that heard nothing: signals that nobody answers. */
function emptyWatches(theme: Theme): string {
  const { ground, card, ink, quiet, accent } = tones(theme);
  const centre = { x: 80, y: 80 };
  const waves = [50, 64].flatMap((radius) =>
    [90, 270].map((side) =>
      stroke(arc(centre, radius, side - 32, side + 32), 3, quiet, { 'stroke-dasharray': '0.1 8.5' }),
    ),
  );
  const straps = box(64, 34, 32, 24, 5, quiet) + box(64, 102, 32, 24, 5, quiet);
  const watch = box(54, 48, 52, 64, 16, card, { stroke: ink, 'stroke-width': 3.2 });
  const cross = stroke('M73 73L87 87M87 73L73 87', 4, accent);
  return svgPage(160, 160, disc(80, 80, 80, ground) + waves.join('') + straps + watch + cross);
}

export default {
  emptySearch,
  emptyContacts,
  emptyReplies,
  emptyTarget,
  emptyAlarms,
  emptyWorldClocks,
  emptyTasks,
  emptySleep,
  emptyQuickCard,
  emptyWatches,
} satisfies Drawings;
