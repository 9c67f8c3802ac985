/*
 * Gathers the requests of seven specialised objects in one object, so that callers need to know
 * only the name of a request. Creating an instance first creates these objects and then copies
 * references to their functions into its own fields. A call therefore goes straight to the
 * function of the specialised object, with the same arguments and callbacks, and nothing is added
 * or checked here. A new request has to be added to its specialised object and then listed here.
 */
import { VMFeedbackAccess } from './access/VMFeedbackAccess';
import { VmDeviceAcess } from './access/VmDeviceAcess';
import { VmDialAccess } from './access/VmDialAccess';
import { VmLoginAccess } from './access/VmLoginAccess';
import { VmMotionMonitoringAccess } from './access/VmMotionMonitoringAccess';
import { VmOtherAccess } from './access/VmOtherAccess';
import { VmUserInfoAccess } from './access/VmUserInfoAccess';

export { TIMESTAMP } from '../platform/storageKeys';

/** All requests to the cloud. Most callers use them through `callCloud`, which adds the tokens of the session. */
export class VmWatchFetchAccess {
  /**
   * These fields have to stay above the others. Fields are initialised from top to bottom, so a
   * request listed before its object would read from undefined and the constructor would throw.
   */
  readonly vmLoginAccess = new VmLoginAccess();
  readonly userInfoAccess = new VmUserInfoAccess();
  readonly motionAccess = new VmMotionMonitoringAccess();
  readonly dialInfoAccess = new VmDialAccess();
  readonly deviceAccess = new VmDeviceAcess();
  readonly feedbackAccess = new VMFeedbackAccess();
  readonly otherAccess = new VmOtherAccess();

  /**
   * The functions are copied, not bound. One that isn't an arrow function would get this object as
   * `this` when called through it, not `vmLoginAccess`. Replacing a function on `vmLoginAccess`
   * later doesn't change the copy here either.
   */
  _onGetProductInfo = this.vmLoginAccess._onGetProductInfo;
  _onGetCodeUrl = this.vmLoginAccess._onGetCodeUrl;
  _onGetRegisterUrl = this.vmLoginAccess._onGetRegisterUrl;
  _onGetResetPsdUrl = this.vmLoginAccess._onGetResetPsdUrl;
  _onGetLoginUrl = this.vmLoginAccess._onGetLoginUrl;
  _onUserLogOut = this.vmLoginAccess._onUserLogOut;
  _onGetProductImage = this.vmLoginAccess._onGetProductImage;
  _onRegisterWatchUrl = this.vmLoginAccess._onRegisterWatchUrl;
  _onLoginWatchUrl = this.vmLoginAccess._onLoginWatchUrl;
  _onCheckClientIdUrl = this.vmLoginAccess._onCheckClientIdUrl;

  _onAddUserInfoData = this.userInfoAccess._onAddUserInfoData;
  _onQueryUserInfoData = this.userInfoAccess._onQueryUserInfoData;
  _onUpdateUserInfoData = this.userInfoAccess._onUpdateUserInfoData;
  _onHttpSaveUnit = this.userInfoAccess._onHttpSaveUnit;
  _onSaveStravaCode = this.userInfoAccess._onSaveStravaCode;
  _onUpdateUserInfoAvatar = this.userInfoAccess._onUpdateUserInfoAvatar;
  /**
   * The words of the name are in another order in `userInfoAccess`, so a search for one name
   * doesn't find the other. The reply differs from that of `_onQueryUserInfoData`, too: the gender
   * is encrypted text here and a number there.
   */
  _onQueryUserNewInfoData = this.userInfoAccess._onQueryUserInfoNewData;
  _onUpdateUserInfoNewData = this.userInfoAccess._onUpdateUserInfoNewData;

  _onQueryUserExeciseDatas = this.motionAccess._onQueryUserExeciseDatas;
  _onQueryUserHeartRateStaticDatas = this.motionAccess._onQueryUserHeartRateStaticDatas;
  _onQueryUserMotionRecordingDataList = this.motionAccess._onQueryUserMotionRecordingDataList;
  _onQueryUserMotionRecordDetail = this.motionAccess._onQueryUserMotionRecordDetail;
  _onQueryUserMotionStaticDatas = this.motionAccess._onQueryUserMotionStaticDatas;
  _onAddUserMotionTrajectory = this.motionAccess._onAddUserMotionTrajectory;
  _onGetSportsListSequence = this.motionAccess._onGetSportsListSequence;
  _onSetSportsListSequence = this.motionAccess._onSetSportsListSequence;
  /**
   * The records go into a body between the parameters and the callbacks, as an array with one
   * entry for each watch. `_onAddUserMotionTrajectory` takes its form in the same place.
   */
  _onUploadHistoryData = this.motionAccess._onUploadHistoryData;
  _onGetWomenHealthData = this.motionAccess._onGetWomenHealthData;
  _onUpdateWomenHealthData = this.motionAccess._onUpdateWomenHealthData;
  _onGetTodayTargetStatisticData = this.motionAccess._onGetTodayTargetStatisticData;
  _onGetUserPaiStatisticData = this.motionAccess._onGetUserPaiStatisticData;
  _onGetTrainingLoadData = this.motionAccess._onGetTrainingLoadData;

  _onGetAllDials = this.dialInfoAccess._onGetAllDials;
  _onGetMyDials = this.dialInfoAccess._onGetMyDials;
  _onGetDialDetail = this.dialInfoAccess._onGetDialDetail;
  _onDeleteDial = this.dialInfoAccess._onDeleteDial;
  _onAddMyDial = this.dialInfoAccess._onAddMyDial;
  _onGetSearchDial = this.dialInfoAccess._onGetSearchDial;
  /**
   * The form is passed inside the parameters as `formData`, so the callbacks follow directly after
   * them.
   */
  _onUpdateCustomDial = this.dialInfoAccess._onUpdateCustomDial;
  _onGetCustomDial = this.dialInfoAccess._onGetCustomDial;
  _onDeleteCustomDial = this.dialInfoAccess._onDeleteCustomDial;

  _onGetDeviceSign = this.deviceAccess._onGetDeviceSign;
  _onCheckR2AndR2Sign = this.deviceAccess._onCheckR2AndR2Sign;
  _onGetAddDeviceUrl = this.deviceAccess._onGetAddDeviceUrl;
  _onGetDeleteDeviceUrl = this.deviceAccess._onGetDeleteDeviceUrl;
  _onGetDeviceListUrl = this.deviceAccess._onGetDeviceListUrl;
  _onCheckQrcode = this.deviceAccess._onCheckQrcode;
  _onGetDeviceKeyByHttp = this.deviceAccess._onGetDeviceKeyByHttp;
  _onCheckOtaAvailable = this.deviceAccess._onCheckOtaAvailable;
  _setTimeZone = this.deviceAccess._setTimeZone;
  _queryVersionAgreementUrl = this.deviceAccess._queryVersionAgreementUrl;
  _setVersionAgreementUrl = this.deviceAccess._setVersionAgreementUrl;
  _recordOtaNumber = this.deviceAccess._recordOtaNumber;
  _onDevicePush = this.deviceAccess._onDevicePush;
  _onGetWeather = this.deviceAccess._onGetWeather;
  _isDeviceBound = this.deviceAccess._isDeviceBound;
  _onWatchAddDeviceUrl = this.deviceAccess._onWatchAddDeviceUrl;
  _onWatchDeleteDeviceUrl = this.deviceAccess._onWatchDeleteDeviceUrl;
  _setWatchDeviceInfo = this.deviceAccess._setWatchDeviceInfo;
  /**
   * The only request for watch faces that comes from `deviceAccess` instead of `dialInfoAccess`.
   * It takes a list of ids and returns an array with the details of the faces.
   */
  _onGetDialBatch = this.deviceAccess._onGetDialBatch;

  /**
   * Its reply has a `temporaryToken`, which `_onGetCommonProblems` takes as its `token`, so this
   * request has to come first.
   */
  _onGetTemporaryToken = this.feedbackAccess._onGetTemporaryToken;
  _onFinishCommitFeedbackContent = this.feedbackAccess._onFinishCommitFeedbackContent;
  _onCheckFeedbackDetail = this.feedbackAccess._onCheckFeedbackDetail;
  _continusFeedbackState = this.feedbackAccess._continusFeedbackState;
  _commitFeedbackContent = this.feedbackAccess._commitFeedbackContent;
  _checkFeedbackContent = this.feedbackAccess._checkFeedbackContent;
  _onUploadLog = this.feedbackAccess._onUploadLog;
  _onGetCommonProblems = this.feedbackAccess._onGetCommonProblems;
  _getQuestionAnswer = this.feedbackAccess._getQuestionAnswer;
  _getVmProductList = this.feedbackAccess._getVmProductList;

  _onGetPGYerVesion = this.otherAccess._onGetPGYerVesion;
  _onGetAppStoreVersion = this.otherAccess._onGetAppStoreVersion;
  _onGetTimeStamp = this.otherAccess._onGetTimeStamp;
  /**
   * Returns the new tokens to the caller, who has to use them in place of the old ones in later
   * requests.
   */
  _onRefreshToken = this.otherAccess._onRefreshToken;
}
