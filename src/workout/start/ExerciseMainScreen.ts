/*
 * Holds the state and actions of the start tab. Mounting sets up the listeners, the repeating
 * position update, the request for location access and the search for a voice; each focus then
 * reloads the user and the target. Starting a workout, or opening the target or settings screen,
 * works only once the user is known. Whatever prevents a start is put into the state as a blocker,
 * which the view shows as a dialog.
 */
import { AppState } from 'react-native';
import { refreshSession } from '../../app/navigation/refreshSession';
import { minimizeAppOnBackKey } from '../../app/navigation/screenBackKey';
import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { loadLoginInfo } from '../../cloud/storedLoginInfo';
import { WatchSettings } from '../../device/enumerations';
import type { GpsPosition } from '../../device/GpsCorrector';
import { showModalToConfirmPermission } from '../../device/permissions/permissionDialogs';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { type Clock, systemClock } from '../../platform/clock';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { speech } from '../../platform/speech';
import { parseGpsFix } from '../run/gpsFix';
import type { WorkoutOptions, WorkoutTarget } from '../run/WorkoutModel';
import { DEFAULT_TARGET, loadTarget } from '../target/targetStorage';
import { loadVoiceSetting } from '../voice/voiceSetting';
import { requestLocationPermission } from '../workoutPermissions';
import { SELECTABLE_SPORTS } from './selectableSports';
import { isLocationEnabled, requestWorkoutAccess, type WorkoutBlocker } from './workoutBlockers';

export { SetTargetType } from '../SetTargetType';

declare module '../../app/navigation/types' {
  interface Routes {
    exerciseMainScreen: object;
  }
}

/** How often the map is moved to the phone's current position. */
const POSITION_INTERVAL_MS = 3000;

interface StartTabState {
  /** Index of the selected sport. */
  topSelectIndex: number;
  target: WorkoutTarget;
  /** The phone's position. Undefined until it's known. */
  localPoint: GpsPosition | undefined;
  blocker: WorkoutBlocker | undefined;
}

const initialState: StartTabState = {
  topSelectIndex: 0,
  target: DEFAULT_TARGET,
  localPoint: undefined,
  blocker: undefined,
};

/** The tab on which the user starts workouts with the phone. */
export class ExerciseMainScreen extends ScreenModel<StartTabState> {
  /**
   * Loaded again at each focus, and undefined before the first load or if loading fails. The
   * actions that leave the tab do nothing without it.
   */
  private loginInfo: LoginInfo | undefined;
  /** Whether the phone has a voice for the app's language. */
  private findVoice = false;
  /**
   * Gates the position updates, because the timer goes on while another tab is shown.
   */
  private isFocused = false;
  /**
   * True while a start waits for permissions and the voice setting, so that a second tap doesn't
   * open a second workout.
   */
  private isStarting = false;

  constructor(
    private readonly navigation: ScreenNavigation,
    private readonly languageId: string,
    // The default clock would keep the phone awake, because this tab updates the position again and again.
    clock: Clock = systemClock,
  ) {
    super(initialState, clock);
  }

  override onMount(): void {
    const subscriptions = [
      this.navigation.addListener('didFocus', () => this.onFocus()),
      this.navigation.addListener('didBlur', () => this.onBlur()),
      minimizeAppOnBackKey(this.navigation),
    ];
    // Ties each subscription to the model's cleanup, so that no listener outlives the screen.
    for (const subscription of subscriptions) this.addCleanup(() => subscription.remove());
    this.runEvery(POSITION_INTERVAL_MS, () => void this.updatePosition());
    // Not awaited, like the search for a voice: the tab is usable while the user still answers the
    // permission dialogs.
    void this.requestLocation();
    void speech.selectVoice(this.languageId).then((hasMatchingVoice) => {
      this.findVoice = hasMatchingVoice;
    });
  }

  override onUnmount(): void {
    super.onUnmount();
    Iot.appManager.removeLocationListener().catch(() => {});
  }

  readonly selectSport = (topSelectIndex: number): void => this.setState({ topSelectIndex });

  readonly closeDialog = (): void => this.setState({ blocker: undefined });

  readonly startWorkout = async (): Promise<void> => {
    const { loginInfo } = this;
    if (!loginInfo || this.isStarting) return;
    this.isStarting = true;
    Iot.devicesManager.initSpeechUtility().catch(() => {});
    Iot.appManager.removeLocationListener().catch(() => {});
    const [blocker, voiceBroadcast] = await Promise.all([
      requestWorkoutAccess(),
      loadVoiceSetting(loginInfo.userVO.userId),
    ]);
    this.isStarting = false;
    if (this.isUnmounted) return;
    // Also clears an earlier blocker, as the value is undefined when nothing stands in the way.
    this.setState({ blocker });
    if (blocker) return;
    // Read after the wait, as are the options below, so a sport or target that changed in the
    // meantime is the one used.
    const { target } = this.state;
    this.navigation.navigate('exerciseDuration', {
      ...this.getWorkoutOptions(loginInfo),
      ...target,
      voiceBroadcast,
    });
  };

  readonly openTargetScreen = (): void => {
    if (this.loginInfo) this.navigation.navigate('exerciseTargetSet', this.getWorkoutOptions(this.loginInfo));
  };

  readonly openSettings = async (): Promise<void> => {
    if (!this.loginInfo) return;
    const { userId } = this.loginInfo.userVO;
    this.navigation.navigate('exerciseSet', { userId, voiceSwitch: await loadVoiceSetting(userId) });
  };

  private getWorkoutOptions(loginInfo: LoginInfo): WorkoutOptions {
    const { topSelectIndex } = this.state;
    // The fallbacks cover an index outside the list: the title is then that of outdoor walking,
    // and the key is empty.
    const { titleKey = 'outdoor_walking', key = '' } = SELECTABLE_SPORTS[topSelectIndex] ?? {};
    const selectSport = { title: Strings(titleKey), key };
    const { findVoice } = this;
    return { selectSport, topSelectIndex, sceneSelectType: 0, isIndoor: 'outdoor', loginInfo, findVoice };
  }

  private onFocus(): void {
    this.isFocused = true;
    void this.checkLocationEnabled();
    refreshSession(this.navigation);
    void this.updatePosition();
    void this.loadUserData();
  }

  private onBlur(): void {
    this.isFocused = false;
    Iot.appManager.removeLocationListener().catch(() => {});
  }

  private async loadUserData(): Promise<void> {
    // A failed load counts as no user, and the target shown so far stays.
    this.loginInfo = await loadLoginInfo().catch(() => undefined);
    if (this.loginInfo) this.setState({ target: await loadTarget(this.loginInfo.userVO.userId) });
  }

  private async requestLocation(): Promise<void> {
    if (phone.os === 'android') {
      const reason = StringsWithParams('needs_location_bg_permission', { s: WatchSettings.app_name });
      // The result is not used: with ignoreDecline, and with errors swallowed, the system's
      // question follows in any case.
      await showModalToConfirmPermission(['location'], reason, { ignoreDecline: true }).catch(() => {});
    }
    await requestLocationPermission();
    // The update on focus may have run before access was granted, so the position is asked for
    // again instead of waiting up to 3 seconds for the timer.
    void this.updatePosition();
  }

  private async checkLocationEnabled(): Promise<void> {
    // Only ever sets the blocker. If the services are on, a dialog that is already open for
    // another reason stays.
    if (!(await isLocationEnabled())) this.setState({ blocker: 'location disabled' });
  }

  private async updatePosition(): Promise<void> {
    // Checked here and not in the timer, so that it holds for the calls after focus and after the
    // permission request too.
    if (!this.isFocused || AppState.currentState === 'background') return;
    // A failed request is passed on as null. Without a point in the result, the last known
    // position stays on the map.
    const { point } = parseGpsFix(await Iot.appManager.getCurrentLocation(false).catch(() => null));
    if (point) this.showPosition(point);
  }

  private showPosition({ latitude, longitude }: GpsPosition): void {
    const { localPoint } = this.state;
    // An unchanged position causes no new state, so the map isn't drawn again every 3 seconds.
    // While localPoint is still undefined, the comparison fails and the first position is stored.
    if (localPoint?.latitude === latitude && localPoint.longitude === longitude) return;
    this.setState({ localPoint: { latitude, longitude } });
  }
}
