import type { SessionParams } from '../cloud/access/requestHelpers';
import { callCloudAs } from '../cloud/callCloud';
import type { UserSession } from '../cloud/UserSession';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { FileStore } from '../platform/FileStore';

const TRACK_CONTENT_TYPE = 'multipart/form-data';

interface WorkoutUpload {
  sportType: string;
  functionData: string;
  /** Empty if the workout was recorded with the phone. */
  deviceId: string;
  /** The name of the track in the cloud. */
  fileName: string;
}

/** Uploads a workout with the track file at `trackPath`. Without a path, sends `trackText` as the track. */
export async function uploadWorkout(
  session: UserSession,
  { sportType, functionData, deviceId, fileName }: WorkoutUpload,
  trackPath?: string,
  trackText = '',
): Promise<void> {
  const trackPart = trackPath
    ? await FileStore.createFilePart(trackPath, fileName, TRACK_CONTENT_TYPE)
    : FileStore.createTextPart(trackText, fileName, TRACK_CONTENT_TYPE);
  const form = new FormData();
  form.append('movementTrack', trackPart);
  form.append('functionData', functionData);
  form.append('deviceId', deviceId);
  const cloud = new VmWatchFetchAccess();
  await callCloudAs<SessionParams & { sportType: string }, unknown>(
    session,
    (params, onSuccess, onFailure) => cloud._onAddUserMotionTrajectory(params, form, onSuccess, onFailure),
    { sportType },
  );
}
