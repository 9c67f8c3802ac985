/** Whether the phone has the file of a face. Nobody knows before it has looked. */
export type FaceFile = 'unknown' | 'missing' | 'there';

/** What the user can do with a face, by the texts of the buttons. */
export type FaceAction = 'current_dial' | 'switch_dial' | 'download_and_use' | 'dia_use';

interface FaceSituation {
  isActive: boolean;
  isOnWatch: boolean;
  file: FaceFile;
}

export function faceAction({ isActive, isOnWatch, file }: FaceSituation): FaceAction | undefined {
  if (isActive) return 'current_dial';
  if (isOnWatch) return 'switch_dial';
  if (file === 'unknown') return undefined;
  return file === 'there' ? 'dia_use' : 'download_and_use';
}
