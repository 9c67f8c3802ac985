import { QIV_FEEDBACK_SERVER_APIKEY } from '../../platform/constants';
import { EncrypUtils } from '../EncrypUtils';
import { HttpGet, HttpPost } from '../http';
import UrlUtils, { faqBaseURL } from '../UrlUtils';
import { answer, JSON_TYPE, type OnFailure, type OnReply, type Session, standard } from './calling';

/** Questions and answers. */
export class VMFeedbackAccess {
  /** The cloud's own questions are asked for with a token of their own. */
  _onGetTemporaryToken(
    params: Session,
    onSuccess?: OnReply<{ temporaryToken: string }>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: standard(params) };
    answer(HttpGet(UrlUtils._getTemporaryToken(), request), onSuccess, onFailure);
  }

  _onGetCommonProblems(
    params: Session & { token: string; region: string },
    onSuccess?: OnReply<{ list: { id: number; question: string }[] }>,
    onFailure?: OnFailure,
  ): void {
    const headers = { 'X-VM-TemporaryToken': params.token, ...standard(params) };
    const query = { pageSize: 999, pageNum: 999, region: params.region };
    answer(HttpGet(UrlUtils._getCommonProblems(), { headers, params: query }), onSuccess, onFailure);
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
