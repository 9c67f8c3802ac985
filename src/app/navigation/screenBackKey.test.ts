/*
 * Checks that the back key's handler follows the screen's focus and no longer runs once its
 * subscription is removed.
 */
import { pressBackKey } from '../../../sim/phone/backKey';
import { Router } from '../../platform/native/Router';
import { minimizeAppOnBackKey } from './screenBackKey';

it('moves the app to the background with the back key, unless another screen is open above', () => {
  const launchHome = jest.spyOn(Router, 'launchHome').mockImplementation();
  // The handler asks `isFocused` at each press, so changing this variable takes effect without
  // subscribing again.
  let isFocused = false;
  const subscription = minimizeAppOnBackKey({ isFocused: () => isFocused });
  expect(pressBackKey()).toBe(false);
  expect(launchHome).not.toHaveBeenCalled();
  isFocused = true;
  expect(pressBackKey()).toBe(true);
  expect(launchHome).toHaveBeenCalledTimes(1);
  subscription.remove();
  expect(pressBackKey()).toBe(false);
});
