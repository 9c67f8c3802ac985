import { minimizeAppOnBackKey } from '../../app/navigation/ownBackKey';
import { refreshSession } from '../../app/navigation/refreshSession';
import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import type { LoginInfo } from '../../cloud/loginInfo';
import { loadLoginInfo } from '../../cloud/storedLoginInfo';
import { WatchSettings } from '../../device/enumerations';
import type { GpsPosition } from '../../device/GpsCorrector';
import { showModalToConfirmPermission } from '../../device/permissions/explanations';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import type { Clock } from '../../platform/clock';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { speech } from '../../platform/speech';
import { waitingPhoneWorkouts } from '../phoneWorkouts';
import type { WorkoutChoice, WorkoutTarget } from '../run/ExerciseCore';
import { readFix } from '../run/location';
import { readTarget, USUAL_TARGET } from '../target/storedTarget';
import { uploadWaitingWorkouts } from '../uploadPhoneWorkouts';
import { readVoiceSwitch } from '../voice/voiceSwitch';
import { askForPosition } from '../workoutPermissions';
import { findWorkoutObstacle, isPositioningOn, type Obstacle } from './obstacles';
import { START_SPORTS } from './startSports';

export { SetTargetType } from '../SetTargetType';

declare module '../../app/navigation/types' {
  interface Routes {
    exerciseMainScreen: object;
  }
}

/** As long as the user looks at the map, it follows the phone. */
const POSITION_EVERY = 3000;

interface StartState {
  /** The chosen sport's place in the row. */
  topSelectIndex: number;
  target: WorkoutTarget;
  /** Where the phone is; none until it knows. */
  localPoint: GpsPosition | undefined;
  obstacle: Obstacle | undefined;
  /** Keys of the sports whose workouts only the phone has yet. */
  waiting: readonly string[];
  isUploading: boolean;
}

const initialState: StartState = {
  topSelectIndex: 0,
  target: USUAL_TARGET,
  localPoint: undefined,
  obstacle: undefined,
  waiting: [],
  isUploading: false,
};

/** The tab where workouts with the phone begin. */
export class ExerciseMainScreen extends ScreenModel<StartState> {
  private loginInfo: LoginInfo | undefined;
  private findVoice = false;
  private isInFront = false;
  private isStarting = false;

  constructor(
    private readonly navigation: ScreenNavigation,
    private readonly languageId: string,
    clock?: Clock,
  ) {
    super(initialState, clock);
  }

  override onMount(): void {
    const subscriptions = [
      this.navigation.addListener('didFocus', () => this.onFocus()),
      this.navigation.addListener('didBlur', () => this.onBlur()),
      minimizeAppOnBackKey(this.navigation),
    ];
    for (const subscription of subscriptions) this.addCleanup(() => subscription.remove());
    this.listen('PhoneWorkoutUploaded', () => void this.showWaiting());
    this.runEvery(POSITION_EVERY, () => void this.locate());
    void this.askForPosition();
    void speech.prepare(this.languageId).then((isFound) => {
      this.findVoice = isFound;
    });
  }

  override onUnmount(): void {
    super.onUnmount();
    Iot.appManager.removeLocationListener().catch(() => {});
  }

  readonly chooseSport = (topSelectIndex: number): void => this.setState({ topSelectIndex });

  readonly closeDialog = (): void => this.setState({ obstacle: undefined });

  readonly start = async (): Promise<void> => {
    const { loginInfo } = this;
    if (!loginInfo || this.isStarting) return;
    this.isStarting = true;
    Iot.devicesManager.initSpeechUtility().catch(() => {});
    Iot.appManager.removeLocationListener().catch(() => {});
    const [obstacle, voiceBroadcast] = await Promise.all([
      findWorkoutObstacle(),
      readVoiceSwitch(loginInfo.userVO.userId),
    ]);
    this.isStarting = false;
    if (this.isUnmounted) return;
    this.setState({ obstacle });
    if (obstacle) return;
    const { target } = this.state;
    this.navigation.navigate('exerciseDuration', { ...this.choice(loginInfo), ...target, voiceBroadcast });
  };

  readonly openTarget = (): void => {
    if (this.loginInfo) this.navigation.navigate('exerciseTargetSet', this.choice(this.loginInfo));
  };

  readonly openSettings = async (): Promise<void> => {
    if (!this.loginInfo) return;
    const { userId } = this.loginInfo.userVO;
    this.navigation.navigate('exerciseSet', { userId, voiceSwitch: await readVoiceSwitch(userId) });
  };

  private choice(loginInfo: LoginInfo): WorkoutChoice {
    const { topSelectIndex } = this.state;
    const { title = 'outdoor_walking', key = '' } = START_SPORTS[topSelectIndex] ?? {};
    const selectSport = { title: Strings(title), key };
    const { findVoice } = this;
    return { selectSport, topSelectIndex, sceneSelectType: 0, isIndoor: 'outdoor', loginInfo, findVoice };
  }

  private onFocus(): void {
    this.isInFront = true;
    void this.checkPositioning();
    refreshSession(this.navigation);
    void this.locate();
    void this.readLogin();
  }

  private onBlur(): void {
    this.isInFront = false;
    Iot.appManager.removeLocationListener().catch(() => {});
  }

  private async readLogin(): Promise<void> {
    this.loginInfo = await loadLoginInfo().catch(() => undefined);
    if (!this.loginInfo) return;
    this.setState({ target: await readTarget(this.loginInfo.userVO.userId) });
    await this.upload();
  }

  /** Workouts that could not be uploaded when they ended. */
  private async upload(): Promise<string | undefined> {
    if (!this.loginInfo) return undefined;
    await this.showWaiting();
    this.setState({ isUploading: true });
    const problem = await uploadWaitingWorkouts(String(this.loginInfo.userVO.userId));
    this.setState({ isUploading: false });
    await this.showWaiting();
    return problem;
  }

  private async showWaiting(): Promise<void> {
    const userId = String(this.loginInfo?.userVO.userId);
    const own = (await waitingPhoneWorkouts()).filter((workout) => String(workout.userId) === userId);
    this.setState({ waiting: own.map(({ sportType }) => sportType) });
  }

  readonly retryUpload = async (): Promise<void> => {
    const problem = await this.upload();
    if (problem && !this.isUnmounted) toastShort(problem);
  };

  private async askForPosition(): Promise<void> {
    if (phone.kind === 'android') {
      const reason = StringsWithParams('needs_location_bg_permission', { s: WatchSettings.app_name });
      await showModalToConfirmPermission(['location'], reason, { anyAnswer: true }).catch(() => {});
    }
    await askForPosition();
    void this.locate();
  }

  private async checkPositioning(): Promise<void> {
    if (!(await isPositioningOn())) this.setState({ obstacle: 'positioning off' });
  }

  private async locate(): Promise<void> {
    if (!this.isInFront) return;
    const fix = readFix(await Iot.appManager.getCurrentLocation(false).catch(() => null), 0);
    if (fix) this.moveTo(fix.point);
  }

  private moveTo({ latitude, longitude }: GpsPosition): void {
    const { localPoint } = this.state;
    if (localPoint?.latitude === latitude && localPoint.longitude === longitude) return;
    this.setState({ localPoint: { latitude, longitude } });
  }
}
