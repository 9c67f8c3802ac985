/*
 * Builds the list of watch faces that the cloud offers. Five designs are combined with four
 * palettes for each of two watch models, which makes 40 faces. This happens once, when the module
 * loads, and each ID follows from the positions in the two lists.
 */
import { WatchAppearanceType } from '../../src/device/enumerations';
import type { FaceColors, FaceDesign } from './images/renderFaceSvg';

export type FaceLanguage = 'en-US' | 'zh-CN';

interface TranslatedText {
  'en-US': string;
  'zh-CN': string;
}

export interface Face {
  id: number;
  pid: string;
  name: TranslatedText;
  style: TranslatedText;
  design: FaceDesign;
  colors: FaceColors;
}

/**
 * The order decides the IDs. A design added at the end leaves the other IDs as they are, but one
 * added in front moves them, and so does another palette.
 */
const DESIGNS: readonly { design: FaceDesign; title: TranslatedText; style: TranslatedText }[] = [
  {
    design: 'classic',
    title: { 'en-US': 'Hours', 'zh-CN': '时刻' },
    style: { 'en-US': 'Classic', 'zh-CN': '经典' },
  },
  {
    design: 'pilot',
    title: { 'en-US': 'Pilot', 'zh-CN': '飞行' },
    style: { 'en-US': 'Classic', 'zh-CN': '经典' },
  },
  {
    design: 'digital',
    title: { 'en-US': 'Digits', 'zh-CN': '数码' },
    style: { 'en-US': 'Digital', 'zh-CN': '数字' },
  },
  {
    design: 'goals',
    title: { 'en-US': 'Rings', 'zh-CN': '圆环' },
    style: { 'en-US': 'Sport', 'zh-CN': '运动' },
  },
  {
    design: 'stripes',
    title: { 'en-US': 'Horizon', 'zh-CN': '地平线' },
    style: { 'en-US': 'Colourful', 'zh-CN': '多彩' },
  },
];

const PALETTES: readonly { name: TranslatedText; colors: FaceColors }[] = [
  {
    name: { 'en-US': 'Night', 'zh-CN': '夜色' },
    colors: { background: '#000000', foreground: '#ffffff', accent: '#fb471f' },
  },
  {
    name: { 'en-US': 'Paper', 'zh-CN': '纸白' },
    colors: { background: '#f2f0f4', foreground: '#2c2f34', accent: '#fb471f' },
  },
  {
    name: { 'en-US': 'Lake', 'zh-CN': '湖蓝' },
    colors: { background: '#0f2a3d', foreground: '#d7ecf7', accent: '#ffc700' },
  },
  {
    name: { 'en-US': 'Moss', 'zh-CN': '苔绿' },
    colors: { background: '#1f3326', foreground: '#e6f2e4', accent: '#9bd36a' },
  },
];

/**
 * Creates a watch face for each design and palette. The IDs start at 101 for the first watch model, and at 201 for the
 * second.
 */
function createFaces(pid: string, firstId: number): Face[] {
  // The title is taken out here because it becomes part of the name. The words are joined with a
  // space in English ("Hours Night") and without one in Chinese ("时刻夜色").
  const variants = DESIGNS.flatMap(({ title, ...design }) =>
    PALETTES.map(({ name, colors }) => ({
      ...design,
      colors,
      name: { 'en-US': `${title['en-US']} ${name['en-US']}`, 'zh-CN': `${title['zh-CN']}${name['zh-CN']}` },
    })),
  );
  // The palettes change fastest: Pilot is design 1 and Lake is palette 2, so the index is 1 * 4 +
  // 2 = 6, and the first model's face gets ID 107.
  return variants.map((face, index) => ({ ...face, id: firstId + index, pid }));
}

export const FACES: readonly Face[] = [
  ...createFaces(WatchAppearanceType.square1, 101),
  ...createFaces(WatchAppearanceType.square2, 201),
];
