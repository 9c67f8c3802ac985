import { Platform } from 'react-native';
import { createSimulatedPhone } from '../../../sim/phone/simulatedPhone';
import type { Phone } from '../phone';
import { describeSystemPhone } from './systemPhone';

/** A browser is no phone: there the simulated one says what it is. */
export function phoneDescription(): Phone {
  return Platform.OS === 'web' ? createSimulatedPhone() : describeSystemPhone();
}
