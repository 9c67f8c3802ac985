import { phone } from '../../platform/phone';

const PLUS = '%2B';

export const ImageUtils = {
  /** iOS takes only addresses that are encoded, where a plus that is encoded already has to stay one. */
  _dealWithImageUrl<Icon>(icon: Icon): Icon | string {
    if (phone.os !== 'ios' || typeof icon !== 'string') return icon;
    return icon.split(PLUS).map(encodeURI).join(PLUS);
  },
};
