import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import type { WorkoutModel } from './WorkoutModel';

const RESUME = 1;
const PAUSE = 0;
const END = -1;

const ignoreFailure = () => {};

/** What the phone itself does during a workout: it counts steps and follows its position, with its screen off too. */
export class PhoneService {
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
    this.releaseLocation();
  }

  /** Lets go of the position, whatever has become of the workout. */
  releaseLocation(): void {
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
