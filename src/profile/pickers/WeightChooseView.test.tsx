/*
 * Checks the weight wheels on their own, in the profile dialog and in the first-run guide. The
 * first test scrolls the wheels and watches the callback. The second only reads where the
 * whole-number wheel starts.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { OverlayHost } from '../../app/widgets/overlay/OverlayHost';
import { FirstTimePage } from '../../home/guide/FirstTimePage';
import { createDefaultGuideValues } from '../../home/guide/selectInfoData';
import { WeightPage } from '../../home/guide/WeightPage';
import { phone } from '../../platform/phone';
import { WeightUnit } from '../../platform/units';
import { WeightChooseDialog } from './WeightChooseDialog';
import { WeightChooseView } from './WeightChooseView';

beforeEach(() => jest.useFakeTimers());

/**
 * Scrolls the first child of a wheel to a row, counted from 0, and then lets half a second of fake
 * time pass so that the wheel can settle. The factor 88 must equal the row height that
 * WeightChooseView passes on.
 */
function turnWheel(column: number, row: number) {
  const list = screen.getAllByRole('slider')[column]?.firstElementChild as HTMLElement;
  list.scrollTop = row * 88;
  fireEvent.scroll(list);
  act(() => jest.advanceTimersByTime(500));
}

it('reports the whole number and the tenths of a weight', () => {
  const sureFunc = jest.fn();
  render(<WeightChooseView unit="lb" highValue={154} lowValue={0} sureFunc={sureFunc} />);
  turnWheel(1, 5);
  expect(sureFunc.mock.lastCall).toEqual(['154', '0.5']);
  // The pound rows start at 44, so row 508 is 44 + 508 = 552. The tenths stay at 0.5 from the turn
  // before, as each call reports both wheels.
  turnWheel(0, 508);
  expect(sureFunc.mock.lastCall).toEqual(['552', '0.5']);
});

/**
 * Starting at the highest weight tests the end of the list without turning a wheel.
 */
const guideValues = { ...createDefaultGuideValues(), weightUnit: WeightUnit.Ib, weightHighData: 552 };

it.each([
  [
    'profile',
    <WeightChooseDialog
      key="profile"
      visible
      unit={WeightUnit.Ib}
      weight={552}
      onConfirm={() => {}}
      onCancel={() => {}}
    />,
  ],
  ['first-run guide', <WeightPage key="guide" values={guideValues} model={new FirstTimePage()} />],
])('offers up to 552 lb on an iPhone in the %s', (_, picker) => {
  // The platform is replaced before rendering, so that the pickers see an iPhone from their first
  // render.
  const osMock = jest.replaceProperty(phone, 'os', 'ios');
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      {picker}
    </SafeAreaInsetsContext>,
  );
  const wholeNumberWheel = screen.getAllByRole('slider')[0];
  expect(wholeNumberWheel?.getAttribute('aria-valuetext')).toBe('552');
  osMock.restore();
});
