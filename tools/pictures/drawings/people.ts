import { box, disc, fill, tag } from '../brushes/shapes';
import type { Drawing, Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';
import { colourIn, type Theme } from '../tones';

/** The two figures of the first-run question; the chosen one stands on the accent colour. */

interface Tones {
  ground: string;
  skin: string;
  shade: string;
  hair: string;
  shirt: string;
}

const boyFigure = ({ skin, shade, hair, shirt }: Tones) =>
  fill('M20 144C20 118 42 107 60 105H84C102 107 124 118 124 144Z', shirt) +
  fill('M60 88H84V106C84 113 60 113 60 106Z', shade) +
  disc(47.5, 69, 5, shade) +
  disc(96.5, 69, 5, shade) +
  box(48, 38, 48, 62, 24, skin) +
  fill(
    'M47 68C41 40 52 28 72 28C94 28 103 42 97 68C96 60 94 56 91 53C76 55 64 53 57 48C52 52 49 58 47 68Z',
    hair,
  );

const girlFigure = ({ skin, shade, hair, shirt }: Tones) =>
  fill(
    'M72 27C50 27 41 43 41 62C41 82 38 94 32 103C46 111 98 111 112 103C106 94 103 82 103 62C103 43 94 27 72 27Z',
    hair,
  ) +
  fill('M26 144C26 120 46 110 62 108H82C98 110 118 120 118 144Z', shirt) +
  fill('M62 88H82V109C82 116 62 116 62 109Z', shade) +
  box(50, 40, 44, 60, 22, skin) +
  fill('M48 70C45 48 55 36 72 36C89 36 99 48 96 70C94 60 88 52 79 46C72 56 58 62 48 70Z', hair);

const chosen = (theme: Theme): Tones => ({
  ground: colourIn(theme, 'accent'),
  skin: '#FFFFFF',
  shade: '#D3D2D7',
  hair: '#1B1B1D',
  shirt: '#2C2F34',
});
const plain = (theme: Theme): Tones =>
  theme === 'light'
    ? { ground: '#D3D2D7', skin: '#F2F0F4', shade: '#C7C6CA', hair: '#767579', shirt: '#919094' }
    : { ground: '#303033', skin: '#919094', shade: '#767579', hair: '#1B1B1D', shirt: '#5E5E62' };

const portrait =
  (figure: (tones: Tones) => string, tones: (theme: Theme) => Tones): Drawing =>
  (theme) => {
    const clip = tag('clipPath', { id: 'disc' }, disc(72, 72, 72, '#000'));
    const inDisc = tag('g', { 'clip-path': 'url(#disc)' }, figure(tones(theme)));
    return svgPage(144, 144, clip + disc(72, 72, 72, tones(theme).ground) + inDisc);
  };

export default {
  boy: portrait(boyFigure, plain),
  boyChosen: portrait(boyFigure, chosen),
  girl: portrait(girlFigure, plain),
  girlChosen: portrait(girlFigure, chosen),
} satisfies Drawings;
