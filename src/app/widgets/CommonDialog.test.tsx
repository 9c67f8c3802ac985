/*
 * Checks which callback the dialog runs for a touch on a button and for a touch next to the card.
 * The dialog is rendered together with an `OverlayHost`, and each touch is a single `pointerDown`
 * without a release or click, so a handler that waits for the end of a tap would fail here.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { CommonDialog, type CommonDialogProps } from './CommonDialog';
import { OverlayHost } from './overlay/OverlayHost';

function renderDialog(props: Partial<CommonDialogProps> = {}) {
  const callbacks = { leftButFunc: jest.fn(), rightButFunc: jest.fn() };
  // `props` is spread last, so a test can override the texts and callbacks given before it.
  const dialog = <CommonDialog content="Sure?" leftTitle="NO" rightTitle="YES" {...callbacks} {...props} />;
  render(
    <>
      {dialog}
      <OverlayHost />
    </>,
  );
  return callbacks;
}

const touchBackdrop = () => fireEvent.pointerDown(screen.getByTestId('backdrop'));

test('a button reacts as soon as the finger touches it', () => {
  const { leftButFunc, rightButFunc } = renderDialog();
  fireEvent.pointerDown(screen.getByText('YES'));
  expect(rightButFunc).toHaveBeenCalledTimes(1);
  expect(leftButFunc).not.toHaveBeenCalled();
});

test.each([
  { name: 'the left button', props: {}, called: 'leftButFunc' },
  {
    name: 'the right button if that is the one that declines',
    props: { isRightCancel: true },
    called: 'rightButFunc',
  },
] as const)('a tap next to the card counts as $name', ({ props, called }) => {
  const callbacks = renderDialog(props);
  touchBackdrop();
  // Comparing the list of callbacks that ran, instead of looking at one of them, also proves that
  // the other button's callback stayed silent.
  expect(Object.entries(callbacks).filter(([, callback]) => callback.mock.calls.length > 0)).toEqual([
    [called, callbacks[called]],
  ]);
});

test('if `onDismiss` is set, a tap next to the card calls only that', () => {
  const onDismiss = jest.fn();
  const { leftButFunc } = renderDialog({ onDismiss });
  touchBackdrop();
  expect(onDismiss).toHaveBeenCalledTimes(1);
  expect(leftButFunc).not.toHaveBeenCalled();
});
