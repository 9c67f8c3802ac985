/*
 * Takes the rendered tab through its loading phases: the first list, a reload of an empty account,
 * a newly added watch, and a list with one watch. Spinner and add button are compared as a pair,
 * so each step also proves that the other one is hidden.
 */
import { act, screen } from '@testing-library/react';
import { renderScreen } from '../../../app/navigation/screenTesting';
import { ConnectDevicePresence } from '../../../device/ConnectDevicePresence';
import { WATCH } from '../../../device/testing';
import { appEvents } from '../../../platform/events';
import { DeviceScreenView } from './DeviceScreenView';

it('shows a spinner only while the first list or the first added watch is loading, and never blocks the app', async () => {
  // The cloud never responds.
  jest.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation();
  const presence = ConnectDevicePresence.getInstance();
  const requestList = jest.spyOn(presence, '_getSortDeviceList').mockImplementation();
  const focusTab = () => act(async () => navigation.emit('didFocus'));
  // The mocked request never answers by itself. Loading lasts until this calls the callback of the
  // latest request, here with an empty account.
  const sendEmptyList = () => act(async () => requestList.mock.lastCall?.[1]([]));
  const getVisibleParts = () => ({
    spinner: screen.queryByRole('progressbar') !== null,
    addButton: screen.queryByText('Add device') !== null,
  });
  const navigation = renderScreen(DeviceScreenView);
  await focusTab();
  expect(getVisibleParts()).toEqual({ spinner: true, addButton: false });
  await sendEmptyList();
  expect(getVisibleParts()).toEqual({ spinner: false, addButton: true });

  await focusTab();
  expect(getVisibleParts()).toEqual({ spinner: false, addButton: true });
  await sendEmptyList();

  // After an empty list a plain reload kept the add button, but an added watch must bring the
  // spinner back.
  await act(async () => appEvents.emit('AddDeviceFinish', { ...WATCH, isBound: true, isConnected: true }));
  await focusTab();
  expect(getVisibleParts()).toEqual({ spinner: true, addButton: false });
  await sendEmptyList();

  // The watch is put straight into the shared presence and no answer follows, so it must appear
  // while a request is still open.
  presence.accountDeviceLists = [
    { ...WATCH, icon: '', title: 'Watch', type: '', nickName: '', isConnect: false },
  ];
  await focusTab();
  expect(requestList).toHaveBeenCalledTimes(5);
  expect(getVisibleParts()).toEqual({ spinner: false, addButton: false });
});
