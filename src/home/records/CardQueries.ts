import { toastShort } from '../../app/widgets/toast';
import type { DayQuery, RecordQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { ask, listOf } from '../../cloud/ask';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { Strings } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { endOfDay, startOfDay } from '../../platform/dates/calendar';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';
import { CycleRecord } from './CycleRecord';
import { CardFunction } from './cardFunctions';

/** A whole day of heart rates, one every five minutes. */
const HEART_RATES = 288;
/** The load is drawn on the workout card, whose own query should have been answered by then. */
const TRAINING_LOAD_DELAY = 800;

const dates = DateTimeChangeTool.instance;
const daysBack = (days: number) => dates._onGetLastMonthsDate(days);

interface TrainingLoadStatisticData {
  motion_mode?: { logTime: string; trainingLoad: number }[];
}

/**
 * Asks the cloud for what the cards show. Everything is asked for one watch, and an answer that comes when the
 * cards have changed to another one is dropped.
 */
export class CardQueries {
  private readonly cloud = new VmWatchFetchAccess();
  private readonly cycle: CycleRecord;

  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'cards'>,
  ) {
    this.cycle = new CycleRecord(home);
  }

  /** Makes a watch the one whose records the cards show. */
  _onGetCardData(id: string, onNew?: () => void, onSame?: () => void): void {
    const { home } = this;
    const mac = id.toLowerCase();
    home.log(`_onGetCardData ${mac}, until now ${home.getCardDataDeviceId}`);
    if (mac === home.getCardDataDeviceId) {
      onSame?.();
      return;
    }
    home.getCardDataDeviceId = mac;
    home.lastSixDayVitalityScore = 0;
    home.tranloadValue = 0;
    this.parts.cards.todayVitalityProps = {};
    this._onGetNetServerData(dates._onGetCUrrentDate());
    onNew?.();
  }

  /** `date` is today's, as "YYYY-MM-DD". */
  _onGetNetServerData(date: string): void {
    const { home } = this;
    if (!home.loginInfo) return;
    home.log(`_onGetNetServerData ${date}`);
    home.getServerDataRefreshDate = date;
    const deviceId = home.getCardDataDeviceId;
    this._onQueryVitalityData(date, deviceId);
    this._onQueryStepCountData(date, deviceId);
    this._onQueryMotionModeData(date, deviceId);
    this._onQuerySleepData(date, deviceId);
    this._onQueryBloodOxygenData(date, deviceId);
    this._onQueryStressData(date, deviceId);
    this._onGetFemaleHealthData();
    this._onQueryHeartRateData(date, deviceId);
    home.after(TRAINING_LOAD_DELAY, () => this._queryTodayTrainLoad(deviceId));
  }

  // One card each

  _onQueryVitalityData(_date: string, deviceId: string): void {
    const [startTime, endTime] = [`${daysBack(6)} 00:00:00`, `${daysBack(1)} 23:59:59`];
    this._onQueryUserExeciseDatas({ functionId: CardFunction.vitalityScore, startTime, endTime, deviceId });
  }

  _onQueryStepCountData(date: string, deviceId: string): void {
    const [startTime, endTime] = [`${date} 00:00:00`, `${date} 23:59:59`];
    this._onQueryUserExeciseDatas({ functionId: CardFunction.steps, startTime, endTime, deviceId });
  }

  _onQueryMotionModeData(date: string, deviceId: string): void {
    this.showTrainingLoad(0);
    const [startTime, endTime] = [`${daysBack(30)} 00:00:00`, `${date} 23:59:59`];
    this._onQueryUserExeciseDatas({ functionId: CardFunction.workout, startTime, endTime, deviceId });
  }

  _onQuerySleepData(date: string, deviceId: string): void {
    this.queryLastMonth(CardFunction.sleep, date, deviceId);
  }

  _onQueryBloodOxygenData(date: string, deviceId: string): void {
    this.queryLastMonth(CardFunction.bloodOxygen, date, deviceId);
  }

  _onQueryStressData(date: string, deviceId: string): void {
    this.queryLastMonth(CardFunction.stress, date, deviceId);
  }

  _onQueryHeartRateData(date: string, deviceId: string): void {
    this.queryLastMonth(CardFunction.heartRate, date, deviceId, HEART_RATES);
  }

  private queryLastMonth(functionId: number, date: string, deviceId: string, pageSize?: number): void {
    const clock = dates._onGetHourTimes();
    const [startTime, endTime] = [`${daysBack(30)} ${clock}`, `${date} ${clock}`];
    this._onQueryUserExeciseDatas({ functionId, startTime, endTime, deviceId, pageSize });
  }

  private _onQueryUserExeciseDatas(query: RecordQuery & { functionId: number; deviceId: string }): void {
    const { functionId, deviceId } = query;
    void ask(this.cloud._onQueryUserExeciseDatas, query, listOf).then(
      (list) => {
        if (!this.isStillShown(deviceId)) return;
        if (list.length > 0) this.parts.cards._onRefreshWatchData(list, true);
        else this.parts.cards._onEmptyWatchData(functionId);
      },
      () => this.isStillShown(deviceId) && toastShort(Strings('network_error')),
    );
  }

  _queryTodayTrainLoad(deviceId: string): void {
    const startTime = startOfDay(daysBack(6)).getTime();
    const endTime = endOfDay(dates._onGetCUrrentDate()).getTime();
    this._onGetTrainingLoadData({ startTime, endTime, deviceId });
  }

  private _onGetTrainingLoadData(query: DayQuery & { deviceId: string }): void {
    void ask(this.cloud._onGetTrainingLoadData<TrainingLoadStatisticData>, query).then(
      (data) => {
        const days = data?.motion_mode ?? [];
        const hasWorkout = this.home.state.exerciseHistoryData.length > 0;
        if (days.length === 0 || !hasWorkout || !this.isStillShown(query.deviceId)) return;
        const sum = days.reduce((total, { trainingLoad }) => total + trainingLoad, 0);
        this.home.tranloadValue = sum;
        this.showTrainingLoad(sum);
      },
      ({ message }) => this.home.log(`no training load: ${message}`),
    );
  }

  private showTrainingLoad(trainLoadValue: number): void {
    const { exerciseHistoryData } = this.home.state;
    if (exerciseHistoryData.length === 0) return;
    this.home.setState({
      exerciseHistoryData: exerciseHistoryData.map((workout) => ({ ...workout, trainLoadValue })),
    });
  }

  // The cycle

  _onGetFemaleHealthData(): void {
    void this.cycle._onGetFemaleHealthData();
  }

  private isStillShown(deviceId: string): boolean {
    return !this.home.isClosed && this.home.getCardDataDeviceId === deviceId;
  }
}
