/*
 * Checks on several list screens that a failed read can be repeated with a tap, and that this
 * offer disappears once reading works. Each case replaces the read operation of one screen with a
 * mock that fails first and then returns an empty list.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentType } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../app/navigation/screenProps';
import { testNavigation } from '../../app/navigation/testing';
import { OTHER_WATCH } from '../../device/testing';
import { Iot } from '../../platform/native/Iot';
import { ContactsListScreenView } from '../notify/ContactsListScreenView';
import { ContactsListSearchScreenView } from '../notify/ContactsListSearchScreenView';
import { QuickReplyScreenView } from '../notify/QuickReplyScreenView';
import { AlarmListScreenView } from './alarms/AlarmListScreenView';
import { QuickCardScreenView } from './cards/QuickCardScreenView';
import { WorldClockScreenView } from './clocks/WorldClockScreenView';
import { TaskRemindersScreenView } from './tasks/TaskRemindersScreenView';

const { devicesManager } = Iot;
/**
 * One set of parameters serves every screen in the table, so it combines the fields of the watch
 * with an empty `addContactsList`.
 */
const navigation = testNavigation({ ...OTHER_WATCH, addContactsList: [] });

/**
 * A component of its own because `useScreenProps` is a hook and can't be called in the test body.
 */
function Shown({ View }: { View: ComponentType<never> }) {
  // The screens expect different props, so the cast lets one wrapper render them all.
  const Screen = View as unknown as ComponentType<object>;
  const input = { navigation, screenProps: useScreenProps() };
  return (
    <SafeAreaInsetsContext value={{ top: 0, left: 0, right: 0, bottom: 0 }}>
      <Screen {...input} />
    </SafeAreaInsetsContext>
  );
}

it.each([
  ['the alarms', AlarmListScreenView, 'getAlarmClock'],
  ['the world clocks', WorldClockScreenView, 'getWorldClock'],
  ['the tasks', TaskRemindersScreenView, 'getTaskReminder'],
  ['the cards', QuickCardScreenView, 'getQuickCardList'],
  ['the quick replies', QuickReplyScreenView, 'getQuickReplies'],
  ['the contacts', ContactsListScreenView, 'getContacts'],
  ['the phone book', ContactsListSearchScreenView, 'getPhoneContactList'],
] as const)('asks for %s again at a tap, but only when they could not be had', async (_, View, operation) => {
  jest.useFakeTimers();
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const read = jest.spyOn(devicesManager, operation);
  // The empty list is the harder case: the screen must not mistake it for a failed read.
  read.mockRejectedValueOnce(new Error('no')).mockResolvedValue('[]');
  // Runs inside `act`, so state changes caused by the timers are rendered before the next check.
  const settle = () => act(() => jest.advanceTimersByTimeAsync(1000));
  const name = 'Operation failed. Please try again.';
  render(<Shown View={View} />);
  await settle();
  fireEvent.click(screen.getByRole('button', { name }));
  await settle();
  // One read when the screen opens and one after the tap; a screen that retried by itself would
  // exceed this.
  expect(read).toHaveBeenCalledTimes(2);
  expect(screen.queryByRole('button', { name })).toBeNull();
});
