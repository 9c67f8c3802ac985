import { WINDOW_WIDTH } from '../../platform/windowSize';
import { isSecondModel } from './faceRecords';

/** The size of a face in the grids of a section and of the faces on the watch. */
export function getTileSize(pid: string): { width: number; height: number } {
  return isSecondModel(pid)
    ? { width: WINDOW_WIDTH / 4.5, height: WINDOW_WIDTH / 4.5 }
    : { width: 84, height: 104 };
}
