/*
 * Builds four portraits as SVG strings: two figures, each with a neutral and a selected palette.
 * createPortrait pairs a figure with a palette function and returns a function of the theme, so
 * the colours are looked up only when a picture is drawn. The figures are concatenated shapes on a
 * canvas of 144 × 144, where later shapes cover earlier ones, so their order is part of the
 * drawing.
 */
import { getColor, type Theme } from '../colors';
import { createSvg } from '../createSvg';
import type { Drawing, Drawings } from '../getDrawing';
import { createTag, drawCircle, drawRect, fillPath } from '../svgParts/shapes';

/**
 * The two figures for selecting a gender in the first-run guide. The selected one has a background in the accent
 * colour.
 */

interface PortraitColors {
  background: string;
  skin: string;
  shade: string;
  hair: string;
  shirt: string;
}

const drawBoy = ({ skin, shade, hair, shirt }: PortraitColors) =>
  fillPath('M20 144C20 118 42 107 60 105H84C102 107 124 118 124 144Z', shirt) +
  fillPath('M60 88H84V106C84 113 60 113 60 106Z', shade) +
  drawCircle(47.5, 69, 5, shade) +
  drawCircle(96.5, 69, 5, shade) +
  drawRect(48, 38, 48, 62, 24, skin) +
  fillPath(
    'M47 68C41 40 52 28 72 28C94 28 103 42 97 68C96 60 94 56 91 53C76 55 64 53 57 48C52 52 49 58 47 68Z',
    hair,
  );

/**
 * The first path is the hair behind the head and must stay first, so that the shirt, neck and face
 * cover it. The last path is the hair over the forehead.
 */
const drawGirl = ({ skin, shade, hair, shirt }: PortraitColors) =>
  fillPath(
    'M72 27C50 27 41 43 41 62C41 82 38 94 32 103C46 111 98 111 112 103C106 94 103 82 103 62C103 43 94 27 72 27Z',
    hair,
  ) +
  fillPath('M26 144C26 120 46 110 62 108H82C98 110 118 120 118 144Z', shirt) +
  fillPath('M62 88H82V109C82 116 62 116 62 109Z', shade) +
  drawRect(50, 40, 44, 60, 22, skin) +
  fillPath('M48 70C45 48 55 36 72 36C89 36 99 48 96 70C94 60 88 52 79 46C72 56 58 62 48 70Z', hair);

const getSelectedColors = (theme: Theme): PortraitColors => ({
  background: getColor(theme, 'accent'),
  skin: '#FFFFFF',
  shade: '#D3D2D7',
  hair: '#1B1B1D',
  shirt: '#2C2F34',
});
const getDefaultColors = (theme: Theme): PortraitColors =>
  theme === 'light'
    ? { background: '#D3D2D7', skin: '#F2F0F4', shade: '#C7C6CA', hair: '#767579', shirt: '#919094' }
    : { background: '#303033', skin: '#919094', shade: '#767579', hair: '#1B1B1D', shirt: '#5E5E62' };

const createPortrait =
  (drawPerson: (colors: PortraitColors) => string, getColors: (theme: Theme) => PortraitColors): Drawing =>
  (theme) => {
    // The lower corners of the shirt lie outside the background disc, so the figure is cut to the
    // same circle. Clipping uses only the shape, so the black fill is never seen.
    const clipPath = createTag('clipPath', { id: 'disc' }, drawCircle(72, 72, 72, '#000'));
    const clippedPerson = createTag('g', { 'clip-path': 'url(#disc)' }, drawPerson(getColors(theme)));
    return createSvg(
      144,
      144,
      clipPath + drawCircle(72, 72, 72, getColors(theme).background) + clippedPerson,
    );
  };

export default {
  boy: createPortrait(drawBoy, getDefaultColors),
  boyChosen: createPortrait(drawBoy, getSelectedColors),
  girl: createPortrait(drawGirl, getDefaultColors),
  girlChosen: createPortrait(drawGirl, getSelectedColors),
} satisfies Drawings;
