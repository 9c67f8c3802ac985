import { fireEvent, render, screen } from '@testing-library/react';
import { CommonDialog, type CommonDialogProps } from './CommonDialog';
import { OverlayHost } from './overlay/OverlayHost';

function show(props: Partial<CommonDialogProps> = {}) {
  const calls = { leftButFunc: jest.fn(), rightButFunc: jest.fn() };
  const dialog = <CommonDialog content="Sure?" leftTitle="NO" rightTitle="YES" {...calls} {...props} />;
  render(
    <>
      {dialog}
      <OverlayHost />
    </>,
  );
  return calls;
}

const touchBesideCard = () => fireEvent.pointerDown(screen.getByTestId('backdrop'));

test('a button acts the moment the finger lands on it', () => {
  const { leftButFunc, rightButFunc } = show();
  fireEvent.pointerDown(screen.getByText('YES'));
  expect(rightButFunc).toHaveBeenCalledTimes(1);
  expect(leftButFunc).not.toHaveBeenCalled();
});

test.each([
  { name: 'the left button', props: {}, called: 'leftButFunc' },
  {
    name: 'the right button where that one declines',
    props: { isRightCancel: true },
    called: 'rightButFunc',
  },
] as const)('a touch beside the card counts as $name', ({ props, called }) => {
  const calls = show(props);
  touchBesideCard();
  expect(Object.entries(calls).filter(([, call]) => call.mock.calls.length > 0)).toEqual([
    [called, calls[called]],
  ]);
});

test('a dismissal of its own keeps the buttons out of it', () => {
  const onDismiss = jest.fn();
  const { leftButFunc } = show({ onDismiss });
  touchBesideCard();
  expect(onDismiss).toHaveBeenCalledTimes(1);
  expect(leftButFunc).not.toHaveBeenCalled();
});
