/*
 * Uploads the waiting workouts of one user, one after another. A workout leaves the waiting list,
 * and its file the storage, only after the cloud has stored it; one that isn't stored stays for a
 * later call.
 */
import type { Session } from '../../cloud/access/calling';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { FileStore } from '../../platform/FileStore';
import { dropPhoneWorkout, type SportPhoneRecord, waitingPhoneWorkouts } from '../../workout/phoneWorkouts';
import { isStored } from './cloudAnswer';
import { workoutForm } from './workoutForm';

/** Sends the phone's own workouts again that could not be uploaded when they ended. */
export class PhoneWorkoutUpload {
  private isRunning = false;

  /** Another user's workouts wait until that user is back. */
  async _onSportPhone(userId: string, session: Session): Promise<void> {
    // No await stands between this check and setting the flag, so two passes on one instance can't
    // overlap and send the same workout twice.
    if (this.isRunning) return;
    this.isRunning = true;
    const waiting = await waitingPhoneWorkouts();
    for (const workout of waiting.filter((one) => String(one.userId) === userId)) {
      // Caught for each workout, so that one failure doesn't keep the following ones from being
      // sent.
      await this.upload(workout, session).catch((error: Error) => this.log(error.message));
    }
    this.isRunning = false;
  }

  private async upload(workout: SportPhoneRecord, { jwtToken }: Session): Promise<void> {
    const form = await workoutForm({ ...workout, deviceId: '' });
    const { sportType } = workout;
    const isDone = await isStored((onReply, onFailure) =>
      new VmWatchFetchAccess()._onAddUserMotionTrajectory({ sportType, jwtToken }, form, onReply, onFailure),
    );
    this.log(`a workout of the phone was ${isDone ? '' : 'not '}uploaded`);
    if (!isDone) return;
    // The entry goes before the file, so an interruption in between leaves no waiting workout
    // without its file.
    await dropPhoneWorkout(workout);
    await FileStore.remove(workout.path);
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}
