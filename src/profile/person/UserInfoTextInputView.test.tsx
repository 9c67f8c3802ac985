/*
 * Checks the nickname dialog on its own: which texts its field accepts while typing, and which
 * text it passes on when confirmed.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { OverlayHost } from '../../app/widgets/overlay/OverlayHost';
import { onToast } from '../../app/widgets/testing';
import { UserInfoTextInputView } from './UserInfoTextInputView';

it('accepts only the characters of names and of a Zhuyin keyboard, and turns off autocorrection', () => {
  const onConfirmClick = jest.fn();
  const showToast = jest.fn();
  onToast(showToast);
  const callbacks = { onConfirmClick, onCancelClick: () => {} };
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <UserInfoTextInputView visible titleText="Edit nickname" detailText="Sam" {...callbacks} />
    </SafeAreaInsetsContext>,
  );
  const field = screen.getByRole('textbox');
  expect(field.getAttribute('autocorrect')).toBe('off');
  // The exclamation mark makes the second text invalid, so the field keeps the first one and shows
  // a single message. The phonetic letters pass here, because the dialog leaves the final check of
  // the name to its caller.
  for (const value of ['小ㄇㄧˇ', '小ㄇㄧˇ!']) fireEvent.change(field, { target: { value } });
  expect(showToast.mock.calls).toEqual([[expect.stringContaining('Only supports letters')]]);
  fireEvent.click(screen.getByText('CONFIRM'));
  expect(onConfirmClick.mock.calls).toEqual([['小ㄇㄧˇ']]);
});
