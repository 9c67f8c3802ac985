import { act, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../../app/navigation/screenProps';
import { createTestNavigation } from '../../../app/navigation/testing';
import { OverlayHost } from '../../../app/widgets/overlay/OverlayHost';
import { ConnectDevicePresence } from '../../../device/ConnectDevicePresence';
import { WATCH } from '../../../device/testing';
import { appEvents } from '../../../platform/events';
import { DeviceScreenView } from './DeviceScreenView';

const navigation = createTestNavigation<object>();

function TestScreen() {
  return (
    <SafeAreaInsetsContext value={{ top: 0, left: 0, right: 0, bottom: 0 }}>
      <DeviceScreenView navigation={navigation as never} screenProps={useScreenProps()} />
      <OverlayHost />
    </SafeAreaInsetsContext>
  );
}

it('shows a spinner only while the first list or the first added watch is loading, and never blocks the app', async () => {
  // The cloud never responds.
  jest.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation();
  const presence = ConnectDevicePresence.getInstance();
  const requestList = jest.spyOn(presence, '_getSortDeviceList').mockImplementation();
  const focusTab = () => act(async () => navigation.emit('didFocus'));
  const sendEmptyList = () => act(async () => requestList.mock.lastCall?.[1]([]));
  const getVisibleParts = () => ({
    spinner: screen.queryByRole('progressbar') !== null,
    addButton: screen.queryByRole('button', { name: 'Add device' }) !== null,
  });
  render(<TestScreen />);
  await focusTab();
  expect(getVisibleParts()).toEqual({ spinner: true, addButton: false });
  await sendEmptyList();
  expect(getVisibleParts()).toEqual({ spinner: false, addButton: true });

  await focusTab();
  expect(getVisibleParts()).toEqual({ spinner: false, addButton: true });
  await sendEmptyList();

  await act(async () => appEvents.emit('AddDeviceFinish', { ...WATCH, isBound: true, isConnected: true }));
  await focusTab();
  expect(getVisibleParts()).toEqual({ spinner: true, addButton: false });
  await sendEmptyList();

  presence.accountDeviceLists = [
    { ...WATCH, icon: '', title: 'Watch', type: '', nickName: '', isConnect: false },
  ];
  await focusTab();
  expect(requestList).toHaveBeenCalledTimes(5);
  expect(getVisibleParts()).toEqual({ spinner: false, addButton: false });
});
