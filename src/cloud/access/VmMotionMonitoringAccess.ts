import { ConsoleLog } from '../../platform/ConsoleLog';
import { backgroundClock } from '../../platform/clock';
import { HttpGet, HttpPost } from '../http';
import UrlUtils from '../UrlUtils';
import {
  createRequestIdHeader,
  encryptValue,
  getClientIdHeader,
  getJwtTokenHeader,
  getStandardHeaders,
  getTokenHeaders,
  JSON_HEADER,
  KEY_ID_HEADER,
  MULTIPART_HEADER,
  type OnFailure,
  type OnResponse,
  runCallbacks,
  type SessionParams,
} from './requestHelpers';

/** A health record or workout in the cloud. `functionId` is its type. */
export interface StoredRecord {
  functionId: string | number;
  functionData: string;
  deviceId: string;
}

/** New records of one watch, to upload. */
export interface RecordUpload {
  deviceId: string;
  stateList: { functionId: number; identifier: string; data: string }[];
}

/** A sport in the user's list of common sports. */
export interface SportTypeOrderItem {
  sportType: string;
  sectionIndex: number;
  listIndex: number;
  selectStyle: number;
  sportTypeName?: string;
}

/** An empty `deviceId` stands for all watches. */
interface DeviceParams extends SessionParams {
  deviceId?: string;
}

export interface RecordQuery extends DeviceParams {
  functionId: string | number;
  /** Format: YYYY-MM-DD HH:mm:ss. */
  startTime: string;
  endTime: string;
  pageSize?: number;
  pageNum?: number;
}

export interface StatisticQuery extends DeviceParams {
  functionId: string | number;
  condition: 'days' | 'weeks' | 'months' | 'years';
  /** Any day of the period. Format: YYYY-MM-DD. */
  date: string;
}

export interface WorkoutQuery extends DeviceParams {
  sportType: string;
  pageSize: number;
  pageNum: number;
}

export interface WorkoutStatisticQuery extends DeviceParams {
  sportType: string;
  condition: 'weeks' | 'months' | 'years' | 'all';
  date?: string;
  /** Another name for `vmtoken`, which some callers use. */
  vmToken?: string;
}

/** A period, with timestamps in milliseconds. */
export interface DayQuery extends DeviceParams {
  startTime: string | number;
  endTime: string | number;
}

/** Data for the menstrual cycle. All values are decimal strings, and the times are timestamps in milliseconds. */
export interface CycleValues {
  femaleRecentTime: string;
  femaleEndTime: string;
  femalePeriod: string;
  femaleCycle: string;
}

const CYCLE_REQUEST_DELAY_MS = 200;

const log = (message: string) => ConsoleLog._onConsoleLog('VmMotionMonitoringAccess', message);

/** Requests for health records, workouts and their statistics. */
export class VmMotionMonitoringAccess {
  /** Requests the health records or workouts of a period. */
  _onQueryUserExeciseDatas(
    params: RecordQuery,
    onSuccess?: OnResponse<{ list: StoredRecord[] }>,
    onFailure?: OnFailure,
  ): void {
    const { functionId, deviceId, startTime, endTime, pageSize = 10, pageNum = 1 } = params;
    const query = { deviceId, startTime, endTime, pageSize, pageNum };
    const request = { headers: getStandardHeaders(params), params: query };
    runCallbacks(HttpGet(UrlUtils._queryUserHostoryData(functionId), request), onSuccess, onFailure);
  }

  /** Requests the statistics for any type of health record, not only for heart rates. */
  _onQueryUserHeartRateStaticDatas<Statistics>(
    params: StatisticQuery,
    onSuccess?: OnResponse<Statistics>,
    onFailure?: OnFailure,
  ): void {
    const { functionId, condition, date, deviceId } = params;
    const request = { headers: getStandardHeaders(params), params: { date, deviceId } };
    const path = UrlUtils._queryUserHeartRateStaticData(functionId, condition);
    runCallbacks(HttpGet(path, request), onSuccess, onFailure);
  }

  /** Requests one page of the workouts, grouped by month. */
  _onQueryUserMotionRecordingDataList<Month>(
    params: WorkoutQuery,
    onSuccess?: OnResponse<{ list?: Month[]; pages?: number } | undefined>,
    onFailure?: OnFailure,
  ): void {
    const { sportType, pageSize, pageNum, deviceId } = params;
    const request = { headers: getStandardHeaders(params), params: { pageSize, pageNum, deviceId } };
    runCallbacks(
      HttpGet(UrlUtils._queryUserMotionRecordingDataList(sportType), request),
      onSuccess,
      onFailure,
    );
  }

  /** Requests the details of a workout. The track of a workout of many hours can have several megabytes. */
  _onQueryUserMotionRecordDetail<Detail>(
    params: SessionParams & { dataId: string | number },
    onSuccess?: OnResponse<Detail>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params), isLargeTransfer: true };
    runCallbacks(
      HttpGet(UrlUtils._queryUserMotionRecordDetail(params.dataId), request),
      onSuccess,
      onFailure,
    );
  }

  /** Requests the statistics for workouts. */
  _onQueryUserMotionStaticDatas<Statistics>(
    params: WorkoutStatisticQuery,
    onSuccess?: OnResponse<Statistics>,
    onFailure?: OnFailure,
  ): void {
    const { sportType, condition, date, deviceId, vmToken = params.vmtoken } = params;
    const request = {
      headers: getStandardHeaders({ ...params, vmtoken: vmToken }),
      params: { date, deviceId },
    };
    runCallbacks(
      HttpGet(UrlUtils._queryUserMotionStaticData(sportType, condition), request),
      onSuccess,
      onFailure,
    );
  }

  /** Uploads a workout with its track. */
  _onAddUserMotionTrajectory(
    params: SessionParams & { sportType: string },
    form: FormData,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const headers = {
      ...MULTIPART_HEADER,
      ...createRequestIdHeader(),
      ...KEY_ID_HEADER,
      ...getTokenHeaders(params),
    };
    runCallbacks(
      HttpPost(UrlUtils._addUserMotionRecordTrajectory(params.sportType), form, { headers }),
      (response) => {
        log('the workout was uploaded');
        onSuccess?.(response);
      },
      (failure) => {
        log(`the workout was not uploaded: ${failure.message}`);
        onFailure?.(failure);
      },
    );
  }

  /** Requests the user's common sports. */
  _onGetSportsListSequence(
    params: SessionParams,
    onSuccess?: OnResponse<SportTypeOrderItem[]>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(HttpGet(UrlUtils._getSportListsSequence(), request), onSuccess, onFailure);
  }

  /** Saves the user's common sports. */
  _onSetSportsListSequence(
    params: SessionParams & { sportTypes: SportTypeOrderItem[] },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(
      HttpPost(UrlUtils._setSportListsSequence(), params.sportTypes, request),
      onSuccess,
      onFailure,
    );
  }

  /** Uploads health records from a watch. */
  _onUploadHistoryData(
    params: SessionParams,
    recordUploads: RecordUpload[],
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params), isLargeTransfer: true };
    runCallbacks(HttpPost(UrlUtils._uploadHostoryData(), recordUploads, request), onSuccess, onFailure);
  }

  /** Requests the data of the menstrual cycle. The values in the response are encrypted. */
  _onGetWomenHealthData(
    params: SessionParams,
    onSuccess?: OnResponse<Partial<CycleValues>>,
    onFailure?: OnFailure,
  ): void {
    const headers = {
      ...JSON_HEADER,
      ...createRequestIdHeader(),
      ...getJwtTokenHeader(params),
      ...getClientIdHeader(params),
    };
    runCallbacks(HttpGet(UrlUtils._getWomenHealthUrl(), { headers }), onSuccess, onFailure);
  }

  /** Saves the data of the menstrual cycle. The values are encrypted here. */
  _onUpdateWomenHealthData(
    params: SessionParams & CycleValues,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const headers = {
      ...JSON_HEADER,
      ...createRequestIdHeader(),
      ...getJwtTokenHeader(params),
      ...getClientIdHeader(params),
    };
    const responsePromise = encryptCycleValues(params).then((body) =>
      HttpPost(UrlUtils._getWomenHealthUrl(), body, { headers }),
    );
    runCallbacks(responsePromise, onSuccess, onFailure);
  }

  /** Requests the daily totals of a period, for the goals. */
  _onGetTodayTargetStatisticData<Statistics>(
    params: DayQuery & { statisticType: number },
    onSuccess?: OnResponse<Statistics>,
    onFailure?: OnFailure,
  ): void {
    const { deviceId, startTime, endTime, statisticType } = params;
    const headers = {
      ...JSON_HEADER,
      ...createRequestIdHeader(),
      ...KEY_ID_HEADER,
      ...getJwtTokenHeader(params),
      ...getClientIdHeader(params),
    };
    const query = { deviceId, startTime, endTime, dateType: statisticType };
    runCallbacks(
      HttpGet(UrlUtils._getTodayTargetStatisticUrl(), { headers, params: query }),
      onSuccess,
      onFailure,
    );
  }

  /** Requests the vitality scores of a period. */
  _onGetUserPaiStatisticData<Statistics>(
    params: DayQuery,
    onSuccess?: OnResponse<Statistics>,
    onFailure?: OnFailure,
  ): void {
    runCallbacks(HttpGet(UrlUtils._getUserPaiStatisticUrl(), createDayRequest(params)), onSuccess, onFailure);
  }

  /** Requests the training load of a period. */
  _onGetTrainingLoadData<Statistics>(
    params: DayQuery,
    onSuccess?: OnResponse<Statistics>,
    onFailure?: OnFailure,
  ): void {
    runCallbacks(HttpGet(UrlUtils._getTrainingLoadUrl(), createDayRequest(params)), onSuccess, onFailure);
  }
}

function createDayRequest(params: DayQuery) {
  const { startTime, endTime, deviceId } = params;
  const headers = {
    ...JSON_HEADER,
    ...createRequestIdHeader(),
    ...getTokenHeaders(params),
    ...getClientIdHeader(params),
  };
  return { headers, params: { startTime, endTime, deviceId } };
}

/** Encrypts the values. Returns them after `CYCLE_REQUEST_DELAY_MS` at the earliest. */
async function encryptCycleValues(values: CycleValues): Promise<CycleValues> {
  const delayPromise = new Promise<void>((resolve) =>
    backgroundClock.setTimeout(resolve, CYCLE_REQUEST_DELAY_MS),
  );
  const [femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle] = await Promise.all([
    encryptValue(values.femaleRecentTime),
    encryptValue(values.femaleEndTime),
    encryptValue(values.femalePeriod),
    encryptValue(values.femaleCycle),
  ]);
  await delayPromise;
  return { femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle };
}
