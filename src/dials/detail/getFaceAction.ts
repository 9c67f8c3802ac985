/** Whether the file of a watch face is on the phone. It's unknown until the app has checked. */
export type FaceFileStatus = 'unknown' | 'missing' | 'downloaded';

/** The action that a watch face offers to the user. Each value is the translation key of its button. */
export type FaceAction = 'current_dial' | 'switch_dial' | 'download_and_use' | 'dia_use';

interface FaceStatus {
  isActive: boolean;
  isOnWatch: boolean;
  fileStatus: FaceFileStatus;
}

export function getFaceAction({ isActive, isOnWatch, fileStatus }: FaceStatus): FaceAction | undefined {
  if (isActive) return 'current_dial';
  if (isOnWatch) return 'switch_dial';
  if (fileStatus === 'unknown') return undefined;
  return fileStatus === 'downloaded' ? 'dia_use' : 'download_and_use';
}
