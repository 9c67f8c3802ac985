import { WatchAppearanceType } from './enumerations';

/** Whether a product ID belongs to the second watch model. Some sources send the ID as a string, others as a number. */
export function isSecondWatchModel(pid: string | number | null | undefined): boolean {
  return String(pid) === WatchAppearanceType.square2;
}
