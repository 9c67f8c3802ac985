import { FileStore } from '../platform/FileStore';

interface WorkoutUpload {
  /** Where the track lies, and the name that it goes by. Empty for a workout without one. */
  path: string;
  fileName: string;
  functionData: string;
  /** Empty for a workout that the phone recorded. */
  deviceId: string;
}

/** The form in which a workout travels with its track. Fails when the track is missing. */
export async function workoutForm({ path, fileName, functionData, deviceId }: WorkoutUpload) {
  const form = new FormData();
  if (path) form.append('movementTrack', await FileStore.formPart(path, fileName, 'multipart/form-data'));
  form.append('functionData', functionData);
  form.append('deviceId', deviceId);
  return form;
}
