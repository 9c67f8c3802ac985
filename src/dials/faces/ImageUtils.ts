import { phone } from '../../platform/phone';

const ENCODED_PLUS = '%2B';

export const ImageUtils = {
  /** Encodes a URL on iOS, which can't load unencoded ones. A plus sign that is already encoded stays as it is. */
  _dealWithImageUrl<Icon>(icon: Icon): Icon | string {
    if (phone.os !== 'ios' || typeof icon !== 'string') return icon;
    return icon.split(ENCODED_PLUS).map(encodeURI).join(ENCODED_PLUS);
  },
};
