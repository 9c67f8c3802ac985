/*
 * Writes text as a grid of SVG circles, like a dot-matrix display. litDots turns the signs into
 * grid positions, and dotText converts these to coordinates with a pitch derived from the wanted
 * total width. columnsOf has to count columns exactly as litDots advances, or the text would miss
 * that width. dotTextHeight repeats the pitch calculation, so it needs the same width and filled
 * values as the drawing.
 */
import { disc, range } from './shapes';

/** Lit dots of each sign, row by row from the top. */
const SIGNS: Record<string, string> = {
  A: '.###. #...# #...# ##### #...# #...# #...#',
  B: '####. #...# #...# ####. #...# #...# ####.',
  C: '.###. #...# #.... #.... #.... #...# .###.',
  D: '####. #...# #...# #...# #...# #...# ####.',
  E: '##### #.... #.... ####. #.... #.... #####',
  F: '##### #.... #.... ####. #.... #.... #....',
  H: '#...# #...# #...# ##### #...# #...# #...#',
  I: '### .#. .#. .#. .#. .#. ###',
  K: '#...# #..#. #.#.. ##... #.#.. #..#. #...#',
  M: '#...# ##.## #.#.# #.#.# #...# #...# #...#',
  N: '#...# ##..# ##..# #.#.# #..## #..## #...#',
  O: '.###. #...# #...# #...# #...# #...# .###.',
  P: '####. #...# #...# ####. #.... #.... #....',
  Q: '.###. #...# #...# #...# #.#.# #..#. .##.#',
  R: '####. #...# #...# ####. #.#.. #..#. #...#',
  S: '.#### #.... #.... .###. ....# ....# ####.',
  T: '##### ..#.. ..#.. ..#.. ..#.. ..#.. ..#..',
  U: '#...# #...# #...# #...# #...# #...# .###.',
  V: '#...# #...# #...# #...# #...# .#.#. ..#..',
  W: '#...# #...# #...# #.#.# #.#.# ##.## #...#',
  0: '.###. #...# #..## #.#.# ##..# #...# .###.',
  1: '..#.. .##.. ..#.. ..#.. ..#.. ..#.. .###.',
  2: '.###. #...# ....# ...#. ..#.. .#... #####',
  3: '##### ...#. ..#.. ...#. ....# #...# .###.',
  4: '...#. ..##. .#.#. #..#. ##### ...#. ...#.',
  5: '##### #.... ####. ....# ....# #...# .###.',
  6: '..##. .#... #.... ####. #...# #...# .###.',
  7: '##### ....# ...#. ..#.. .#... .#... .#...',
  8: '.###. #...# #...# .###. #...# #...# .###.',
  9: '.###. #...# #...# .#### ....# ...#. .##..',
  ':': '. . # . # . .',
  ' ': '.. .. .. .. .. .. ..',
};

/**
 * Each sign in the table has this many rows; dotTextHeight relies on it.
 */
export const ROWS = 7;

/**
 * A position in the grid, counted from 0 at the top left, not a coordinate in the picture.
 */
export interface Dot {
  column: number;
  row: number;
}

/** The lit dots of a text, letters one column apart. */
export function litDots(text: string): Dot[] {
  const dots: Dot[] = [];
  let start = 0;
  for (const sign of text) {
    // A sign that isn't in the table gives one empty row: it lights nothing and moves the next
    // sign by one column.
    const rows = (SIGNS[sign] ?? '').split(' ');
    rows.forEach((cells, row) => {
      for (const column of range(cells.length)) {
        if (cells[column] === '#') dots.push({ column: start + column, row });
      }
    });
    // Signs differ in width, so the first row decides. In "10" the second digit starts at column 5
    // + 1 = 6.
    start += (rows[0]?.length ?? 0) + 1;
  }
  return dots;
}

export function columnsOf(text: string): number {
  // The first space in a pattern ends its first row, so its index is the sign's width. The initial
  // -1 drops the blank column after the last sign: "10:09" has 4 * 5 + 1 + 4 = 25 columns.
  return [...text].reduce((sum, sign) => sum + (SIGNS[sign]?.indexOf(' ') ?? 0) + 1, -1);
}

/** A text in dots, its ink as wide as `width`; x and y are the ink's top left corner. */
export function dotText(
  text: string,
  x: number,
  y: number,
  width: number,
  colour: string,
  filled = 0.84,
): string {
  // From the first to the last column there are columns - 1 steps plus one dot diameter, which is
  // filled times the pitch. For "10" at width 108.4 the pitch is 108.4 / 10.84 = 10 and the radius
  // 4.2.
  const pitch = width / (columnsOf(text) - 1 + filled);
  const radius = (pitch * filled) / 2;
  // The first centre lies one radius inside, so that the dot's edge touches the given corner.
  const place = (index: number) => radius + index * pitch;
  return litDots(text)
    .map(({ column, row }) => disc(x + place(column), y + place(row), radius, colour))
    .join('');
}

export function dotTextHeight(text: string, width: number, filled = 0.84): number {
  // "10" at width 108.4 is 10 * 6.84 = 68.4 high.
  return (width / (columnsOf(text) - 1 + filled)) * (ROWS - 1 + filled);
}
