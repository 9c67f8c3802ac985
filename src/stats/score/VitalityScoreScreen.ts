import type { ScreenNavigation } from '../../app/navigation/types';
import type { DayQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { HealthFuctionType } from '../../device/enumerations';
import { readMonitoringSwitch } from '../../device/readMonitoringSwitch';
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
  /** Today's score as the watch last told it. */
  todayVitalityProps?: CurrentVitalityScore;
}

declare module '../../app/navigation/types' {
  interface Routes {
    vitalityScoreScreen: VitalityScoreParams;
  }
}

export interface VitalityScoreState extends SevenDayState<ScoreSummary> {
  /** Whether the user is asked to let the watch measure all day, without which the score has gaps. */
  isShowTopTips: boolean;
  /** Whether today's points are shown, which only such a watch has in full. */
  isShowData: boolean;
  showLoading: boolean;
}

const MAX_LOADING_MS = 8000;
const { heart_rate_detect: HEART_RATE_MONITORING } = HealthFuctionType;
const cloud = new VmWatchFetchAccess();

export class VitalityScoreScreen extends SevenDayModel<ScoreSummary, VitalityScoreState> {
  constructor(protected override readonly navigation: ScreenNavigation<VitalityScoreParams>) {
    super(navigation, { isShowTopTips: false, isShowData: false, showLoading: true });
  }

  override onMount(): void {
    super.onMount();
    this.runAfter(MAX_LOADING_MS, () => this.setState({ showLoading: false }));
    runWhenParamsReady(this, this.navigation, () => void this._getHeartRateDetect());
  }

  /** Today's points, whichever days are on show. */
  get today(): DayScore | undefined {
    return this.watchScore ?? this.state.summary?.today;
  }

  private get watchScore(): DayScore | undefined {
    return parseWatchScore(this.navigation.getParam('todayVitalityProps'));
  }

  _onSetHeartRateDetection = async (): Promise<void> => {
    if (!(await checkWatchConnection())) return;
    const mac = this.navigation.getParam('connectedMac');
    await Iot.devicesManager.healthFunction(mac, HEART_RATE_MONITORING, true, '').then(
      () => this.setState({ isShowTopTips: false }),
      () => {},
    );
  };

  protected requestSummary(range: DayQuery, lastDay: Date): Promise<ScoreSummary> {
    return callCloud(cloud._onGetUserPaiStatisticData<PaiStatisticData | undefined>, range, (data) =>
      summarizeScores(data, lastDay, this.watchScore),
    );
  }

  private async _getHeartRateDetect(): Promise<void> {
    if (ConnectDevicePresence.getInstance().accountDeviceLists.length === 0) {
      this.setState({ showLoading: false });
      return;
    }
    const isMonitoringOnPromise = this.requestMonitoringState().catch(() => undefined);
    // A slow watch may measure all day already, and its answer counts whenever it comes. The phone answers before it.
    void withTimeout(2 * DEFAULT_TIMEOUT_MS, isMonitoringOnPromise).then(
      (isMonitoringOn) => this.setState({ isShowTopTips: !isMonitoringOn }),
      () => this.setState({ isShowTopTips: true }),
    );
    const isMonitoringOn = await isMonitoringOnPromise;
    if (isMonitoringOn !== undefined)
      this.setState({ isShowTopTips: !isMonitoringOn, isShowData: isMonitoringOn });
    this.setState({ showLoading: false });
  }

  /** Nothing when the watch does not tell. */
  private async requestMonitoringState(): Promise<boolean | undefined> {
    const { devicesManager } = Iot;
    if (!(await devicesManager.isDeviceConnect(this.navigation.getParam('connectedMac')))) return undefined;
    return readMonitoringSwitch(HEART_RATE_MONITORING);
  }
}
