import { FileStore } from '../platform/FileStore';

const FORM_TYPE = 'multipart/form-data';

interface WorkoutUpload {
  /** Where the track lies, and the name that it goes by. Empty for a workout without one. */
  path: string;
  fileName: string;
  functionData: string;
  /** Empty for a workout that the phone recorded. */
  deviceId: string;
  /** The track itself, where it is in no file. */
  track?: string;
}

/** The form in which a workout travels with its track. Fails when the track is missing. */
export async function createWorkoutForm({ path, fileName, functionData, deviceId, track }: WorkoutUpload) {
  const form = new FormData();
  if (track !== undefined) form.append('movementTrack', FileStore.createTextPart(track, fileName, FORM_TYPE));
  else if (path) form.append('movementTrack', await FileStore.createFilePart(path, fileName, FORM_TYPE));
  form.append('functionData', functionData);
  form.append('deviceId', deviceId);
  return form;
}
