/*
 * Supplies the addresses for the app's requests and web pages, but sends nothing itself. The base
 * URLs are put together from the build settings when the module loads, while the functions of
 * `UrlUtils` build their results on each call. Most of these results are paths, which a caller has
 * to join to the matching base URL; a few are complete. Some pairs of functions return the same
 * path, so a path alone doesn't identify an operation. Importers also get the cloud keys and
 * `EncrypUtils` from here.
 */
import { buildSettings } from '../platform/buildSettings';
import { hostToUrl } from '../platform/cloudUrls';
import { createRequestId } from '../platform/createRequestId';

export * from './cloudKeys';
export { EncrypUtils } from './EncrypUtils';

/**
 * Calculated once on import, like the constants below, so a later change to `buildSettings`
 * doesn't reach them.
 */
export const baseURL = hostToUrl(buildSettings.cloudHost);
export const feedbackBaseURL = hostToUrl(buildSettings.helpdeskHost);
/**
 * Has the same host as `feedbackBaseURL` with one more segment, so the two bases can't be
 * exchanged.
 */
export const faqBaseURL = `${feedbackBaseURL}/qiv`;
export const STRAVA_URL = hostToUrl(buildSettings.stravaHost);

const websiteURL = hostToUrl(buildSettings.websiteHost);
export const AGREEMENT_URL = `${websiteURL}/pages/user-agreement`;
export const POLICY_URL = `${websiteURL}/pages/privacy-policy`;
export const WEBSITE_GUIDE_URL = `${websiteURL}/pages/watch-kesto-2-user-guide`;
export const SUPPORT_GUIDE_URL = `${hostToUrl(buildSettings.supportHost)}/product-help/watch-kesto`;

/**
 * Null and undefined aren't accepted, because encoding would turn them into the words `null` and
 * `undefined` within a path.
 */
type PathSegment = string | number;

/** Builds a path. The values are encoded so that none of them can add segments or parameters. */
function encodePath(fixedParts: TemplateStringsArray, ...segments: PathSegment[]): string {
  // Joins the fixed parts and the encoded values in turn. Only the values are encoded, so the
  // slashes of the template still separate segments: place 5 and `aa:bb` give
  // `/place/5/device/aa%3Abb`. An empty value leaves an empty segment, and text with half a
  // surrogate pair throws a `URIError`.
  return String.raw({ raw: fixedParts }, ...segments.map(encodeURIComponent));
}

/** The paths and URLs of the cloud, the helpdesk, the help articles and the websites. */
const UrlUtils = {
  _getRequestID: createRequestId,

  // Account and product catalogue
  _getproductInfo: (updateTime: string) =>
    `/vm/v4/watch/product${updateTime ? `?updateTime=${updateTime}` : ''}`,
  _getProductImage: () => '/vm/v4/watch/product/image',
  _getCodeUrl: () => '/vm/v4/watch/user/verificationCode',
  _getRegisterUrl: () => '/vm/v4/watch/user/register',
  _registerWatchUrl: () => '/vm/v4/watch/user/regular/register',
  _getResetPsdUrl: () => '/vm/v4/watch/user/refreshPassword',
  _getLoginUrl: () => '/vm/v4/watch/user/singleLogin',
  _loginWatchUrl: () => '/vm/v4/watch/user/regular/login',
  _getCheckClientIdUrl: () => '/vm/v4/watch/user/client/check',
  _userLogOut: () => '/vm/v4/watch/user/session',
  _getrRefreshtoken: () => '/vm/v4/watch/user/refreshtoken',
  _getCurrenTimeStamp: () => '/vm/v4/watch/user/currentTime',
  _getTemporaryToken: () => '/vm/v4/watch/user/temporary-token',
  _getSupportUrl: () => '/vm/v4/watch/support',
  // Returns the configured value unchanged and reads it on each call. It isn't a path of the cloud
  // like its neighbours.
  _getTaobaoTimeStamp: () => buildSettings.timeServer,

  // User profile
  _queryUserInfoData: () => '/vm/v4/watch/user/info',
  _addUserInfoData: () => '/vm/v4/watch/user/info/add',
  _updateUserInfo: () => '/vm/v4/watch/user/info/update',
  _queryUserInfoNewData: () => '/vm/v4/watch/user/personal/config',
  // Shares its path with `_queryUserInfoNewData`, so the request itself has to tell reading from
  // writing.
  _updateUserInfoNew: () => '/vm/v4/watch/user/personal/config',
  _updateUserInfoAvatar: () => '/vm/v4/watch/user/updateUserInfo',
  _getWomenHealthUrl: () => '/vm/v4/watch/user/config',

  // Records, workouts and statistics
  _uploadHostoryData: () => '/vm/v4/watch/device/function/batchReport',
  _queryUserHostoryData: (functionId: PathSegment) =>
    encodePath`/vm/v4/watch/user/function/${functionId}/log`,
  // Extends the path of `_queryUserHostoryData` by a period: function 3 with `week` ends in
  // `/function/3/log/week`.
  _queryUserHeartRateStaticData: (functionId: PathSegment, periodType: string) =>
    encodePath`/vm/v4/watch/user/function/${functionId}/log/${periodType}`,
  // Narrows the user's log to one watch by putting the device before the function.
  _queryDeviceHostoryData: (deviceId: string, functionId: PathSegment) =>
    encodePath`/vm/v4/watch/user/device/${deviceId}/function/${functionId}/log`,
  _queryDeviceHeartRateStaticData: (deviceId: string, functionId: PathSegment, periodType: string) =>
    encodePath`/vm/v4/watch/user/device/${deviceId}/function/${functionId}/log/${periodType}`,
  _queryUserMotionStaticData: (sportType: string, periodType: string) =>
    encodePath`/vm/v4/watch/user/sport/${sportType}/log/${periodType}`,
  // The fixed `auth` takes the place where `_queryUserMotionStaticData` puts its period, so no
  // period may have that name.
  _queryUserMotionRecordingDataList: (sportType: string) =>
    encodePath`/vm/v4/watch/user/sport/${sportType}/log/auth`,
  // Needs no sport type, as the record ID alone selects the workout.
  _queryUserMotionRecordDetail: (recordId: PathSegment) =>
    encodePath`/vm/v4/watch/user/sport/log/detail/${recordId}`,
  _addUserMotionRecordTrajectory: (sportType: string) =>
    encodePath`/vm/v4/watch/user/sport/${sportType}/log/add/auth`,
  _getSportListsSequence: () => '/vm/v4/watch/user/sport/type',
  _setSportListsSequence: () => '/vm/v4/watch/user/sport/type',
  // This path and the next two have a different first segment from the other cloud paths, so a
  // shared prefix can't simply be factored out.
  _getUserPaiStatisticUrl: () => '/quorvan/v4/watch/user/pai/statistics/day',
  _getTodayTargetStatisticUrl: () => '/quorvan/v4/watch/user/activity/statistics/day',
  _getTrainingLoadUrl: () => '/quorvan/v4/watch/user/trainingload/statistics/day',

  // Watch faces
  _getAllDials: () => '/vm/v4/watch/user/dial/all',
  _getMyDials: () => '/vm/v4/watch/user/dial/owned',
  // The fixed paths `all`, `owned` and `search` are on the same level, so a face ID must not equal
  // one of them. Encoding can't prevent that, but it keeps an ID with a slash within one segment.
  _getDialDetail: (faceId: PathSegment) => encodePath`/vm/v4/watch/user/dial/${faceId}`,
  _getSearchDial: () => '/vm/v4/watch/user/dial/search',
  _deleteDial: () => '/vm/v4/watch/user/dial/delete/batch',
  _dialAddUrl: (faceId: PathSegment) => encodePath`/vm/v4/watch/user/dial/${faceId}/add`,
  _onUpdateCustomDial: () => '/vm/v4/watch/user/dial/custom/auth',
  // Same path as `_onUpdateCustomDial`. Deletion differs, as it names the face in the path.
  _onGetCustomDial: () => '/vm/v4/watch/user/dial/custom/auth',
  _onDeleteCustomDial: (faceId: PathSegment) => encodePath`/vm/v4/watch/user/dial/custom/${faceId}`,
  _getDialBatchUrl: () => '/vm/v4/watch/user/dial/region/batch',

  // Watches, weather, firmware and GPS assistance data
  _getDeviceSign: () => '/vm/v4/watch/device/bleSign',
  _getConfirmationUrl: () => '/vm/v4/watch/device/bleSign',
  _getMacK1Value: () => '/vm/v4/watch/device/bleKey',
  _checkQrcode: (mac: string, pid: PathSegment, signature: string, userId: PathSegment) =>
    `/vm/v4/watch/device/qrCodeSign?mac=${mac}&pid=${pid}&signature=${signature}&userId=${userId}`,
  _getAddDeviceUrl: (placeId: PathSegment, mac: string) =>
    encodePath`/vm/v4/watch/user/place/${placeId}/device/${mac}`,
  // Identical to the path for adding a watch, so a change to one has to be made in both.
  _getDeleteDeviceUrl: (placeId: PathSegment, mac: string) =>
    encodePath`/vm/v4/watch/user/place/${placeId}/device/${mac}`,
  _getWatchAddDeviceUrl: () => '/vm/v4/watch/user/device/add',
  _getWatchDeleteDeviceUrl: () => '/vm/v4/watch/user/device/remove',
  _getDeviceListUrl: () => '/vm/v4/watch/user/devices',
  _isDeviceBound: () => '/vm/v4/watch/device-user/check',
  _getChangeValidityTimeUrl: () => '/vm/v4/watch/device-user/share/refresh',
  _setWatchDeviceInfo: () => '/vm/v4/watch/user/device/info',
  // Here `user` comes before `watch`, the reverse of the order in the neighbouring paths.
  _queryVersionAgreementUrl: () => '/vm/v4/user/watch/dev/info',
  _setVersionAgreementUrl: () => '/vm/v4/user/watch/dev/info',
  _getDevicePush: () => '/vm/v4/watch/user/device-setups',
  _getWeather: () => '/vm/v4/watch/user/weather/watch',
  _timeZone: () => '/vm/v4/watch/user/timezone',
  _checkOtaAvailable: () => '/vm/v4/watch/device/ota',
  _recordOtaNum: () => '/vm/v4/watch/ota/record',
  // A slash in the file name becomes `%2F`, so `a/b.bin` stays one segment and can't lead to
  // another folder.
  _downloadOtaFile: (fileName: string) => encodePath`/device/upgrade/download/${fileName}`,
  _onGetEpoFileData: () => '/vm/v4/watch/user/device/epo/download',

  // Feedback and frequent questions in the cloud
  _commitFeedbackContent: () => '/vm/v4/watch/user/feedback/',
  // The final slash belongs to the path, both here and for sending feedback. The paths with a
  // feedback ID have none at their end.
  _checkFeedbackContent: () => '/vm/v4/watch/user/feedback/',
  _continusFeedbackState: (feedbackId: PathSegment) =>
    encodePath`/vm/v4/watch/user/feedback/${feedbackId}/dialogue`,
  _finishCommitFeedbackContent: (feedbackId: PathSegment) =>
    encodePath`/vm/v4/watch/user/feedback/${feedbackId}/state`,
  _checkFeedbackDetail: (feedbackId: PathSegment) => encodePath`/vm/v4/watch/user/feedback/${feedbackId}`,
  _getCommonProblems: () => '/vm/v4/watch/faq',
  // Adds the question's ID to the path of `_getCommonProblems`, which takes no ID.
  _getQuestionAnswer: (questionId: PathSegment) => encodePath`/vm/v4/watch/faq/${questionId}`,
  _upLoadErrorLogcat: () => '/vm/v4/watch/user/appcrashlog',

  // Helpdesk: paths after `feedbackBaseURL`
  _getFeedbackProducts: () => '/feedback-watch/v1/getProducts',
  _getFeedbackIssueCategories: () => '/feedback-watch/v1/issueCategories',
  // Images go below `/feedback`, whereas products, categories and tickets are below
  // `/feedback-watch`.
  _uploadFeedbackImage: () => '/feedback/user_images/uploads',
  _generateImage: () => '/feedback/generateImage',
  _createTicket: () => '/feedback-watch/v1/createTicket',

  // Help articles: paths after `faqBaseURL`
  _getFAQProductsUrl: () => '/v1/getProducts',
  _getFAQProductsSectionUrl: (language: string, categoryId: PathSegment) =>
    encodePath`/v1/sections/language/${language}/categoryId/${categoryId}`,
  // Expects a section ID, where `_getFAQProductsSectionUrl` expects a category ID. Both have the
  // same type, so the compiler doesn't notice if they are mixed up.
  _getFAQProductsArticlesUrl: (language: string, sectionId: PathSegment) =>
    encodePath`/v1/articles/language/${language}/sectionId/${sectionId}`,
  _getFAQProductsArticlesVoteUrl: (language: string, articleId: PathSegment, behaviour: string) =>
    encodePath`/qiv/v1/vote/language/${language}/article/${articleId}/behavior/${behaviour}`,

  // Complete URLs
  _getPrivacyStatementUrl: () => POLICY_URL,
  // Complete, like the privacy address, so it must not be joined to a base URL.
  _getTermsUrl: () => AGREEMENT_URL,
  // Uses `encodePath` for query values too, since it also encodes `&` and `=`. A code of `x&y=1`
  // arrives as `x%26y%3D1` and can't add a second `grant_type`. `STRAVA_URL` stays outside the
  // template, because encoding would destroy its `://`.
  _getStravaAccessToken: (clientId: string, clientSecret: string, code: string) =>
    STRAVA_URL +
    encodePath`/oauth/token?client_id=${clientId}&client_secret=${clientSecret}&code=${code}&grant_type=authorization_code`,
};

export default UrlUtils;
