/*
 * Checks tabBarGeometry on phones simulated from URL parameters, Android and iOS.
 */
import { describeSimulatedPhone } from '../../../sim/phone/description';
import type { Phone } from '../../platform/phone';
import { tabBarGeometry } from './measures';

// The last row shows that iOS ignores its buttons: 34 exceeds the margin of 24, yet the bottom
// stays 24.
it.each([
  ['?buttons=48', { height: 78, bottom: 48, width: 350 }],
  ['?buttons=16', { height: 78, bottom: 24, width: 350 }],
  ['', { height: 78, bottom: 24, width: 350 }],
  ['?phone=ios&buttons=34', { height: 64, bottom: 24, width: 350 }],
])('keeps clear of the system buttons of a phone "%s"', (query, geometry) => {
  const phone = describeSimulatedPhone(new URL(`http://phone/${query}`), []);
  expect(tabBarGeometry(phone as unknown as Phone)).toEqual(geometry);
});
