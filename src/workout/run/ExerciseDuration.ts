import { onOwnBackKey } from '../../app/navigation/ownBackKey';
import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastLong, toastShort } from '../../app/widgets/toast';
import { usePressService as pressService } from '../../app/widgets/usePressService';
import { beforeWatchDisconnect } from '../../cloud/endSession';
import { startActivity } from '../../device/activities';
import { WatchSettings } from '../../device/enumerations';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import type { Clock } from '../../platform/clock';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { askForPosition } from '../workoutPermissions';
import { Announcements } from './Announcements';
import { COUNT_DOWN_FROM, type Happening, isOver, nextCourse, type Phase } from './course';
import { ExerciseCore, type ExerciseDurationParams } from './ExerciseCore';
import { Measurements } from './Measurements';
import { Measuring } from './Measuring';
import { PhoneService } from './PhoneService';
import { Saving } from './Saving';
import { WatchLink } from './WatchLink';

export { SPORT_PHONE } from '../phoneWorkouts';

/** On the tab a long text would hide the button that starts a workout. */
const atTop = { position: 'top' } as const;

const SECOND = 1000;
/** A little less than a second, so that the shown time never skips one. */
const REDRAW_MS = 910;
/** So much of a workout is lost at most when the phone ends the app. */
const DRAFT_MS = 30_000;
/** As long as somebody reads it who has just begun to run. */
const TIP_MS = 10_000;
const TAP_PAUSE = 1000;
export const END_PRESS_MS = 2000;

/** For a workout that the phone couldn't store. There is a limit because the user can't leave the screen meanwhile. */
const MAX_UPLOAD_WAIT_MS = 5 * 60_000;

/** Lets the user read how it ended, and hear it. */
const CLOSING_MS = 600;
const CLOSING_WITH_WATCH_MS = 200;

/** Who ends a workout that is too short to keep. */
type Ending = 'user' | 'watch' | 'absence' | 'screen';

/** A workout that the phone records. Whatever ends it, a workout worth a record is kept. */
export class ExerciseDuration extends ExerciseCore {
  private readonly announcements = new Announcements(this);
  private readonly phoneService = new PhoneService(this);
  private readonly measurements = new Measurements(this, this.announcements);
  private readonly measuring = new Measuring(this, this.measurements);
  private readonly link = new WatchLink(this, this.measurements, {
    pause: () => this.happen({ what: 'pause' }),
    resume: () => this.happen({ what: 'resume' }),
    end: () => this.endWithoutAsking('watch'),
    giveUp: () => this.endWithoutAsking('absence'),
  });
  private readonly saving = new Saving(this, this.measuring, this.link);
  private readonly endPress = pressService(END_PRESS_MS);
  private redraws = 0;
  /** The watch has heard of the end. */
  private farewell = Promise.resolve();

  constructor(navigation: ScreenNavigation<ExerciseDurationParams>, clock?: Clock) {
    super(navigation, clock);
    void this.measuring.readBody();
  }

  override onMount(): void {
    const backKey = onOwnBackKey(this.navigation, () => this.onBack());
    this.addCleanup(() => backKey.remove());
    this.addCleanup(startActivity('workout'));
    this.link.listen();
    this.measuring.listen();
    for (const news of ['LocationEvent', 'PhoneEvent', 'SportLinkDataEvent'] as const) {
      this.listen(news, () => this.time.catchUp());
    }
    this.addCleanup(beforeWatchDisconnect(() => this.endWithSession()));
    void this.begin();
  }

  override onUnmount(): void {
    if (!this.isUnmounted) void this.endWithSession();
    super.onUnmount();
    this.phoneService.release();
  }

  // What the user does

  readonly pauseOrResume = (): void => {
    if (this.state.isLock) return;
    if (!TouchFilter.filter(TAP_PAUSE)) toastShort(Strings('click_too_fast'));
    else this.happen({ what: this.isRunning ? 'pause' : 'resume' });
  };

  /** Ends the workout once the button has been held long enough, while the finger is still down. */
  readonly pressEnd = async (): Promise<void> => {
    if (this.state.isLock) return;
    this.setState({ isEndPressed: true });
    await this.endPress.onPressIn();
    this.setState({ isEndPressed: false });
    this.happen({ what: 'end button held', metres: this.metres });
  };

  readonly releaseEnd = async (): Promise<void> => {
    this.setState({ isEndPressed: false });
    const wasHeld = await this.endPress.onPressOut().catch(() => true);
    if (!wasHeld) toastShort(Strings('end_the_movement'));
  };

  /** The user doesn't want to lose a workout, though it is too short. */
  readonly goOn = (): void => this.happen({ what: 'resume' });
  readonly giveUp = (): void => this.happen({ what: 'short workout given up' });

  readonly lock = (): void => {
    if (this.state.isLock) toastShort(Strings('hold_to_unlock'));
    else this.setState({ isLock: true });
  };

  readonly unlock = (): void => this.setState({ isLock: false });

  /** Nobody leaves a workout by mistake. */
  private onBack(): boolean {
    const { phase } = this.state.course;
    if (phase === 'waiting' || isOver(this.state.course)) return false;
    toastShort(Strings(phase === 'paused' ? 'exit_the_movement' : 'suspend_the_movement'));
    return true;
  }

  // The course of the workout

  private get metres(): number {
    return this.state.distanceKm * 1000;
  }

  /** The session may end while its user is still running. */
  private endWithSession(): Promise<void> {
    this.endWithoutAsking('screen');
    return this.farewell;
  }

  private endWithoutAsking(by: Ending): void {
    this.happen({ what: 'ended without asking', metres: this.metres }, by);
  }

  private happen(happening: Happening, by: Ending = 'user'): void {
    const { course } = this.state;
    const next = nextCourse(course, happening, this.clock.now());
    if (next === course) return;
    this.setState({ course: next });
    if (next.phase === course.phase) return;
    this.log(`${course.phase} → ${next.phase}`);
    this.enter(next.phase, course.phase, by);
  }

  private enter(phase: Phase, before: Phase, by: Ending): void {
    if (phase === 'countdown') this.countDown();
    else if (phase === 'paused') this.pause();
    else if (phase === 'running' && before === 'paused') this.resume();
    else if (phase === 'running') this.start();
    else if (phase === 'finishing') void this.finish(by);
    else if (phase === 'discarded') this.discard(by);
  }

  private async begin(): Promise<void> {
    const isAllowed = await askForPosition();
    if (this.isUnmounted) return;
    if (!isAllowed && phone.kind === 'ios') {
      toastLong(StringsWithParams('gps_ios_always_open', { s: WatchSettings.app_name }), atTop);
      this.navigation.pop();
      return;
    }
    void this.measuring.findStart();
    this.happen({ what: 'permissions answered' });
  }

  private countDown(): void {
    this.announcements.countDown(COUNT_DOWN_FROM, true);
    const stop = this.runEvery(SECOND, () => {
      this.happen({ what: 'second counted down' });
      this.announcements.countDown(this.state.course.countDownTime);
      if (this.state.course.phase !== 'countdown') stop();
    });
  }

  private start(): void {
    void this.link.start();
    this.announcements.start();
    this.phoneService.start();
    this.runEvery(REDRAW_MS, () => this.redraw());
    this.runEvery(DRAFT_MS, () => this.saving.keepDraft());
    if (phone.kind === 'ios') void this.link.announceSport();
    else void this.explainBattery();
  }

  private pause(): void {
    this.redraw();
    this.link.pause();
    this.phoneService.pause();
    this.announcements.pause();
  }

  private resume(): void {
    this.link.resume();
    this.phoneService.resume();
    this.announcements.resume();
  }

  private async finish(by: Ending): Promise<void> {
    this.farewell = this.link.end();
    this.phoneService.end();
    this.announcements.end();
    if (by === 'screen') {
      // The next session of this user uploads it.
      await this.saving.keep();
      return;
    }
    const upload = this.saving.save().catch((error) => this.log(`the workout was not saved: ${error}`));
    const endsWithin = (ms: number) =>
      withTimeout(ms, upload).then(
        () => true,
        () => false,
      );
    // A slow network locks nobody in: the upload goes on, and tells by itself how it ends. But a workout that exists
    // only in memory would be lost if the user closed the app, so the screen stays open longer.
    const hasEnded =
      (await endsWithin(DEFAULT_TIMEOUT_MS)) ||
      (this.saving.isOnlyInMemory && (await endsWithin(MAX_UPLOAD_WAIT_MS)));
    if (!hasEnded) {
      this.saving.isInBackground = true;
      this.log('the upload goes on without its page');
    }
    this.leaveAfter(CLOSING_MS);
  }

  private discard(by: Ending): void {
    const hasBegun = this.state.course.startedAt > 0;
    if (hasBegun) this.farewell = this.link.end();
    this.phoneService.end();
    void this.saving.forgetDraft();
    if (hasBegun && by !== 'watch') this.announcements.end();
    if (by !== 'screen') this.leaveAfter(by === 'watch' ? CLOSING_WITH_WATCH_MS : CLOSING_MS);
  }

  private leaveAfter(ms: number): void {
    this.runAfter(ms, () => this.navigation.pop());
  }

  /** Every second one also asks for the position, where nobody tells it. */
  private redraw(): void {
    const sportTimes = this.seconds;
    if (sportTimes !== this.state.sportTimes) this.setState({ sportTimes });
    this.redraws++;
    if (phone.kind === 'ios' && this.isRunning && this.redraws % 2 === 0) {
      void this.measuring.askForNextPosition();
    }
  }

  private async explainBattery(): Promise<void> {
    const isExempt = await Iot.appManager.checkIsIgnoringBatteryOptimizations().catch(() => true);
    if (isExempt) return;
    this.setState({ showsBatteryTip: true });
    this.runAfter(TIP_MS, () => this.setState({ showsBatteryTip: false }));
  }
}
