/*
 * Checks the tab bar's layout on phones simulated from URL parameters, with button heights on both
 * sides of the margin.
 */
import { describeSimulatedPhone } from '../../../sim/phone/describeSimulatedPhone';
import type { Phone } from '../../platform/phone';
import { getTabBarLayout } from './layoutSizes';

// Buttons of 16 lose to the margin of 24, while 48 wins. Width 350 means a window of 390.
it.each([
  ['?buttons=48', { height: 78, bottom: 48, width: 350 }],
  ['?buttons=16', { height: 78, bottom: 24, width: 350 }],
  ['', { height: 78, bottom: 24, width: 350 }],
  ['?phone=ios&buttons=34', { height: 64, bottom: 24, width: 350 }],
])(
  'places the tab bar above the system\'s buttons (phone with the URL parameters "%s")',
  (query, expectedLayout) => {
    const phone = describeSimulatedPhone(new URL(`http://phone/${query}`), []);
    expect(getTabBarLayout(phone as unknown as Phone)).toEqual(expectedLayout);
  },
);
