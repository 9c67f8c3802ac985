/*
 * Checks that a confirmation dialog requested outside any screen appears, closes and settles its
 * promise. Each test starts with the dialog open and its promise pending in `resultPromise`.
 */
import { act } from '@testing-library/react';
import { cancelConfirmDialogs, showConfirmDialog } from '../../platform/confirmDialog';
import { advanceTime, getScreenText, renderScreen, tap } from '../navigation/screenTesting';

let resultPromise: Promise<boolean>;

beforeEach(() => {
  jest.useFakeTimers();
  renderScreen(() => null);
  act(() => {
    resultPromise = showConfirmDialog({ content: 'May I?', leftTitle: 'No', rightTitle: 'Yes' });
  });
  expect(getScreenText()).toBe('May I? | No | Yes');
});

it.each([
  ['Yes', true],
  ['No', false],
])(
  'closes the dialog after a tap on "%s", and returns whether the user has accepted',
  async (button, isAccepted) => {
    await tap(button);
    expect(getScreenText()).toBe('');
    expect(await resultPromise).toBe(isAccepted);
  },
);

it('closes the dialog when the session ends, and neither accepts nor declines', async () => {
  // Expect the rejection before it's triggered, so that it never counts as unhandled.
  const expectation = expect(resultPromise).rejects.toThrow('cancelled');
  act(cancelConfirmDialogs);
  // The promise is rejected by a timer that starts when the dialog closes, so the fake clock has
  // to move on first.
  await advanceTime();
  await expectation;
  expect(getScreenText()).toBe('');
});
