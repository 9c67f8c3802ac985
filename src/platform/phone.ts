/*
 * Reads the phone's details once, on first import; importers share that object.
 */
import { getPhoneInfo } from './native/modules';
import type { Phone } from './PhoneApi';

export type { ColorScheme, Phone, PhoneSize } from './PhoneApi';

export const phone: Phone = getPhoneInfo();
