import { Platform } from 'react-native';
import { describeSimulatedPhone } from '../../../sim/phone/description';
import type { Phone } from '../phone';
import { describeSystemPhone } from './systemPhone';

/** A browser is no phone: there the simulated one says what it is. */
export function phoneDescription(): Phone {
  return Platform.OS === 'web'
    ? describeSimulatedPhone(new URL(window.location.href), navigator.languages)
    : describeSystemPhone();
}
