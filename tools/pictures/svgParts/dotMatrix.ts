/*
 * Draws text as a grid of round dots, seven rows high. `getLitDots` turns the characters into grid
 * positions, and `drawDotText` scales these so that the text fills a given width exactly.
 * `countColumns` has to agree with the column steps in `getLitDots`, because the distance between
 * dots and the height of the text both follow from it.
 */
import { drawCircle, range } from './shapes';

/** The lit dots of each character, row by row from the top. */
const CHARACTER_DOTS: Record<string, string> = {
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

export const ROW_COUNT = 7;

export interface Dot {
  column: number;
  row: number;
}

/** Returns the lit dots of a text. There is one empty column between two characters. */
export function getLitDots(text: string): Dot[] {
  const dots: Dot[] = [];
  let startColumn = 0;
  for (const character of text) {
    // An unknown character gives one empty row, so it draws nothing but still takes up the one
    // column of the gap.
    const rows = (CHARACTER_DOTS[character] ?? '').split(' ');
    rows.forEach((rowDots, row) => {
      for (const column of range(rowDots.length)) {
        if (rowDots[column] === '#') dots.push({ column: startColumn + column, row });
      }
    });
    // Characters differ in width: after "I" the next one starts 4 columns further on, after "A" 6.
    startColumn += (rows[0]?.length ?? 0) + 1;
  }
  return dots;
}

export function countColumns(text: string): number {
  // The first space in a pattern comes right after its first row, so its index is the character's
  // width. The start value of -1 removes the gap after the last character: "A1" has 6 + 6 - 1 = 11
  // columns.
  return [...text].reduce((sum, character) => sum + (CHARACTER_DOTS[character]?.indexOf(' ') ?? 0) + 1, -1);
}

/**
 * Draws a text with dots. Its top left corner is at `x` and `y`. `relativeDotSize` is the diameter of a dot, relative
 * to the distance between two dots.
 */
export function drawDotText(
  text: string,
  x: number,
  y: number,
  width: number,
  color: string,
  relativeDotSize = 0.84,
): string {
  // The outer dots touch the edges, so the width is made up of the steps between columns plus one
  // dot diameter. With 11 columns and a width of 108.4, the distance is 108.4 / 10.84 = 10 and the
  // radius 4.2.
  const dotDistance = width / (countColumns(text) - 1 + relativeDotSize);
  const radius = (dotDistance * relativeDotSize) / 2;
  const getDotCenter = (index: number) => radius + index * dotDistance;
  return getLitDots(text)
    .map(({ column, row }) => drawCircle(x + getDotCenter(column), y + getDotCenter(row), radius, color))
    .join('');
}

/**
 * Must use the same dot distance as `drawDotText`. A distance of 10 gives a height of 10 * 6.84 =
 * 68.4.
 */
export function getDotTextHeight(text: string, width: number, relativeDotSize = 0.84): number {
  return (width / (countColumns(text) - 1 + relativeDotSize)) * (ROW_COUNT - 1 + relativeDotSize);
}
