/*
 * Holds the state and the actions of the vitality score screen, on top of the seven-day model. Two
 * flows run side by side: the cloud's response becomes the summary of the days, while a question
 * to the watch decides whether the prompt and today's score are shown. The watch's latest report
 * is kept in the navigation params, not in the state, and is merged into the summary whenever a
 * response is processed.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import type { DayQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { HealthFuctionType } from '../../device/enumerations';
import { isConnectedEvent, isSameWatch } from '../../device/presence/connectTypes';
import { readMonitoringSwitch } from '../../device/readMonitoringSwitch';
import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import type { CurrentVitalityScore } from '../../platform/native/watchData';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { runWhenParamsReady } from '../cardParams';
import { SevenDayModel, type SevenDayParams, type SevenDayState } from '../sevenDays/SevenDayModel';
import {
  type DayScore,
  type PaiStatisticData,
  parseWatchScore,
  type ScoreSummary,
  summarizeScores,
} from './summarizeScores';

export interface VitalityScoreParams extends SevenDayParams {
  /** Today's score from the watch's latest report. */
  todayVitalityProps?: CurrentVitalityScore;
}

declare module '../../app/navigation/types' {
  interface Routes {
    vitalityScoreScreen: VitalityScoreParams;
  }
}

export interface VitalityScoreState extends SevenDayState<ScoreSummary> {
  /** Whether to ask the user to turn on continuous heart rate monitoring. Without it, the score is incomplete. */
  isShowTopTips: boolean;
  /** Whether to show today's score. It's complete only if continuous monitoring is on. */
  isShowData: boolean;
  showLoading: boolean;
}

/**
 * Limits only how long the loading view is shown. An answer from the watch that comes later still
 * updates the screen.
 */
const LOADING_TIMEOUT_MS = 8000;
const { heart_rate_detect: HEART_RATE_MONITORING } = HealthFuctionType;
const cloud = new VmWatchFetchAccess();

export class VitalityScoreScreen extends SevenDayModel<ScoreSummary, VitalityScoreState> {
  constructor(protected override readonly navigation: ScreenNavigation<VitalityScoreParams>) {
    // The prompt without today's score is also what remains if the watch can't be asked.
    super(navigation, { isShowTopTips: true, isShowData: false, showLoading: true });
  }

  override onMount(): void {
    super.onMount();
    // The params must be set before the request is repeated, because `requestSummary` takes the
    // watch's score from them.
    this.listen('VitalityScoreReceived', (todayVitalityProps) => {
      this.navigation.setParams({ todayVitalityProps });
      this.latestRequest.repeat();
    });
    // A question to a disconnected watch has no result, so it is asked again on connection.
    // Disconnections and other watches are ignored.
    this.listen('ConnectEvent', (event) => {
      if (isConnectedEvent(event) && isSameWatch(event.mac, this.navigation.getParam('connectedMac')))
        void this._getHeartRateDetect();
    });
    this.runAfter(LOADING_TIMEOUT_MS, () => this.setState({ showLoading: false }));
    runWhenParamsReady(this, this.navigation, () => void this._getHeartRateDetect());
  }

  /** Today's score, even if other days are shown. */
  get todayScore(): DayScore | undefined {
    // A report from an earlier day gives no `watchScore`, so the cloud's score takes over.
    return this.watchScore ?? this.state.summary?.today;
  }

  private get watchScore(): DayScore | undefined {
    return parseWatchScore(this.navigation.getParam('todayVitalityProps'));
  }

  /** Turns on continuous heart rate monitoring on the watch. */
  _onSetHeartRateDetection = async (): Promise<void> => {
    if (!(await checkWatchConnection())) return;
    const mac = this.navigation.getParam('connectedMac');
    // A rejection and a timeout both end in the same message and leave the prompt in place.
    // Success hides the prompt but doesn't touch `isShowData`, which only `_getHeartRateDetect`
    // sets.
    try {
      await withTimeout(
        DEFAULT_TIMEOUT_MS,
        Iot.devicesManager.healthFunction(mac, HEART_RATE_MONITORING, true, ''),
      );
      this.setState({ isShowTopTips: false });
    } catch {
      toastShort(Strings('turn_on_failed'));
    }
  };

  protected requestSummary(query: DayQuery, lastDay: string): Promise<ScoreSummary> {
    // `watchScore` is read when the response is processed, not when the request starts, so a
    // report that arrives in between is included.
    return callCloud(cloud._onGetUserPaiStatisticData<PaiStatisticData | undefined>, query, (data) =>
      summarizeScores(data, lastDay, this.watchScore),
    );
  }

  /** Reads whether the watch monitors the heart rate continuously, and shows or hides the parts that depend on it. */
  private async _getHeartRateDetect(): Promise<void> {
    // Without a watch on the account there is nothing to turn on, so the prompt goes too.
    if (ConnectDevicePresence.getInstance().accountDeviceLists.length === 0) {
      this.setState({ isShowTopTips: false, showLoading: false });
      return;
    }
    // An error counts as no answer. Both flags then keep their values, so a failed question
    // doesn't hide a score that is already shown.
    const isMonitoringOn = await this.requestMonitoringState().catch(() => undefined);
    if (isMonitoringOn !== undefined)
      this.setState({ isShowTopTips: !isMonitoringOn, isShowData: isMonitoringOn });
    this.setState({ showLoading: false });
  }

  /** Returns undefined if the watch isn't connected or doesn't respond. */
  private async requestMonitoringState(): Promise<boolean | undefined> {
    const { devicesManager } = Iot;
    if (!(await devicesManager.isDeviceConnect(this.navigation.getParam('connectedMac')))) return undefined;
    return readMonitoringSwitch(HEART_RATE_MONITORING);
  }
}
