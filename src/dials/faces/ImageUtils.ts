import { phone } from '../../platform/phone';

const PLUS = '%2B';

export const ImageUtils = {
  /** Encodes a URL on iOS, which rejects others. An encoded plus sign must stay as it is. */
  _dealWithImageUrl<Icon>(icon: Icon): Icon | string {
    if (phone.os !== 'ios' || typeof icon !== 'string') return icon;
    return icon.split(PLUS).map(encodeURI).join(PLUS);
  },
};
