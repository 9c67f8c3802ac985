/*
 * Tests the search for watches through the rendered sheet, from opening it to adding a watch or
 * going to the scanner. The phone's Bluetooth calls and the start of a scan are mocked, and the
 * mocked scan hands its callbacks to the tests, which then decide when a watch is found and when
 * the scan ends. Timers are fake, so the closing animation advances only when a test says so. The
 * tests share one `ConnectDevicePresence`, but get a new tab, search and sheet each time.
 */
import { act, createEvent, fireEvent, screen } from '@testing-library/react';
import { createElement } from 'react';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { createTestNavigation } from '../../app/navigation/testing';
import { type AccountDeviceItem, ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import type { ScanParams } from '../ScanScreen';
import { WatchSearch } from './WatchSearch';
import { WatchSearchSheet } from './WatchSearchSheet';

class Tab extends ScreenModel<object> {
  readonly navigation = createTestNavigation();
}

const presence = ConnectDevicePresence.getInstance();
const watch = { mac: 'aa11', pid: '1', color: '02', title: 'Kesto_AA11' } as AccountDeviceItem;
const otherWatch = { mac: 'bb22', pid: '2', color: '01', title: 'Kesto_BB22' } as AccountDeviceItem;

let tab: Tab;
let search: WatchSearch;
/**
 * This and `finishScan` belong to the scan that was started last. A test that needs the end of an
 * older scan has to copy the function before the next scan starts.
 */
let reportFoundWatch: (watch: AccountDeviceItem) => void;
let finishScan: () => void;
let startAdding: jest.SpyInstance;

/** Taps "+" and returns whether the sheet is open. */
async function openSheet(): Promise<boolean> {
  // `act` waits for the whole opening, including the Bluetooth check and the start of the scan, so
  // the state below is final.
  await act(() => search.openSheet());
  return search.state.sheetStatus === 'open';
}

const SELECT_TEXT = 'Select the device you are trying to set up';

function tapSheet(): void {
  // The sheet compares this position with the one where the press began, which is 0 initially. A
  // difference of 0 is below the limit of 10 and counts as a tap, whereas a missing position would
  // give NaN and be ignored.
  const element = findElement(SELECT_TEXT);
  // The window of the tests doesn't set the position.
  fireEvent(element, Object.assign(createEvent.click(element), { pageY: 0 }));
}

beforeEach(() => {
  jest.useFakeTimers();
  // The camera is left unconfirmed because the last test expects the app to ask about it.
  DataCache.getInstance().savePermissionsConfirmInfo({ locationAndNearby: true, camera: false });
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.devicesManager, 'getBleSwitchStatus').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'cancelScan').mockImplementation();
  jest.spyOn(presence, '_onStartScanDeviceList').mockImplementation((_, onFound, onEnd = () => {}) => {
    [reportFoundWatch, finishScan] = [onFound, onEnd];
  });
  startAdding = jest.spyOn(presence, '_onDeviceBounded').mockImplementation();
  tab = new Tab({});
  search = new WatchSearch(tab);
  renderScreen(() => createElement(WatchSearchSheet, { search }));
});

// The search registered its own unmounting as a cleanup of the tab, so unmounting the tab ends
// both.
afterEach(() => tab.onUnmount());

// A tap slides the sheet for 300 ms, and then the closing takes 400 ms. At 699 ms the status is
// still "closing", so opening does nothing. At 700 ms it's "closed", and opening works again.
it('opens the sheet again only after the closing animation, and then keeps it open', async () => {
  expect(await openSheet()).toBe(true);
  await advanceTime();
  tapSheet();
  await advanceTime(300 + 399);
  expect(await openSheet()).toBe(false);
  await advanceTime(1);
  expect(await openSheet()).toBe(true);

  await advanceTime();
  fireEvent.pointerDown(screen.getByTestId('backdrop'));
  expect(search.state.sheetStatus).toBe('closing');
  // Closing at once has to cancel the 400 ms timer that the backdrop has started. If it kept
  // running, it would close the reopened sheet within the 1000 ms below.
  act(() => search.closeSheetImmediately());
  expect(await openSheet()).toBe(true);
  await advanceTime(1000);
  expect(search.state.sheetStatus).toBe('open');
});

it('reports that no watch was found only after the latest search has ended', async () => {
  await openSheet();
  await act(async () => finishScan());
  const notFoundText = `Search completed | ${SELECT_TEXT} | Device not found | Search again`;
  expect(getScreenText()).toBe(notFoundText);
  // The second search overwrites `finishScan`, so the first one is kept here. Its late call
  // carries an outdated token and must not stop the loading indicator of the second search.
  const finishFirstScan = finishScan;
  await tap('Search again');
  await act(async () => finishFirstScan());
  expect(getScreenText()).toBe(`Searching... | ${SELECT_TEXT} | (loading)`);
  await act(async () => finishScan());
  expect(getScreenText()).toBe(notFoundText);
});

it('opens the sheet at once, but starts the search only when Bluetooth is free and the sheet is still open', async () => {
  const startScan = jest.mocked(presence._onStartScanDeviceList);
  // The pass in which the user leaves comes first, because the calls are counted over both passes:
  // still 0 after the first, then 1 after the second.
  for (const hasLeft of [true, false]) {
    let releaseBluetooth = () => {};
    // The promise of `openSheet` isn't awaited, since it stays pending until Bluetooth is released
    // further down.
    void search.openSheet(new Promise<void>((resolve) => (releaseBluetooth = resolve)));
    await advanceTime(0);
    expect(search.state).toMatchObject({ sheetStatus: 'open', isSearching: true });
    if (hasLeft) search.closeSheetImmediately();
    releaseBluetooth();
    await advanceTime(0);
    expect(startScan).toHaveBeenCalledTimes(hasLeft ? 0 : 1);
  }
});

it('does not open the sheet if the user leaves the tab while the phone checks whether Bluetooth is on', async () => {
  // The focus is checked after the Bluetooth status has arrived, so a tab that has lost the focus
  // by then stays without a sheet.
  Object.assign(tab.navigation, { isFocused: () => false });
  expect(await openSheet()).toBe(false);
});

it('asks the user to turn on Bluetooth instead of opening the sheet', async () => {
  jest.mocked(Iot.devicesManager.getBleSwitchStatus).mockResolvedValue(false);
  expect(await openSheet()).toBe(false);
  expect(getScreenText()).toBe("Please turn on your phone's Bluetooth");
});

it('lists no more watches after the sheet has been closed', async () => {
  // The real scan start is needed here, so that watches arrive as events and the test notices if
  // the listener outlives the sheet. The native scan never resolves and thus never ends the search
  // by itself.
  jest.mocked(presence._onStartScanDeviceList).mockRestore();
  jest.spyOn(Iot.devicesManager, 'scanBLEDevice').mockReturnValue(new Promise(() => {}));
  const emitFoundWatch = (mac: string) => appEvents.emit('ScanEvent', { ...watch, name: '', mac });
  for (const close of [search.closeSheet, search.closeSheetImmediately]) {
    await openSheet();
    await advanceTime(100);
    emitFoundWatch('aa11');
    await advanceTime(0);
    expect(search.state.resultDevices).toHaveLength(1);
    // Clearing the earlier calls makes the count below cover only the closing.
    jest.mocked(Iot.devicesManager.cancelScan).mockClear();
    close();
    expect(Iot.devicesManager.cancelScan).toHaveBeenCalledTimes(1);
    // Waits longer than the closing animation of 400 ms, so that the next pass finds the sheet
    // closed and can open it.
    await advanceTime(1000);
    emitFoundWatch('bb22');
    await advanceTime(0);
    expect(search.state.resultDevices).toEqual([]);
  }
});

it('lists each watch once and adds the watch that the user taps', async () => {
  await openSheet();
  await act(async () => {
    // "aa11" and "AA11" are the same watch, so three reports give two tiles. The scan hasn't
    // ended, but the heading already says that the search is completed, because one found watch is
    // enough for that.
    for (const foundWatch of [watch, { ...watch, mac: 'AA11' }, otherWatch]) reportFoundWatch(foundWatch);
  });
  expect(getScreenText()).toBe(`Search completed | ${SELECT_TEXT} | Kesto_AA11 | Kesto_BB22`);

  await tap('Kesto_BB22');
  expect(startAdding.mock.calls).toEqual([['bb22', '2', '01']]);
  expect(getScreenText()).toBe('');
  expect(await openSheet()).toBe(true);
  expect(search.state.resultDevices).toEqual([]);
});

it('keeps the sheet open if the user does not allow access to the camera', async () => {
  await openSheet();
  await tap('QR CODE');
  expect(getScreenText()).toMatch(/camera.* \| CANCEL \| CONFIRM$/);
  // Declining returns before the sheet is closed, while confirming closes it first and then
  // navigates.
  await tap('CANCEL');
  expect(tab.navigation.navigate).not.toHaveBeenCalled();
  expect(search.state.sheetStatus).toBe('open');

  await tap('QR CODE', 'CONFIRM');
  expect(search.state.sheetStatus).toBe('closed');
  // The spy can be installed after the navigation, because the callback looks up the method only
  // when a code arrives.
  const addScannedWatch = jest.spyOn(presence, '_onQrcodeAddDevice').mockResolvedValue(undefined);
  const [[route, params]] = tab.navigation.navigate.mock.calls as [[string, ScanParams]];
  params.onQrCodeCallback('a code');
  expect([route, addScannedWatch.mock.calls]).toEqual(['Scan', [['a code']]]);
});
