/*
 * Runs `refreshSession` against a token request that is stubbed to fail, and checks which screens
 * open and what the user then reads. Each table row pairs one failure with the expected `navigate`
 * calls and the expected toast.
 */
import { act } from '@testing-library/react';
import { CommonUtils } from '../../cloud/CommonUtils';
import { REQUEST_TIMEOUT_KEY, type RefreshFailure } from '../../cloud/tokenRefresh';
import { LoggedOutFailure } from '../../cloud/UserSession';
import { refreshSession } from './refreshSession';
import { getScreenText, renderScreen } from './screenTesting';

it.each<[title: string, failure: RefreshFailure, openedScreens: string[][], message: RegExp]>([
  [
    'opens the login screen and says why if the cloud rejects the session',
    new LoggedOutFailure(),
    [['Auth']],
    /expired/,
  ],
  ["continues the session if the cloud doesn't respond", REQUEST_TIMEOUT_KEY, [], /^$/],
])('%s', (_, failure, openedScreens, message) => {
  jest.spyOn(CommonUtils, '_refreshStravaToken').mockImplementation();
  // The stub calls `onFailure` synchronously, so the outcome is settled once `act` returns and the
  // test needn't wait.
  jest
    .spyOn(CommonUtils, '_onGetRefreshToken')
    .mockImplementation((_maxTokenAgeDays, _onSuccess, onFailure) => onFailure(failure));
  const navigation = renderScreen(() => null);
  act(() => refreshSession(navigation));
  expect(navigation.navigate.mock.calls).toEqual(openedScreens);
  expect(getScreenText()).toMatch(message);
});
