import { WatchAppearanceType } from '../../src/device/enumerations';
import type { FaceColours, FaceDesign } from './pictures/face';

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

const DESIGNS: readonly { design: FaceDesign; title: Words; style: Words }[] = [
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

const PALETTES: readonly { tone: Words; colours: FaceColours }[] = [
  {
    tone: { 'en-US': 'Night', 'zh-CN': '夜色' },
    colours: { ground: '#000000', ink: '#ffffff', accent: '#fb471f' },
  },
  {
    tone: { 'en-US': 'Paper', 'zh-CN': '纸白' },
    colours: { ground: '#f2f0f4', ink: '#2c2f34', accent: '#fb471f' },
  },
  {
    tone: { 'en-US': 'Lake', 'zh-CN': '湖蓝' },
    colours: { ground: '#0f2a3d', ink: '#d7ecf7', accent: '#ffc700' },
  },
  {
    tone: { 'en-US': 'Moss', 'zh-CN': '苔绿' },
    colours: { ground: '#1f3326', ink: '#e6f2e4', accent: '#9bd36a' },
  },
];

/** Ids from 101 for the upright watch, and from 201 for the round one. */
function facesOf(pid: string, firstId: number): Face[] {
  const all = DESIGNS.flatMap(({ title, ...design }) =>
    PALETTES.map(({ tone, colours }) => ({
      ...design,
      colours,
      name: { 'en-US': `${title['en-US']} ${tone['en-US']}`, 'zh-CN': `${title['zh-CN']}${tone['zh-CN']}` },
    })),
  );
  return all.map((face, index) => ({ ...face, id: firstId + index, pid }));
}

export const FACES: readonly Face[] = [
  ...facesOf(WatchAppearanceType.square1, 101),
  ...facesOf(WatchAppearanceType.square2, 201),
];
