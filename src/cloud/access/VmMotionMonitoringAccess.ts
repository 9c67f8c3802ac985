import { ConsoleLog } from '../../platform/ConsoleLog';
import { HttpGet, HttpPost } from '../http';
import UrlUtils from '../UrlUtils';
import {
  createRequestIdHeader,
  encryptValue,
  getClientHeader,
  getStandardHeaders,
  getTokenHeader,
  getTokenHeaders,
  JSON_HEADER,
  KEY_ID_HEADER,
  MULTIPART_HEADER,
  type OnFailure,
  type OnResponse,
  runCallbacks,
  type SessionParams,
} from './requestHelpers';

/** A record of a watch function as the cloud keeps it. */
export interface StoredRecord {
  functionId: string | number;
  functionData: string;
  deviceId: string;
}

/** The new records of one watch. */
export interface RecordReport {
  deviceId: string;
  stateList: { functionId: number; identifier: string; data: string }[];
}

/** One of the user's common sports. */
export interface SportTypeOrderItem {
  sportType: string;
  sectionIndex: number;
  listIndex: number;
  selectStyle: number;
  sportTypeName?: string;
}

/** Of these, an empty `deviceId` means every watch. */
interface DeviceParams extends SessionParams {
  deviceId?: string;
}

export interface RecordQuery extends DeviceParams {
  functionId: string | number;
  /** YYYY-MM-DD HH:mm:ss. */
  startTime: string;
  endTime: string;
  pageSize?: number;
  pageNum?: number;
}

export interface StatisticQuery extends DeviceParams {
  functionId: string | number;
  condition: 'days' | 'weeks' | 'months' | 'years';
  /** Any day of the period, YYYY-MM-DD. */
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
  /** The second token, which goes by another name here. */
  vmToken?: string;
}

/** In milliseconds. */
export interface DayQuery extends DeviceParams {
  startTime: string | number;
  endTime: string | number;
}

/** What the cycle calendar needs, as decimal texts; the times in milliseconds. */
export interface CycleValues {
  femaleRecentTime: string;
  femaleEndTime: string;
  femalePeriod: string;
  femaleCycle: string;
}

const MIN_CYCLE_REQUEST_MS = 200;

const log = (message: string) => ConsoleLog._onConsoleLog('VmMotionMonitoringAccess', message);

/** Health records, workouts and what the cloud works out from them. */
export class VmMotionMonitoringAccess {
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

  _onQueryUserMotionRecordDetail<Detail>(
    params: SessionParams & { dataId: string | number },
    onSuccess?: OnResponse<Detail>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(
      HttpGet(UrlUtils._queryUserMotionRecordDetail(params.dataId), request),
      onSuccess,
      onFailure,
    );
  }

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

  _onGetSportsListSequence(
    params: SessionParams,
    onSuccess?: OnResponse<SportTypeOrderItem[]>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(HttpGet(UrlUtils._getSportListsSequence(), request), onSuccess, onFailure);
  }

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

  _onUploadHistoryData(
    params: SessionParams,
    reports: RecordReport[],
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(HttpPost(UrlUtils._uploadHostoryData(), reports, request), onSuccess, onFailure);
  }

  /** The values come enciphered. */
  _onGetWomenHealthData(
    params: SessionParams,
    onSuccess?: OnResponse<Partial<CycleValues>>,
    onFailure?: OnFailure,
  ): void {
    const headers = {
      ...JSON_HEADER,
      ...createRequestIdHeader(),
      ...getTokenHeader(params),
      ...getClientHeader(params),
    };
    runCallbacks(HttpGet(UrlUtils._getWomenHealthUrl(), { headers }), onSuccess, onFailure);
  }

  /** Enciphers the values itself. */
  _onUpdateWomenHealthData(
    params: SessionParams & CycleValues,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const headers = {
      ...JSON_HEADER,
      ...createRequestIdHeader(),
      ...getTokenHeader(params),
      ...getClientHeader(params),
    };
    const request = encryptCycleValues(params).then((body) =>
      HttpPost(UrlUtils._getWomenHealthUrl(), body, { headers }),
    );
    runCallbacks(request, onSuccess, onFailure);
  }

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
      ...getTokenHeader(params),
      ...getClientHeader(params),
    };
    const query = { deviceId, startTime, endTime, dateType: statisticType };
    runCallbacks(
      HttpGet(UrlUtils._getTodayTargetStatisticUrl(), { headers, params: query }),
      onSuccess,
      onFailure,
    );
  }

  _onGetUserPaiStatisticData<Statistics>(
    params: DayQuery,
    onSuccess?: OnResponse<Statistics>,
    onFailure?: OnFailure,
  ): void {
    runCallbacks(HttpGet(UrlUtils._getUserPaiStatisticUrl(), createDayRequest(params)), onSuccess, onFailure);
  }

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
    ...getClientHeader(params),
  };
  return { headers, params: { startTime, endTime, deviceId } };
}

async function encryptCycleValues(values: CycleValues): Promise<CycleValues> {
  const [femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle] = await Promise.all([
    encryptValue(values.femaleRecentTime),
    encryptValue(values.femaleEndTime),
    encryptValue(values.femalePeriod),
    encryptValue(values.femaleCycle),
    new Promise((resolve) => setTimeout(resolve, MIN_CYCLE_REQUEST_MS)),
  ]);
  return { femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle };
}
