import { QIV_FEEDBACK_SERVER_APIKEY } from '../../platform/constants';
import { EncrypUtils } from '../EncrypUtils';
import { HttpGet, HttpPost, HttpPut } from '../http';
import UrlUtils, { faqBaseURL } from '../UrlUtils';
import {
  answer,
  bothTokens,
  client,
  JSON_TYPE,
  keyId,
  MULTIPART_TYPE,
  type OnFailure,
  type OnResponse,
  requestId,
  type SessionParams,
  standard,
} from './requestHelpers';

/** `token` is the temporary one, which the cloud wants for questions and feedback. */
interface Asking extends SessionParams {
  token: string;
}

interface AboutFeedback extends Asking {
  feedbackId: string | number;
}

const asking = (params: Asking) => ({ 'X-VM-TemporaryToken': params.token, ...standard(params) });

interface LogUpload extends SessionParams {
  phoneModel: string;
  version: string;
  /** The archive as "file", and as "body" what it is about. */
  form: FormData;
}

/** Questions and answers. */
export class VMFeedbackAccess {
  _onGetTemporaryToken(
    params: SessionParams,
    onSuccess?: OnResponse<{ temporaryToken: string }>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: standard(params) };
    answer(HttpGet(UrlUtils._getTemporaryToken(), request), onSuccess, onFailure);
  }

  /** Ends the talk about a feedback. */
  _onFinishCommitFeedbackContent(params: AboutFeedback, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const path = UrlUtils._finishCommitFeedbackContent(params.feedbackId);
    answer(HttpPut(path, undefined, { headers: asking(params) }), onSuccess, onFailure);
  }

  _onCheckFeedbackDetail(params: AboutFeedback, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const path = UrlUtils._checkFeedbackDetail(params.feedbackId);
    answer(HttpGet(path, { headers: asking(params) }), onSuccess, onFailure);
  }

  /** Adds to the talk about a feedback. */
  _continusFeedbackState(
    params: AboutFeedback,
    content: object,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const path = UrlUtils._continusFeedbackState(params.feedbackId);
    answer(HttpPost(path, content, { headers: asking(params) }), onSuccess, onFailure);
  }

  _commitFeedbackContent(
    params: Asking,
    content: object,
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: asking(params) };
    answer(HttpPost(UrlUtils._commitFeedbackContent(), content, request), onSuccess, onFailure);
  }

  /** The user's feedback so far. */
  _checkFeedbackContent(params: Asking, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: asking(params) };
    answer(HttpGet(UrlUtils._checkFeedbackContent(), request), onSuccess, onFailure);
  }

  _onGetCommonProblems(
    params: Asking & { region: string },
    onSuccess?: OnResponse<{ list: { id: number; question: string }[] }>,
    onFailure?: OnFailure,
  ): void {
    const query = { pageSize: 999, pageNum: 999, region: params.region };
    const request = { headers: asking(params), params: query };
    answer(HttpGet(UrlUtils._getCommonProblems(), request), onSuccess, onFailure);
  }

  _getQuestionAnswer(
    params: Asking & { questionId: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const path = UrlUtils._getQuestionAnswer(params.questionId);
    answer(HttpGet(path, { headers: asking(params) }), onSuccess, onFailure);
  }

  _onUploadLog(params: LogUpload, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = {
      'Phone-Model': encodeURI(params.phoneModel),
      'X-VM-AppVersion': params.version,
      ...MULTIPART_TYPE,
      ...requestId(),
      'Content-Encoding': 'log-gzip',
      ...keyId,
      ...client(params),
      ...bothTokens(params),
    };
    answer(HttpPost(UrlUtils._upLoadErrorLogcat(), params.form, { headers }), onSuccess, onFailure);
  }

  /** The products that the help articles know; the callback gets the list alone. */
  _getVmProductList<Products>(
    params: { deviceType: string; timestamp: string },
    onSuccess?: (products: Products) => void,
    onFailure?: OnFailure,
  ): void {
    const { deviceType, timestamp } = params;
    const auth = EncrypUtils._onMD5EncryptHash(QIV_FEEDBACK_SERVER_APIKEY + timestamp);
    const request = HttpPost(
      faqBaseURL + UrlUtils._getFAQProductsUrl(),
      { device_type: deviceType },
      { headers: { ...JSON_TYPE, auth, timestamp } },
    );
    answer<Products>(request, ({ data }) => onSuccess?.(data), onFailure);
  }
}
