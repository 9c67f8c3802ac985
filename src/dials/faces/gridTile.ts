import { width } from '../../platform/windowSize';
import { isSecondModel } from './faceRecords';

/** The size of a face in the grids of a section and of the faces on the watch. */
export function gridTile(pid: string): { width: number; height: number } {
  return isSecondModel(pid) ? { width: width / 4.5, height: width / 4.5 } : { width: 84, height: 104 };
}
