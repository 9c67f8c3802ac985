/*
 * Renders each dialog on a test screen, operates it as a user would, and compares what its
 * callbacks report. The callbacks write to one shared list, so the tests check their order as well
 * as their values. `visible` stays set, so a dialog can still be used after it has reported a
 * result.
 */
import { fireEvent, screen } from '@testing-library/react';
import { pressBackKey } from '../../../sim/phone/backKey';
import { DataCache, HourTimeUnit } from '../../platform/DataCache';
import {
  enterText,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
  turnWheel,
} from '../navigation/screenTesting';
import { AccountCommonDialog } from './AccountCommonDialog';
import { OptionSheet } from './OptionSheet';
import { TextInputDialog } from './TextInputDialog';
import { TimeSheet } from './TimeSheet';

/**
 * Shared by all tests and emptied before each one.
 */
const results: unknown[] = [];
/** Returns a handler that adds its name to the results. */
const report = (name: string) => () => void results.push(name);
const reportValue = (value: unknown) => void results.push(value);

beforeEach(() => {
  jest.useFakeTimers();
  results.length = 0;
});

it('shows a message on an account screen, and calls the function of the tapped button', async () => {
  renderScreen(() => (
    <AccountCommonDialog
      visible
      title="Signed out"
      message="Sign in again?"
      negativeButtonTitle="LATER"
      onNegativeButtonPress={report('postponed')}
      positiveButtonTitle="SIGN IN"
      onPositiveButtonPress={report('signed in')}
    />
  ));
  expect(getScreenText()).toBe('Signed out | Sign in again? | LATER | SIGN IN');
  await tap('LATER', 'SIGN IN');
  expect(results).toEqual(['postponed', 'signed in']);
});

it('returns the option that the user has selected, and nothing if they close the sheet', async () => {
  renderScreen(() => (
    <OptionSheet
      visible
      title="Repeat"
      options={['never', 'daily', 'weekly'].map((value) => ({ value, title: value }))}
      value="never"
      onConfirm={reportValue}
      onCancel={report('closed')}
    />
  ));
  expect(getSelectedOptions()).toEqual(['never']);
  await tap('weekly', 'daily');
  expect(getSelectedOptions()).toEqual(['daily']);
  // CONFIRM reports both the closing and the option "daily". "weekly" is selected after that and
  // never reported, because CANCEL just closes the sheet.
  await tap('CONFIRM', 'weekly', 'CANCEL');
  expect(results).toEqual(['closed', 'daily', 'closed']);
  pressBackKey();
  fireEvent.click(screen.getByTestId('backdrop'));
  // Skips the three earlier results. The back key and a click on the backdrop each count as
  // closing.
  expect(results.slice(3)).toEqual(['closed', 'closed']);
});

it('returns the text that the user has entered, but never one that is not allowed', async () => {
  renderScreen(() => (
    <TextInputDialog
      visible
      titleText="Label"
      detailText="Alarm"
      placeholder="No label"
      isTextAllowed={(text) => text.length < 6}
      onConfirmClick={reportValue}
      onCancelClick={report('closed')}
    />
  ));
  expect(getScreenText()).toBe('Label | Alarm | CANCEL | CONFIRM');
  await enterText('Work');
  // This has seven characters, but fewer than six are allowed, so the field keeps "Work".
  await enterText('Workout');
  await tap('CONFIRM', 'CANCEL');
  // The Enter key confirms the text just as the button does.
  fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Enter' });
  expect(results).toEqual(['Work', 'closed', 'Work']);
});

it.each([
  ['24-hour', HourTimeUnit.HourTime24, '18'],
  ['12-hour', HourTimeUnit.HourTime12, '06'],
])('lets the user select a time in %s format', async (_, hourTimeUnit, hour) => {
  // The format comes from a shared cache, so it has to be set before the sheet is rendered.
  Object.assign(DataCache.getInstance().unitProps, { hourTimeUnit });
  renderScreen(() => (
    <TimeSheet visible title="Time" time="13:05" onConfirm={reportValue} onCancel={report('closed')} />
  ));
  // The initial time is 13:05. With the 12-hour format, the wheel turns from 01 to 06 and the
  // afternoon stays selected, so both formats give 18:05.
  turnWheel('Hour', hour);
  await tap('CONFIRM');
  // Unlike the option sheet, this one reports its value before the closing.
  expect(results).toEqual(['18:05', 'closed']);
});
