import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import type { WorkoutModel } from './WorkoutModel';

const RESUME = 1;
const PAUSE = 0;
const END = -1;

const ignoreFailure = () => {};

/**
 * Controls the phone's step counter and location updates during a workout. They also run while the phone's screen is
 * off.
 */
export class PhoneSensors {
  constructor(private readonly workoutModel: WorkoutModel) {}

  start(): void {
    const { appManager } = Iot;
    if (phone.os === 'android') {
      appManager.removeLocationListener().catch(ignoreFailure);
      appManager.bindLocationService(this.workoutModel.sport.sportHexTag).catch(ignoreFailure);
    }
    this.resume();
  }

  resume(): void {
    const { appManager } = Iot;
    if (phone.os === 'android') appManager.startOrStop(true, RESUME).catch(ignoreFailure);
    else appManager.openStepSensor().catch(ignoreFailure);
  }

  pause(): void {
    this.stopSensors(PAUSE);
  }

  end(): void {
    this.stopSensors(END);
    this.stopLocationUpdates();
  }

  /** Stops the location updates, no matter how the workout has ended. */
  stopLocationUpdates(): void {
    Iot.appManager.removeLocationListener().catch(ignoreFailure);
    if (phone.os === 'android') Iot.appManager.unBindLocationService().catch(ignoreFailure);
  }

  private stopSensors(reason: typeof PAUSE | typeof END): void {
    const { appManager } = Iot;
    if (phone.os === 'android') appManager.startOrStop(false, reason).catch(ignoreFailure);
    else {
      appManager.closeStepSensor(reason).catch(ignoreFailure);
      appManager.removeLocationListener().catch(ignoreFailure);
    }
  }
}
