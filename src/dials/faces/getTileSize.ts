import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { WINDOW_WIDTH } from '../../platform/windowSize';

/** Returns the size of a watch face in a grid. */
export function getTileSize(pid: string): { width: number; height: number } {
  return isSecondWatchModel(pid)
    ? { width: WINDOW_WIDTH / 4.5, height: WINDOW_WIDTH / 4.5 }
    : { width: 84, height: 104 };
}
