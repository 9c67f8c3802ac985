import type { Phone } from '../../src/platform/PhoneApi';
import { encryptPersonalValue } from '../cloud/ciphers/personalData';
import { isFirstModel, type WatchModel } from '../watch/models';
import { CommandFailure, Refusal } from './failures';

export type Kind = Phone['kind'];
type Calls = Record<string, unknown[]>;

export const isRefusal = (answer: unknown) =>
  answer instanceof Refusal && answer.code === CommandFailure.other;

/** How an answer looks on a kind of phone. */
export const FORMS = {
  refusal: isRefusal,
  anything: (answer: unknown) => !(answer instanceof Error),
  text: (answer: unknown) => typeof answer === 'string',
  flag: (answer: unknown) => typeof answer === 'boolean',
  number: (answer: unknown) => typeof answer === 'number',
  /** JSON text on both. */
  json: (answer: unknown) => typeof answer === 'string' && typeof JSON.parse(answer) === 'object',
  /** The value itself on both. */
  value: (answer: unknown) => typeof answer === 'object' && answer !== null,
  /** JSON text on Android, the value on iOS. */
  own: (answer: unknown, kind: Kind) => (kind === 'android' ? FORMS.json : FORMS.value)(answer),
};
export type Table = Partial<Record<keyof typeof FORMS, Calls>>;

export const FACE = '/cache/dial/face.bin';
export const ASSISTANCE = '/documents/assistance';
export const TRACK = '/documents/track.txt';
/** Operations that take the same arguments. */
const named = (names: string, args: unknown[]): Calls =>
  Object.fromEntries(names.split(/\s+/).map((name) => [name, args]));

const USER = { userId: '7', jwtToken: '', vmtoken: '', vmKeyId: '', color: '01', baseUrl: '' };
const CYCLE = { notifySwitch: true, period: 5 };

/** Lists that the first model does not have. */
const secondModelReads = (mac: string) =>
  named('getTaskReminder getQuickReplies getWorldClock getQuickCardList', [mac]);
const secondModelWrites = (mac: string) =>
  named('setTaskReminder setQuickReply setWorldClock setQuickCardList', [mac, []]);

/** What only a connected watch can do. */
export const ofWatch = ({ mac, pid }: WatchModel, kind: Kind): Table => ({
  anything: {
    ...named(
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
    setDialFilePath: [mac, FACE],
    galleryStart: [pid, mac, FACE, '120', []],
    setOtaFilePath: [mac, FACE, '1'],
    startSppUpdate: [pid, mac, 'V3'],
    startEpoFileSend: ['', ASSISTANCE],
    setContacts: [mac, []],
    setCardInfo: [mac, true, 3, '0,3,5'],
    setAlarmClock: [mac, []],
    ...(isFirstModel(pid) ? {} : secondModelWrites(mac)),
    setFemaleCycleConfig: [mac, CYCLE],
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
    ...(kind === 'android' && { getHealtKeepMonitor: [mac] }),
  },
  number: {
    getInitialSleepGoalFromWatch: [mac],
  },
  json: {
    getContacts: [mac],
    getAlarmClock: [mac],
    ...(isFirstModel(pid) && { getDialChangeData: [mac] }),
  },
  refusal: isFirstModel(pid)
    ? { commandDialsOrder: [mac, '0', ''], ...secondModelWrites(mac), ...secondModelReads(mac) }
    : { setDialChangeData: [mac, '2'], getDialChangeData: [mac] },
  value: {
    getFemaleCycleConfig: [mac],
    ...(kind === 'ios' && { getHealtKeepMonitor: [mac], isNotificationOpenning: [mac] }),
  },
  own: {
    getParamSetting: ['callSwitch'],
    queryWorkoutDetect: [mac],
    getCurrentVitalityScore: [mac],
    getVitalityScoreMonitor: [mac],
    getDeviceConfig: [mac],
    getColors: [mac],
    ...(isFirstModel(pid) ? {} : secondModelReads(mac)),
  },
});

/** What the phone does with the watch, or without it. */
export const aboutWatch = ({ mac, pid }: WatchModel, kind: Kind): Table => ({
  anything: {
    cancelScan: [],
    bindDevicePresence: [mac, { ...USER, pid }],
    reConnectDevicePresence: [mac, { ...USER, pid }],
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
    deleteFile: ['', FACE],
    cancelSppUpdate: ['', mac],
    checkEpoDataComplete: ['', ASSISTANCE],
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
  flag: {
    getBleSwitchStatus: [],
    isGpsEnabled: [],
    isDeviceConnect: [mac],
    isDeviceConnecting: [],
    checkDbStoreK1: [mac],
    isFileExists: [FACE],
    ...(kind === 'android' && { isNotificationOpenning: [mac] }),
  },
  json: {
    scanBLEDevice: [''],
    getAllConnectedDevice: [],
    getPhoneContactList: [mac],
    getCurrentLocation: [],
  },
  value: { getDevicePairedState: [mac] },
  own: { getUserConfig: ['7'] },
});

export const ofPhone = (kind: Kind): Table => ({
  anything: {
    ...named(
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
    exportFile: [TRACK],
    uploadImage: [{}, 'picture', 'image/png', 'http://cloud/picture', ''],
    setBar: [true],
    initIosPermission: [0],
    setFemaleHealthNotificationTask: [CYCLE],
    saveStravaCode: ['code'],
    setScreenDisable: [true],
  },
  text: {
    ...named(
      `getVersion getIMEI getSystemModel getTimeZone getNTPTimeStamp getRoomModel stravaAuth
      getStravaCode getLogFolder`,
      [],
    ),
    decodeImage: ['picture'],
    aesEncrypt: ['Ann'],
    aesDecrypt: [encryptPersonalValue('Ann')],
    ...(kind === 'android' && { gzipCompressFile: [TRACK] }),
  },
  flag: {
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
  value: kind === 'ios' ? { gzipCompressFile: [TRACK] } : {},
  own: { getExeciseDatas: [false] },
});

export const ofHealthPlatform: Table = {
  anything: {
    openHealthConnectSettings: [],
    openOrCloseHealthConnect: [true],
    revokeAllPermissions: [],
    deleteRecordsByUuids: ['Steps', []],
    deleteRecordsByTimeRange: ['Steps', 0, 1],
  },
  flag: { isServiceBind: [''], initialize: [''], isInitialize: [] },
  number: { getSdkStatus: [''] },
  value: {
    requestPermission: [[], ''],
    getGrantedPermissions: [],
    insertRecords: [[{ recordType: 'Steps', time: 1, value: 2 }]],
    readRecords: ['Steps'],
    aggregateRecord: ['Steps'],
  },
  refusal: { readRecord: ['Steps', 'unknown'] },
};

export const ofPush: Table = { anything: { initMqttSDK: ['{}'], disConnectMqtt: [] } };

export const ofStore: Table = {
  anything: named(
    `queryUserMotionRecordDetail getTrainingLoadData queryUserMotionRecordingData
      getUserPaiStatisticData getTodayTargetStatictisData queryUserMotionStaticDatas
      queryOriginalData queryConditionData syncData saveConditionData`,
    [{}],
  ),
};
