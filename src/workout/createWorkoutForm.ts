import { FileStore } from '../platform/FileStore';

const PART_CONTENT_TYPE = 'multipart/form-data';

interface WorkoutUpload {
  /** Path and name of the track file. Both are empty if the workout has no track. */
  path: string;
  fileName: string;
  functionData: string;
  /** Empty if the workout was recorded with the phone. */
  deviceId: string;
  /** The track's content, if it isn't in a file. */
  track?: string;
}

/** Creates the form that uploads a workout with its track. Fails if the track file is missing. */
export async function createWorkoutForm({ path, fileName, functionData, deviceId, track }: WorkoutUpload) {
  const form = new FormData();
  if (track !== undefined)
    form.append('movementTrack', FileStore.createTextPart(track, fileName, PART_CONTENT_TYPE));
  else if (path)
    form.append('movementTrack', await FileStore.createFilePart(path, fileName, PART_CONTENT_TYPE));
  form.append('functionData', functionData);
  form.append('deviceId', deviceId);
  return form;
}
