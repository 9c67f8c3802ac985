import { onScreenBackKey } from '../../app/navigation/screenBackKey';
import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastLong, toastShort } from '../../app/widgets/toast';
import { usePressService as pressService } from '../../app/widgets/usePressService';
import { startActivity } from '../../device/activities';
import { WatchSettings } from '../../device/enumerations';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { requestLocationPermission } from '../workoutPermissions';
import { MeasurementMerger } from './MeasurementMerger';
import { PhoneSensors } from './PhoneSensors';
import { PhoneTracker } from './PhoneTracker';
import { VoiceAnnouncements } from './VoiceAnnouncements';
import { WatchSync } from './WatchSync';
import { type ExerciseDurationParams, WorkoutModel } from './WorkoutModel';
import { WorkoutSaver } from './WorkoutSaver';
import {
  applyEvent,
  COUNTDOWN_SECONDS,
  hasEnded,
  type WorkoutEvent,
  type WorkoutPhase,
} from './workoutStatus';

export { SPORT_PHONE } from '../pendingWorkouts';

/** The start tab has its start button at the bottom. A long message there would cover it. */
const topToastOptions = { position: 'top' } as const;

const SECOND_MS = 1000;
/** Slightly less than a second, so that the displayed time never skips a second. */
const TIME_UPDATE_INTERVAL_MS = 910;
/** Interval between drafts. If the system ends the app, at most this much of the workout is lost. */
const DRAFT_INTERVAL_MS = 30_000;
/** Long enough to read the tip at the start of a run. */
const BATTERY_TIP_DURATION_MS = 10_000;
const MIN_TAP_INTERVAL_MS = 1000;
export const HOLD_TO_END_MS = 2000;

/** Delay before the screen closes, so that the user can read the message and hear the announcement. */
const CLOSE_DELAY_MS = 600;
const WATCH_END_CLOSE_DELAY_MS = 200;

/** The reason why a workout ended. It affects the upload, the voice announcement, and when the screen closes. */
type EndReason = 'user' | 'watch' | 'watch lost' | 'screen closed';

/**
 * The screen that records a workout with the phone. Workouts that are long enough are always saved, no matter how they
 * end.
 */
export class ExerciseDuration extends WorkoutModel {
  private readonly voiceAnnouncements = new VoiceAnnouncements(this);
  private readonly phoneSensors = new PhoneSensors(this);
  private readonly measurementMerger = new MeasurementMerger(this, this.voiceAnnouncements);
  private readonly phoneTracker = new PhoneTracker(this, this.measurementMerger);
  private readonly watchSync = new WatchSync(this, this.measurementMerger, {
    pause: () => this.handleEvent({ type: 'pause' }),
    resume: () => this.handleEvent({ type: 'resume' }),
    end: () => this.endAutomatically('watch'),
    onWatchLost: () => this.endAutomatically('watch lost'),
  });
  private readonly workoutSaver = new WorkoutSaver(this, this.phoneTracker, this.watchSync);
  private readonly endButtonHold = pressService(HOLD_TO_END_MS);
  private timeUpdateCount = 0;

  constructor(navigation: ScreenNavigation<ExerciseDurationParams>) {
    super(navigation);
    void this.phoneTracker.loadBodyMeasurements();
  }

  override onMount(): void {
    const backKey = onScreenBackKey(this.navigation, () => this.onBackKey());
    this.addCleanup(() => backKey.remove());
    this.addCleanup(startActivity('workout'));
    this.watchSync.addListeners();
    this.phoneTracker.addListeners();
    void this.requestPermissionAndStart();
  }

  override onUnmount(): void {
    if (!this.isUnmounted) this.endAutomatically('screen closed');
    super.onUnmount();
    this.phoneSensors.stopLocationUpdates();
  }

  // User actions

  readonly togglePause = (): void => {
    if (this.state.isLock) return;
    if (!TouchFilter.filter(MIN_TAP_INTERVAL_MS)) toastShort(Strings('click_too_fast'));
    else this.handleEvent({ type: this.isRunning ? 'pause' : 'resume' });
  };

  /** Ends the workout when the button has been held long enough, even before the user releases it. */
  readonly onEndPressIn = async (): Promise<void> => {
    if (this.state.isLock) return;
    this.setState({ isEndPressed: true });
    await this.endButtonHold.onPressIn();
    this.setState({ isEndPressed: false });
    this.handleEvent({ type: 'end button held', metres: this.distanceMetres });
  };

  readonly onEndPressOut = async (): Promise<void> => {
    this.setState({ isEndPressed: false });
    const wasHeld = await this.endButtonHold.onPressOut().catch(() => true);
    if (!wasHeld) toastShort(Strings('end_the_movement'));
  };

  /** Closes the dialog about a workout that is too short, and continues the workout. */
  readonly continueWorkout = (): void => this.handleEvent({ type: 'resume' });
  readonly discardShortWorkout = (): void => this.handleEvent({ type: 'short workout discarded' });

  readonly lockButtons = (): void => {
    if (this.state.isLock) toastShort(Strings('hold_to_unlock'));
    else this.setState({ isLock: true });
  };

  readonly unlockButtons = (): void => this.setState({ isLock: false });

  /** Prevents the user from leaving a workout by accident. Returns whether the back key was handled. */
  private onBackKey(): boolean {
    const { phase } = this.state.status;
    if (phase === 'preparing' || hasEnded(this.state.status)) return false;
    toastShort(Strings(phase === 'paused' ? 'exit_the_movement' : 'suspend_the_movement'));
    return true;
  }

  // Phases of the workout

  private get distanceMetres(): number {
    return this.state.distanceKm * 1000;
  }

  private endAutomatically(reason: EndReason): void {
    this.handleEvent({ type: 'ended automatically', metres: this.distanceMetres }, reason);
  }

  private handleEvent(event: WorkoutEvent, reason: EndReason = 'user'): void {
    const { status } = this.state;
    const nextStatus = applyEvent(status, event, this.workoutClock.now());
    this.setState({ status: nextStatus });
    if (nextStatus.phase === status.phase) return;
    this.log(`${status.phase} → ${nextStatus.phase}`);
    this.onPhaseChange(nextStatus.phase, status.phase, reason);
  }

  private onPhaseChange(phase: WorkoutPhase, previousPhase: WorkoutPhase, reason: EndReason): void {
    if (phase === 'countdown') this.runCountdown();
    else if (phase === 'paused') this.pauseWorkout();
    else if (phase === 'running' && previousPhase === 'paused') this.resumeWorkout();
    else if (phase === 'running') this.startWorkout();
    else if (phase === 'finishing') void this.finishWorkout(reason);
    else if (phase === 'discarded') this.discardWorkout(reason);
  }

  private async requestPermissionAndStart(): Promise<void> {
    const hasLocationPermission = await requestLocationPermission();
    if (this.isUnmounted) return;
    if (!hasLocationPermission && phone.os === 'ios') {
      toastLong(StringsWithParams('gps_ios_always_open', { s: WatchSettings.app_name }), topToastOptions);
      this.navigation.pop();
      return;
    }
    void this.phoneTracker.findStartPoint();
    this.handleEvent({ type: 'permissions checked' });
  }

  private runCountdown(): void {
    this.voiceAnnouncements.announceCountdown(COUNTDOWN_SECONDS, true);
    const stopCountdown = this.runEvery(SECOND_MS, () => {
      this.handleEvent({ type: 'countdown tick' });
      this.voiceAnnouncements.announceCountdown(this.state.status.countDownTime);
      if (this.state.status.phase !== 'countdown') stopCountdown();
    });
  }

  private startWorkout(): void {
    void this.watchSync.start();
    this.voiceAnnouncements.announceStart();
    this.phoneSensors.start();
    this.runEvery(TIME_UPDATE_INTERVAL_MS, () => this.updateTime());
    this.runEvery(DRAFT_INTERVAL_MS, () => this.workoutSaver.saveDraft());
    if (phone.os === 'ios') void this.watchSync.enableSportDetection();
    else void this.showBatteryTipIfNeeded();
  }

  private pauseWorkout(): void {
    this.updateTime();
    this.watchSync.pause();
    this.phoneSensors.pause();
    this.voiceAnnouncements.announcePause();
  }

  private resumeWorkout(): void {
    this.watchSync.resume();
    this.phoneSensors.resume();
    this.voiceAnnouncements.announceResume();
  }

  private async finishWorkout(reason: EndReason): Promise<void> {
    void this.watchSync.end();
    this.phoneSensors.end();
    this.voiceAnnouncements.announceEnd();
    if (reason === 'screen closed') {
      // The workout is uploaded in the user's next session.
      await this.workoutSaver.saveWorkout();
      return;
    }
    const uploadPromise = this.workoutSaver
      .saveAndUpload()
      .catch((error) => this.log(`the workout could not be saved: ${error}`));
    // If the network is slow, the upload continues without the screen, and shows its result itself.
    await withTimeout(DEFAULT_TIMEOUT_MS, uploadPromise).catch(() => {});
    this.closeScreenAfter(CLOSE_DELAY_MS);
  }

  private discardWorkout(reason: EndReason): void {
    const hasStarted = this.state.status.startedAt > 0;
    if (hasStarted) void this.watchSync.end();
    this.phoneSensors.end();
    void this.workoutSaver.deleteDraft();
    if (hasStarted && reason !== 'watch') this.voiceAnnouncements.announceEnd();
    if (reason !== 'screen closed')
      this.closeScreenAfter(reason === 'watch' ? WATCH_END_CLOSE_DELAY_MS : CLOSE_DELAY_MS);
  }

  private closeScreenAfter(ms: number): void {
    this.runAfter(ms, () => this.navigation.pop());
  }

  /**
   * Updates the displayed time. On iOS, every second call also requests the position, because iPhones don't report it
   * by themselves.
   */
  private updateTime(): void {
    const sportTimes = this.activeSeconds;
    if (sportTimes !== this.state.sportTimes) this.setState({ sportTimes });
    this.timeUpdateCount++;
    if (phone.os === 'ios' && this.isRunning && this.timeUpdateCount % 2 === 0) {
      void this.phoneTracker.requestNextPosition();
    }
  }

  private async showBatteryTipIfNeeded(): Promise<void> {
    const isExempt = await Iot.appManager.checkIsIgnoringBatteryOptimizations().catch(() => true);
    if (isExempt) return;
    this.setState({ showsBatteryTip: true });
    this.runAfter(BATTERY_TIP_DURATION_MS, () => this.setState({ showsBatteryTip: false }));
  }
}
