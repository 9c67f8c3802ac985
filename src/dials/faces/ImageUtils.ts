import { phone } from '../../platform/phone';

const PLUS = '%2B';

export const ImageUtils = {
  /** Encodes a URL on iOS, which can't load unencoded ones. A plus sign that is already encoded stays as it is. */
  _dealWithImageUrl<Icon>(icon: Icon): Icon | string {
    if (phone.os !== 'ios' || typeof icon !== 'string') return icon;
    return icon.split(PLUS).map(encodeURI).join(PLUS);
  },
};
