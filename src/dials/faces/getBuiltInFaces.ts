/*
 * Builds the four faces from images of the theme and texts of the language, so the list has to be
 * built again when either changes.
 */
import type { Dynamics } from '../../app/context/dynamics';
import type { DialItem } from './DialItem';

/** Returns the watch faces that are built into the first watch model. */
export function getBuiltInFaces({ language, theme }: Pick<Dynamics, 'language' | 'theme'>): DialItem[] {
  const { strings } = language;
  const images = theme.theme.imageTheme;
  const faces = [
    [images.deviceDialWatchIcon1, 'electronicWatch', 'characters'],
    [images.deviceDialWatchIcon2, 'timeString', 'characters'],
    [images.deviceDialWatchIcon3, 'minimalistClockWhite', 'simplicity'],
    [images.deviceDialWatchIcon4, 'minimalistClockBlack', 'simplicity'],
  ] as const;
  // The position determines the ID, "1" to "4", so the rows must keep their order. A fifth row
  // would count as a store face in `isStoreFace`.
  return faces.map(([icon, nameKey, styleKey], index) => ({
    id: String(index + 1),
    pid: '',
    icon,
    dialName: strings(nameKey),
    dialStyle: strings(styleKey),
    size: '90',
    downloads: '0',
    fileUrl: '',
  }));
}
