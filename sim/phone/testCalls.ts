/*
 * Lists sample calls of the phone's operations, grouped by the type of result that they must give.
 * A test can take a group, run its operations with the listed arguments and pass each result to
 * the function in `RESULT_CHECKS` that has the same key. Where the outcome depends on the watch
 * model or the system, a function builds the group: `getTaskReminder` is under `failure` for the
 * first model, but under `platformFormat` for others. The keys of the groups come from
 * `RESULT_CHECKS`, so a new result type needs its check first.
 */
import type { Phone } from '../../src/platform/PhoneApi';
import { encryptPersonalValue } from '../cloud/ciphers/personalData';
import { isFirstModel, type WatchInfo } from '../watch/watchInfo';
import { CommandFailureCode, OperationFailure } from './failures';

/**
 * Taken from the app's own phone type, so the calls can't name a system that the app doesn't know.
 */
export type PhoneOs = Phone['os'];
/**
 * Maps the name of an operation to the one list of arguments for its call. Names are object keys,
 * so within a result type a second entry for the same operation replaces the first.
 */
type ArgumentsByOperation = Record<string, unknown[]>;

/**
 * The code has to match as well. An `OperationFailure` with another code, or a plain `Error`,
 * isn't accepted, so a call under `failure` can't pass by failing in a different way.
 */
export const isCommandFailure = (result: unknown) =>
  result instanceof OperationFailure && result.code === CommandFailureCode.other;

/** Functions that check the type of a result. */
export const RESULT_CHECKS = {
  failure: isCommandFailure,
  // Accepts `undefined`, `null` and `false`, so it suits operations without a useful result. It
  // can refuse a failed call only if the caller catches the error and passes it in as the result.
  anything: (result: unknown) => !(result instanceof Error),
  // The empty string passes, too, so this doesn't show that the operation had something to tell.
  text: (result: unknown) => typeof result === 'string',
  boolean: (result: unknown) => typeof result === 'boolean',
  // `NaN` passes as well, because its type is number.
  number: (result: unknown) => typeof result === 'number',
  /** A JSON string on Android and iOS. */
  json: (result: unknown) => typeof result === 'string' && typeof JSON.parse(result) === 'object',
  /** An object on Android and iOS. */
  object: (result: unknown) => typeof result === 'object' && result !== null,
  /** A JSON string on Android, an object on iOS. */
  platformFormat: (result: unknown, os: PhoneOs) =>
    (os === 'android' ? RESULT_CHECKS.json : RESULT_CHECKS.object)(result),
};
/**
 * Each key is optional, so a group names only the result types that it needs. Code that goes
 * through a group has to cope with absent ones.
 */
export type CallsByResultType = Partial<Record<keyof typeof RESULT_CHECKS, ArgumentsByOperation>>;

/**
 * Shared by calls that hand a file to the watch, such as `setDialFilePath` and `setOtaFilePath`,
 * and by `isFileExists` and `deleteFile`. A file prepared for them has to be at this path.
 * `isFileExists` only has to return a boolean, so it passes with or without the file.
 */
export const FACE_PATH = '/cache/dial/face.bin';
/**
 * Both `startEpoFileSend` and `checkEpoDataComplete` get this path, one with the watch calls and
 * the other with the manager calls.
 */
export const ASSISTANCE_DATA_PATH = '/documents/assistance';
/**
 * Goes to `exportFile` and `gzipCompressFile`. The latter has to return text on Android and an
 * object on iOS.
 */
export const TRACK_PATH = '/documents/track.txt';
/** Creates calls of several operations with the same arguments. */
const createCalls = (names: string, args: unknown[]): ArgumentsByOperation =>
  Object.fromEntries(names.split(/\s+/).map((name) => [name, args]));

/**
 * Has no `pid`, because that depends on the watch. The two calls that use these values spread them
 * into a new object and add it there.
 */
const BINDING_PARAMS = { userId: '7', jwtToken: '', vmtoken: '', vmKeyId: '', color: '01', baseUrl: '' };
/**
 * The same object goes to `setFemaleCycleConfig` and `setFemaleHealthNotificationTask`, so an
 * operation that changed its argument would also change the other call.
 */
const CYCLE_CONFIG = { notifySwitch: true, period: 5 };

/** Lists that only the second watch model has. */
const createSecondModelReads = (mac: string) =>
  createCalls('getTaskReminder getQuickReplies getWorldClock getQuickCardList', [mac]);
/**
 * The four calls share one argument list, including the empty array. They are expected to work on
 * a watch that isn't the first model, and to fail with the code `other` on the first model.
 */
const createSecondModelWrites = (mac: string) =>
  createCalls('setTaskReminder setQuickReply setWorldClock setQuickCardList', [mac, []]);

/** Returns calls of operations that need a connected watch. */
export const createWatchCalls = ({ mac, pid }: WatchInfo, os: PhoneOs): CallsByResultType => ({
  anything: {
    ...createCalls(
      `setR1AndR1Sign sendR1AndSign setKeyAndSessionKey sendR2CheckResult sendAuthRequest
      sendAuthResult bindDevice connectBleDevice pairingDevice resetDevice getBattery
      findDevice stopFindDevice listerSportData requestLogUpload queryDataNotUpload`,
      [mac],
    ),
    sendCurrentTime: [mac, false],
    syncHeartRateData: [120, 50, 70],
    sendWeather: [mac, '{}'],
    sendNewWeather: [mac, '{}'],
    setTimeFormat: [mac, '1'],
    setLengthUnit: [mac, '1'],
    setTemperatureUnit: [mac, '1'],
    setLanguageType: [mac, 'pt_BR'],
    setUserInfo: ['', '180', '75', '0', '1'],
    healthFunction: [mac, 'heartRateDetect', true, ''],
    switchDisturbMode: [mac, 'disturbMode', true],
    switchWorkoutDetect: [mac, true],
    switchOpenCamera: [mac, true],
    openOrCloseCamera: [mac, true],
    setCallRemind: [mac, true],
    setCallSwitch: [mac, true],
    setVitalityScoreMonitor: [mac, true],
    setPhoneSportData: ['1', '2', '3', '4', '5', '6'],
    sendSedenWaterReminder: [mac, 'sedentary', true, '60', { startTime: '0', endTime: '0' }],
    setHealtKeepMonitor: [mac, { staticHeartRateHigh: 255 }],
    setDailyTarget: ['8000', '4', '400'],
    setDailyTargetToQIV: ['{"steps":"2000","distance":"4","calory":"400"}'],
    setSleepGoalToWatch: [mac, 480],
    setMessageSwitch: [mac, '{"totalToggle":true}'],
    setMsgSwitch: [mac, '1'.repeat(256), true],
    setAllMsgSwitch: [mac, null],
    ...(isFirstModel(pid) ? { setDialChangeData: [mac, '2'] } : { commandDialsOrder: [mac, '0', ''] }),
    setDialFilePath: [mac, FACE_PATH],
    galleryStart: [pid, mac, FACE_PATH, '120', []],
    setOtaFilePath: [mac, FACE_PATH, '1'],
    startSppUpdate: [pid, mac, 'V3'],
    startEpoFileSend: ['', ASSISTANCE_DATA_PATH],
    setContacts: [mac, []],
    setCardInfo: [mac, true, 3, '0,3,5'],
    setAlarmClock: [mac, []],
    ...(isFirstModel(pid) ? {} : createSecondModelWrites(mac)),
    setFemaleCycleConfig: [mac, CYCLE_CONFIG],
    setCommonSportsType: [mac, [1]],
  },
  text: {
    getFirmwareVersion: [mac],
    getSnNumber: [mac],
    getCardInfo: [mac],
    getQrcodeInfo: [mac],
    paramsNegotiate: ['', mac],
    consultSppParams: [pid, mac],
    checkSportLinkage: ['02', '02', mac],
    ...(os === 'android' && { getHealtKeepMonitor: [mac] }),
  },
  number: {
    getInitialSleepGoalFromWatch: [mac],
  },
  json: {
    getContacts: [mac],
    getAlarmClock: [mac],
    ...(isFirstModel(pid) && { getDialChangeData: [mac] }),
  },
  failure: isFirstModel(pid)
    ? { commandDialsOrder: [mac, '0', ''], ...createSecondModelWrites(mac), ...createSecondModelReads(mac) }
    : { setDialChangeData: [mac, '2'], getDialChangeData: [mac] },
  object: {
    getFemaleCycleConfig: [mac],
    ...(os === 'ios' && { getHealtKeepMonitor: [mac], isNotificationOpenning: [mac] }),
  },
  platformFormat: {
    getParamSetting: ['callSwitch'],
    queryWorkoutDetect: [mac],
    getCurrentVitalityScore: [mac],
    getVitalityScoreMonitor: [mac],
    getDeviceConfig: [mac],
    getColors: [mac],
    ...(isFirstModel(pid) ? {} : createSecondModelReads(mac)),
  },
});

/** Returns calls of operations that also work without a connected watch. */
export const createWatchManagerCalls = ({ mac, pid }: WatchInfo, os: PhoneOs): CallsByResultType => ({
  anything: {
    cancelScan: [],
    bindDevicePresence: [mac, { ...BINDING_PARAMS, pid }],
    reConnectDevicePresence: [mac, { ...BINDING_PARAMS, pid }],
    cancelAddTask: [mac],
    cancelConnectProgress: [mac],
    disConnectDevice: [mac],
    disConnectAllDevice: [],
    onDestory: [],
    unBindDevice: [mac],
    removePairingDevice: [mac],
    unRegisterReceiver: [],
    openNotification: [mac],
    updateUserConfig: ['callRemind', true, '7'],
    saveUserConfig: [{ callRemind: true }, '7'],
    deleteFile: ['', FACE_PATH],
    cancelSppUpdate: ['', mac],
    checkEpoDataComplete: ['', ASSISTANCE_DATA_PATH],
    startUpdateHeading: [],
    stopUpdateHeading: [],
    startSendGpsToDevice: [{}, mac],
    syncSportDataToNotify: [{}, mac],
    initSpeechUtility: [],
    startSpeak: ['Go'],
    stopSpeak: [],
    reportJsError: ['', '', ''],
  },
  text: { checkSportGpsPath: ['track'], checkContactName: ['Ann'], getWatchLogFolder: [] },
  boolean: {
    getBleSwitchStatus: [],
    isGpsEnabled: [],
    isDeviceConnect: [mac],
    isDeviceConnecting: [],
    checkDbStoreK1: [mac],
    isFileExists: [FACE_PATH],
    ...(os === 'android' && { isNotificationOpenning: [mac] }),
  },
  json: {
    scanBLEDevice: [''],
    getAllConnectedDevice: [],
    getPhoneContactList: [mac],
    getCurrentLocation: [],
  },
  object: { getDevicePairedState: [mac] },
  platformFormat: { getUserConfig: ['7'] },
});

/**
 * Needs only the system, because no call here names a watch. `gzipCompressFile` changes its result
 * type with the system, and `getExeciseDatas` its format: a JSON string on Android, an object on
 * iOS. The argument of `aesDecrypt` is encrypted when the group is built, so the operation gets a
 * value that was really encrypted.
 */
export const createAppManagerCalls = (os: PhoneOs): CallsByResultType => ({
  anything: {
    ...createCalls(
      `startAutomatically runBackground removeLocationListener unBindLocationService
      openStepSensor openGPS initGoogleFit initAppleHealth startCallService startGetMusic
      stopGetMusic allowNotification goSettingPermission cancelFemaleHealthNotificationTask
      getTimeChangeListener cancelChangeListener deleteStravaCode refreshStravaToken
      startSetting`,
      [],
    ),
    updateExeciseDatas: [[]],
    deleteConfigs: [[]],
    reactLog: ['Test', 'line'],
    closeStepSensor: [-1],
    bindLocationService: ['2'],
    startOrStop: [false, -1],
    gzipCompressUploadInfo: [{}, {}],
    exportFile: [TRACK_PATH],
    uploadImage: [{}, 'picture', 'image/png', 'http://cloud/picture', ''],
    setBar: [true],
    initIosPermission: [0],
    setFemaleHealthNotificationTask: [CYCLE_CONFIG],
    saveStravaCode: ['code'],
    setScreenDisable: [true],
  },
  text: {
    ...createCalls(
      `getVersion getIMEI getSystemModel getTimeZone getNTPTimeStamp getRoomModel stravaAuth
      getStravaCode getLogFolder`,
      [],
    ),
    decodeImage: ['picture'],
    aesEncrypt: ['Ann'],
    aesDecrypt: [encryptPersonalValue('Ann')],
    ...(os === 'android' && { gzipCompressFile: [TRACK_PATH] }),
  },
  boolean: {
    checkIsIgnoringBatteryOptimizations: [],
    getPhoneIs12Hour: [],
    openMqttRequest: [],
    isMqttRequest: [],
    isOpenNotification: [],
    isSystemHasApp: ['com.google.android.gm'],
    hasPermission: ['CAMERA'],
    requestPermission: ['CAMERA'],
  },
  json: { getCurrentLocation: [false] },
  object: os === 'ios' ? { gzipCompressFile: [TRACK_PATH] } : {},
  platformFormat: { getExeciseDatas: [false] },
});

/**
 * A constant, because neither the arguments nor the result types depend on a watch or a system.
 * `readRecord` asks for the ID "unknown" and has to fail with the code `other`, so no record may
 * have that ID.
 */
export const healthPlatformCalls: CallsByResultType = {
  anything: {
    openHealthConnectSettings: [],
    openOrCloseHealthConnect: [true],
    revokeAllPermissions: [],
    deleteRecordsByUuids: ['Steps', []],
    deleteRecordsByTimeRange: ['Steps', 0, 1],
  },
  boolean: { isServiceBind: [''], initialize: [''], isInitialize: [] },
  number: { getSdkStatus: [''] },
  object: {
    requestPermission: [[], ''],
    getGrantedPermissions: [],
    insertRecords: [[{ recordType: 'Steps', time: 1, value: 2 }]],
    readRecords: ['Steps'],
    aggregateRecord: ['Steps'],
  },
  failure: { readRecord: ['Steps', 'unknown'] },
};

/**
 * `initMqttSDK` gets its settings as JSON text, here an empty object. Neither call has to return
 * anything in particular.
 */
export const pushCalls: CallsByResultType = { anything: { initMqttSDK: ['{}'], disConnectMqtt: [] } };

/**
 * The names are split at any whitespace, so they can run over several lines, but a space or line
 * break at either end would add an operation with an empty name. All of these calls share one
 * argument object.
 */
export const statisticsStoreCalls: CallsByResultType = {
  anything: createCalls(
    `queryUserMotionRecordDetail getTrainingLoadData queryUserMotionRecordingData
      getUserPaiStatisticData getTodayTargetStatictisData queryUserMotionStaticDatas
      queryOriginalData queryConditionData syncData saveConditionData`,
    [{}],
  ),
};
