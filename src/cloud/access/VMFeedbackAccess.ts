import { QIV_FEEDBACK_SERVER_APIKEY } from '../../platform/constants';
import { EncrypUtils } from '../EncrypUtils';
import { HttpGet, HttpPost, HttpPut } from '../http';
import UrlUtils, { faqBaseURL } from '../UrlUtils';
import {
  createRequestIdHeader,
  getClientIdHeader,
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

/** `token` is a temporary token, which is required for questions and feedback. */
interface HelpParams extends SessionParams {
  token: string;
}

interface FeedbackParams extends HelpParams {
  feedbackId: string | number;
}

const getHelpHeaders = (params: HelpParams) => ({
  'X-VM-TemporaryToken': params.token,
  ...getStandardHeaders(params),
});

interface LogUploadParams extends SessionParams {
  phoneModel: string;
  version: string;
  /** Contains the archive as "file" and its description as "body". */
  form: FormData;
}

/** Requests for feedback, frequent questions and log uploads. */
export class VMFeedbackAccess {
  /** Requests the temporary token for the other requests of this class. */
  _onGetTemporaryToken(
    params: SessionParams,
    onSuccess?: OnResponse<{ temporaryToken: string }>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(HttpGet(UrlUtils._getTemporaryToken(), request), onSuccess, onFailure);
  }

  /** Closes the conversation about a feedback report. */
  _onFinishCommitFeedbackContent(
    params: FeedbackParams,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const path = UrlUtils._finishCommitFeedbackContent(params.feedbackId);
    runCallbacks(HttpPut(path, undefined, { headers: getHelpHeaders(params) }), onSuccess, onFailure);
  }

  /** Requests a feedback report with its conversation. */
  _onCheckFeedbackDetail(params: FeedbackParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const path = UrlUtils._checkFeedbackDetail(params.feedbackId);
    runCallbacks(HttpGet(path, { headers: getHelpHeaders(params) }), onSuccess, onFailure);
  }

  /** Adds a message to the conversation about a feedback report. */
  _continusFeedbackState(
    params: FeedbackParams,
    content: object,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const path = UrlUtils._continusFeedbackState(params.feedbackId);
    runCallbacks(HttpPost(path, content, { headers: getHelpHeaders(params) }), onSuccess, onFailure);
  }

  /** Sends a new feedback report. */
  _commitFeedbackContent(
    params: HelpParams,
    content: object,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getHelpHeaders(params) };
    runCallbacks(HttpPost(UrlUtils._commitFeedbackContent(), content, request), onSuccess, onFailure);
  }

  /** Requests the user's feedback reports. */
  _checkFeedbackContent(params: HelpParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getHelpHeaders(params) };
    runCallbacks(HttpGet(UrlUtils._checkFeedbackContent(), request), onSuccess, onFailure);
  }

  /** Requests the frequent questions. */
  _onGetCommonProblems(
    params: HelpParams & { region: string },
    onSuccess?: OnResponse<{ list: { id: number; question: string }[] }>,
    onFailure?: OnFailure,
  ): void {
    const query = { pageSize: 999, pageNum: 999, region: params.region };
    const request = { headers: getHelpHeaders(params), params: query };
    runCallbacks(HttpGet(UrlUtils._getCommonProblems(), request), onSuccess, onFailure);
  }

  /** Requests the answer to a frequent question. */
  _getQuestionAnswer(
    params: HelpParams & { questionId: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const path = UrlUtils._getQuestionAnswer(params.questionId);
    runCallbacks(HttpGet(path, { headers: getHelpHeaders(params) }), onSuccess, onFailure);
  }

  /** Uploads the log files. */
  _onUploadLog(params: LogUploadParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = {
      'Phone-Model': encodeURI(params.phoneModel),
      'X-VM-AppVersion': params.version,
      ...MULTIPART_HEADER,
      ...createRequestIdHeader(),
      'Content-Encoding': 'log-gzip',
      ...KEY_ID_HEADER,
      ...getClientIdHeader(params),
      ...getTokenHeaders(params),
    };
    runCallbacks(HttpPost(UrlUtils._upLoadErrorLogcat(), params.form, { headers }), onSuccess, onFailure);
  }

  /**
   * Requests the products for which there are help articles. `onSuccess` gets only the list, not the complete response.
   */
  _getVmProductList<Products>(
    params: { deviceType: string; timestamp: string },
    onSuccess?: (products: Products) => void,
    onFailure?: OnFailure,
  ): void {
    const { deviceType, timestamp } = params;
    const auth = EncrypUtils._onMD5EncryptHash(QIV_FEEDBACK_SERVER_APIKEY + timestamp);
    const responsePromise = HttpPost(
      faqBaseURL + UrlUtils._getFAQProductsUrl(),
      { device_type: deviceType },
      { headers: { ...JSON_HEADER, auth, timestamp } },
    );
    runCallbacks<Products>(responsePromise, ({ data }) => onSuccess?.(data), onFailure);
  }
}
