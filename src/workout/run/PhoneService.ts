import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import type { ExerciseCore } from './ExerciseCore';

const GO_ON = 1;
const PAUSE = 0;
const END = -1;

const ignoreFailure = () => {};

/** What the phone itself does during a workout: it counts steps and follows its position, with its screen off too. */
export class PhoneService {
  constructor(private readonly exercise: ExerciseCore) {}

  start(): void {
    const { appManager } = Iot;
    if (phone.kind === 'android') {
      appManager.removeLocationListener().catch(ignoreFailure);
      appManager.bindLocationService(this.exercise.sport.sportHexTag).catch(ignoreFailure);
    }
    this.resume();
  }

  resume(): void {
    const { appManager } = Iot;
    if (phone.kind === 'android') appManager.startOrStop(true, GO_ON).catch(ignoreFailure);
    else appManager.openStepSensor().catch(ignoreFailure);
  }

  pause(): void {
    this.halt(PAUSE);
  }

  end(): void {
    this.halt(END);
    this.release();
  }

  /** Lets go of the position, whatever has become of the workout. */
  release(): void {
    Iot.appManager.removeLocationListener().catch(ignoreFailure);
    if (phone.kind === 'android') Iot.appManager.unBindLocationService().catch(ignoreFailure);
  }

  private halt(value: typeof PAUSE | typeof END): void {
    const { appManager } = Iot;
    if (phone.kind === 'android') appManager.startOrStop(false, value).catch(ignoreFailure);
    else {
      appManager.closeStepSensor(value).catch(ignoreFailure);
      appManager.removeLocationListener().catch(ignoreFailure);
    }
  }
}
