import { type FaceColours, type FaceDesign, facePicture } from './pictures/face';
import { png } from './pictures/render';

export type Region = 'en-US' | 'zh-CN';

interface Words {
  'en-US': string;
  'zh-CN': string;
}

export interface Face {
  id: number;
  pid: string;
  name: Words;
  style: Words;
  design: FaceDesign;
  colours: FaceColours;
}

const DESIGNS: readonly { design: FaceDesign; style: Words }[] = [
  { design: 'classic', style: { 'en-US': 'Classic', 'zh-CN': '经典' } },
  { design: 'pilot', style: { 'en-US': 'Classic', 'zh-CN': '经典' } },
  { design: 'digital', style: { 'en-US': 'Digital', 'zh-CN': '数字' } },
  { design: 'goals', style: { 'en-US': 'Sport', 'zh-CN': '运动' } },
  { design: 'stripes', style: { 'en-US': 'Colourful', 'zh-CN': '多彩' } },
];

const PALETTES: readonly { name: Words; colours: FaceColours }[] = [
  {
    name: { 'en-US': 'Night', 'zh-CN': '夜色' },
    colours: { ground: '#000000', ink: '#ffffff', accent: '#fb471f' },
  },
  {
    name: { 'en-US': 'Paper', 'zh-CN': '纸白' },
    colours: { ground: '#f2f0f4', ink: '#2c2f34', accent: '#fb471f' },
  },
  {
    name: { 'en-US': 'Lake', 'zh-CN': '湖蓝' },
    colours: { ground: '#0f2a3d', ink: '#d7ecf7', accent: '#ffc700' },
  },
  {
    name: { 'en-US': 'Moss', 'zh-CN': '苔绿' },
    colours: { ground: '#1f3326', ink: '#e6f2e4', accent: '#9bd36a' },
  },
];

const FIRST_MODEL = '2195045234';
const SECOND_MODEL = '888612945';

/** Ids from 101 for the upright watch, and from 201 for the round one. */
function facesOf(pid: string, firstId: number): Face[] {
  const all = DESIGNS.flatMap((design) => PALETTES.map((palette) => ({ ...design, ...palette })));
  return all.map((face, index) => ({ ...face, id: firstId + index, pid }));
}

export const FACES: readonly Face[] = [...facesOf(FIRST_MODEL, 101), ...facesOf(SECOND_MODEL, 201)];

export function facePng({ id, pid, design, colours }: Face, isDimmed = false): Buffer {
  const dimmed = { ground: '#000000', ink: '#7a7a7d', accent: '#7a7a7d' };
  return png(`face-${id}-${isDimmed}`, () =>
    facePicture(design, isDimmed ? dimmed : colours, pid === SECOND_MODEL),
  );
}

/** What the watch takes: the picture in a frame of its own. */
export function faceFile(face: Face): Buffer {
  return Buffer.concat([Buffer.from('QFACE1'), facePng(face)]);
}
