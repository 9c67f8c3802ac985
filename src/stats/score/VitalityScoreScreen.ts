import type { ScreenNavigation } from '../../app/navigation/types';
import type { DayQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { HealthFuctionType } from '../../device/enumerations';
import { readMonitorSwitch } from '../../device/monitorSwitch';
import { Iot } from '../../platform/native/Iot';
import type { CurrentVitalityScore } from '../../platform/native/watchData';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { onceKnown } from '../fromCard';
import { SevenDayModel, type SevenDayParams, type SevenDayState } from '../sevenDays/SevenDayModel';
import {
  type DayScore,
  liveScore,
  type PaiStatisticData,
  type ScoreFigures,
  scoreFigures,
} from './scoreFigures';

export interface VitalityScoreParams extends SevenDayParams {
  /** Today's score as the watch last told it. */
  todayVitalityProps?: CurrentVitalityScore;
}

declare module '../../app/navigation/types' {
  interface Routes {
    vitalityScoreScreen: VitalityScoreParams;
  }
}

export interface VitalityScoreState extends SevenDayState<ScoreFigures> {
  /** Whether the user is asked to let the watch measure all day, without which the score has gaps. */
  isShowTopTips: boolean;
  /** Whether today's points are shown, which only such a watch has in full. */
  isShowData: boolean;
  showLoading: boolean;
}

const LONGEST_WAIT = 8000;
const { heart_rate_detect: monitoring } = HealthFuctionType;
const cloud = new VmWatchFetchAccess();

export class VitalityScoreScreen extends SevenDayModel<ScoreFigures, VitalityScoreState> {
  constructor(protected override readonly navigation: ScreenNavigation<VitalityScoreParams>) {
    super(navigation, { isShowTopTips: false, isShowData: false, showLoading: true });
  }

  override onMount(): void {
    super.onMount();
    this.runAfter(LONGEST_WAIT, () => this.setState({ showLoading: false }));
    onceKnown(this, this.navigation, () => void this._getHeartRateDetect());
  }

  /** Today's points, whichever days are on show. */
  get today(): DayScore | undefined {
    return this.live ?? this.state.figures?.today;
  }

  private get live(): DayScore | undefined {
    return liveScore(this.navigation.getParam('todayVitalityProps'));
  }

  _onSetHeartRateDetection = async (): Promise<void> => {
    if (!(await checkWatchConnection())) return;
    const mac = this.navigation.getParam('connectedMac');
    await Iot.devicesManager.healthFunction(mac, monitoring, true, '').then(
      () => this.setState({ isShowTopTips: false }),
      () => {},
    );
  };

  protected query(range: DayQuery, lastDay: Date): Promise<ScoreFigures> {
    return callCloud(cloud._onGetUserPaiStatisticData<PaiStatisticData | undefined>, range, (data) =>
      scoreFigures(data, lastDay, this.live),
    );
  }

  private async _getHeartRateDetect(): Promise<void> {
    if (ConnectDevicePresence.getInstance().accountDeviceLists.length === 0) {
      this.setState({ showLoading: false });
      return;
    }
    const answer = this.readMonitoring().catch(() => undefined);
    // A slow watch may measure all day already, and its answer counts whenever it comes. The phone answers before it.
    void withTimeout(2 * DEFAULT_TIMEOUT_MS, answer).then(
      (isOn) => this.setState({ isShowTopTips: !isOn }),
      () => this.setState({ isShowTopTips: true }),
    );
    const isOn = await answer;
    if (isOn !== undefined) this.setState({ isShowTopTips: !isOn, isShowData: isOn });
    this.setState({ showLoading: false });
  }

  /** Nothing when the watch does not tell. */
  private async readMonitoring(): Promise<boolean | undefined> {
    const { devicesManager } = Iot;
    if (!(await devicesManager.isDeviceConnect(this.navigation.getParam('connectedMac')))) return undefined;
    return readMonitorSwitch(monitoring);
  }
}
