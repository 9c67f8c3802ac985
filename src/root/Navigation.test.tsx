/*
 * Runs the real Navigation component against mocked route tables, whose screens are probes. Each
 * probe stores its navigation object in a shared record while it renders, so that a test can fetch
 * the object by screen name and act as that screen. The results are read from isFocused, from the
 * rendered text, and from three shared logs: navigation events, closed screens and focused
 * screens. beforeEach moves the clock, empties the logs and renders the app. Most steps go through
 * runAndWait, because requests that follow each other too quickly are ignored.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { useEffect } from 'react';
import { pressBackKey } from '../../sim/phone/backKey';
import { confirmUnsavedChanges } from '../app/navigation/confirmUnsavedChanges';
import { openWhenIdle } from '../app/navigation/openWhenIdle';
import type { ScreenComponentProps, ScreenNavigation } from '../app/navigation/types';
import { openOverlay } from '../app/widgets/overlay/overlays';
import { Text } from '../app/widgets/Text';
import { startActivity } from '../device/activities';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { LOGIN_INFO, pressControl } from '../device/testing';
import { setConfirmHandler } from '../platform/confirmDialog';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { Navigation } from './Navigation';

interface ScreenProbeParams {
  ownName?: string;
  clientId?: string;
}

/** By screen name, the navigation object of the screen that was opened last. */
const mockNavigations: Record<string, ScreenNavigation<ScreenProbeParams>> = {};
/**
 * The three logs are emptied in place and never replaced, because the mounted probes push to these
 * same arrays.
 */
const mockClosedLog: string[] = [];
const mockFocusedScreens: string[] = [];
/** Name of the screen that fails to render. */
let mockBrokenScreen = '';

function ScreenProbe({
  name,
  navigation,
}: {
  name: string;
  navigation: ScreenNavigation<ScreenProbeParams>;
}) {
  // Throws before the navigation object is stored. The record therefore keeps the object of the
  // last successful render, and a test can still use it to reach the broken screen.
  if (name === mockBrokenScreen) throw new Error('cannot draw');
  mockNavigations[name] = navigation;
  // The cleanup would also run if the navigation object changed. "closed" in the log means an
  // unmounted screen only as long as a screen keeps the same object, even after its params have
  // changed.
  useEffect(() => {
    // Changes a param right after mounting, so that the header title depends on params set by the
    // screen itself. This also causes a SET_PARAMS action for each opened screen.
    navigation.setParams({ ownName: name });
    const focusSubscription = navigation.addListener('didFocus', () => mockFocusedScreens.push(name));
    return () => {
      focusSubscription.remove();
      mockClosedLog.push(`${name} closed`);
    };
  }, [name, navigation]);
  return <Text>{`screen ${name}`}</Text>;
}

/**
 * Has to be a hoisted function whose name starts with "mock": Jest moves the mock factories above
 * the imports, and they can run before the constants of this module have a value. The probes use
 * those constants only once they render.
 */
function mockRoute(name: string) {
  const component = ({ navigation }: ScreenComponentProps<ScreenProbeParams>) => (
    <ScreenProbe name={name} navigation={navigation} />
  );
  // The title is the bare name, such as "home", while the body shows "screen home". An exact text
  // match can thus tell the header from the content.
  const navigationOptions = ({ navigation }: ScreenComponentProps<ScreenProbeParams>) => ({
    title: navigation.getParam('ownName', ''),
  });
  // Created once per route, outside getComponent. A new component on each call would make React
  // unmount the screen and lose its state.
  const screenComponent = Object.assign(component, { navigationOptions });
  return { name, getComponent: () => screenComponent };
}

// "service" is in this list and in the main routes on purpose: one test checks which of the two
// stacks opens it.
jest.mock('./routes', () => ({
  startRoutes: [mockRoute('start')],
  accountRoutes: ['Login', 'register', 'service'].map(mockRoute),
}));

// "Home" is the real tab navigator, so the tests cover nested stacks, too. It is loaded only when
// the route is opened, and then gets the mocked tabs below.
jest.mock('./mainRoutes', () => ({
  mainRoutes: [
    { name: 'Home', getComponent: () => jest.requireActual('./TabNavigator').TabNavigator },
    ...['service', 'setting', 'about'].map(mockRoute),
  ],
}));

// "Home" is the name of both the main route and its first tab, while "home" is the screen inside
// that tab. Params for "Home" have to pass through both levels to reach the probe.
jest.mock('./tabRoutes', () => ({
  tabs: [
    { name: 'Home', labelKey: 'today', icon: () => null, routes: [mockRoute('home')] },
    { name: 'Mine', labelKey: 'dia_mine', icon: () => null, routes: [mockRoute('mineScreen')] },
  ],
}));

/** Starts each test on a new day, because the double-tap guard remembers the last request of the previous test. */
let testDate = Date.now();
const DAY_MS = 86_400_000;

let navigationEvents: string[];
let subscription: { remove(): void };

beforeEach(() => {
  // The date has to grow before the fake clock starts. With the same start time in each test, the
  // first request could fall within 400 ms of the previous test's last one.
  testDate += DAY_MS;
  jest.useFakeTimers({ now: testDate });
  jest.spyOn(console, 'warn').mockImplementation();
  navigationEvents = [];
  mockClosedLog.length = 0;
  mockFocusedScreens.length = 0;
  subscription = appEvents.addListener('LoginEvent', ({ value }: { value: string }) => {
    // Each probe sets its name as a param when it mounts. Without this filter, those actions would
    // appear between the navigations that the tests compare.
    if (!value.includes('SET_PARAMS')) navigationEvents.push(value);
  });
  render(<Navigation />);
});

afterEach(() => {
  cleanup();
  subscription.remove();
});

/**
 * The record isn't emptied between tests or when a screen closes, so the result can belong to a
 * closed screen. If a screen is opened twice, the later one replaces the earlier one.
 */
function getNavigation(name: string): ScreenNavigation<ScreenProbeParams> {
  const navigation = mockNavigations[name];
  if (!navigation) throw new Error(`${name} was never opened`);
  return navigation;
}

/** Runs an action, and waits until the double-tap guard allows the next one. */
const runAndWait = (action: () => void) =>
  act(async () => {
    action();
    // One second is well above the guard's 400 ms. The async variant also lets promises settle
    // between timers, which dialogs and delayed openings need.
    await jest.advanceTimersByTimeAsync(1000);
  });

/**
 * Empties the logs of closed screens and events, so that tests see only what happens after the
 * login. The focus log is kept, and still starts with "start" and "home".
 */
async function openHomeScreen() {
  await runAndWait(() => getNavigation('start').navigate('Home', { clientId: 'c1' }));
  mockClosedLog.length = 0;
  navigationEvents.length = 0;
}

const isShown = (name: string) => getNavigation(name).isFocused();

it('passes the client ID from the login to the home screen', async () => {
  expect(screen.getByText('screen start')).toBeTruthy();
  await runAndWait(() => getNavigation('start').navigate('Login'));
  expect(screen.queryByText('screen start')).toBeNull();
  await runAndWait(() => getNavigation('Login').navigate('Home', { clientId: 'c1' }));
  // The client ID was given to "Home", but arrives at the "home" probe inside the first tab. The
  // probe's own setParams has to be merged with it, not replace it.
  expect(getNavigation('home').params).toEqual({ clientId: 'c1', ownName: 'home' });
  expect(navigationEvents).toEqual([
    '{"intent":"Navigation/NAVIGATE","name":"Login"}',
    '{"intent":"Navigation/NAVIGATE","name":"Home"}',
  ]);
});

/** Includes hidden tabs: without a layout, a screen stays hidden even after the screen above it has closed. */
const getMineTab = () => screen.getByRole('tab', { name: 'Mine', hidden: true });

it('emits "didFocus" every time a screen comes to the front', async () => {
  await openHomeScreen();
  await runAndWait(() => getNavigation('home').navigate('setting'));
  await runAndWait(() => getNavigation('setting').pop());
  await runAndWait(() => getMineTab().click());
  expect(getMineTab().getAttribute('aria-selected')).toBe('true');
  // "home" appears twice: once when it opens, and again when "setting" above it closes. Switching
  // tabs counts as coming to the front, too.
  expect(mockFocusedScreens).toEqual(['start', 'home', 'setting', 'home', 'mineScreen']);
});

it('moves the keyboard focus to a new screen, and later back', async () => {
  await openHomeScreen();
  // The text is exactly "home", not "screen home", so the focus is on the title and not on the
  // content.
  expect(document.activeElement?.textContent).toBe('home');
  expect(document.title).toContain('home');
  const opener = screen.getByRole('button');
  act(() => opener.focus());
  await runAndWait(() => getNavigation('home').navigate('setting'));
  expect(document.activeElement?.textContent).toBe('setting');
  expect(document.title).toContain('setting');
  await runAndWait(() => getNavigation('setting').pop());
  // Compares the element itself, not its text: the covered screen must have stayed mounted for the
  // same button to get the focus back.
  expect(document.activeElement).toBe(opener);

  // A selected tab keeps the keyboard focus.
  const tab = getMineTab();
  act(() => tab.focus());
  await runAndWait(() => tab.click());
  expect(document.activeElement).toBe(tab);
});

it('shows the title that the screen has set in the header', async () => {
  expect(screen.getByText('start')).toBeTruthy();
  await openHomeScreen();
  expect(screen.getByText('home')).toBeTruthy();
});

// A search across stacks would find "service" only in "Auth", because "App" lists just "Home" as
// its entry. From "home", that would end the session. The current stack therefore has to be tried
// first, and each pop shows which stack was used.
it('opens a screen in the current stack if two stacks have it', async () => {
  await runAndWait(() => getNavigation('start').navigate('Login'));
  await runAndWait(() => getNavigation('Login').navigate('service', { type: 1 }));
  await runAndWait(() => getNavigation('service').pop());
  expect(isShown('Login')).toBe(true);
  await runAndWait(() => getNavigation('Login').navigate('Home'));
  await runAndWait(() => getNavigation('home').navigate('service', { type: 1 }));
  await runAndWait(() => getNavigation('service').pop());
  expect(isShown('home')).toBe(true);
});

// Uses plain act with exact times, because runAndWait would let the interval pass. "setting" opens
// at 0 ms, the request at 399 ms is ignored, and the one at 400 ms opens "about".
it('ignores a second navigation within 400 ms, except for going back and logging out', async () => {
  await openHomeScreen();
  act(() => {
    getNavigation('home').navigate('setting');
    jest.advanceTimersByTime(399);
    getNavigation('home').navigate('about');
  });
  expect(isShown('setting')).toBe(true);
  act(() => {
    // The total is now 399 + 1 = 400 ms since "setting" was opened. The ignored request 1 ms
    // earlier must not have restarted the wait.
    jest.advanceTimersByTime(1);
    getNavigation('setting').navigate('about');
  });
  expect(isShown('about')).toBe(true);
  act(() => {
    jest.advanceTimersByTime(100);
    getNavigation('about').pop();
  });
  expect(isShown('setting')).toBe(true);
  // Only 100 ms have passed since "about" was opened. "Auth" is accepted nevertheless, because
  // acceptNavigation returns before it asks the guard.
  act(() => getNavigation('setting').navigate('Auth'));
  expect(screen.getByText('screen Login')).toBeTruthy();
});

it('ignores navigation by screens that were closed on logout', async () => {
  await openHomeScreen();
  await runAndWait(() => getNavigation('home').navigate('setting'));
  // Keeps the old objects before the logout. The next login opens a new "home", which replaces the
  // old one in the record.
  const { home, setting } = { home: getNavigation('home'), setting: getNavigation('setting') };
  await runAndWait(() => setting.navigate('Auth'));
  expect(mockClosedLog).toEqual(expect.arrayContaining(['home closed', 'setting closed']));
  await runAndWait(() => getNavigation('Login').navigate('Home', { clientId: 'c2' }));
  navigationEvents.length = 0;

  // Tries each kind of request from both closed screens. The pause after each one ensures that the
  // double-tap guard isn't the reason for ignoring it.
  for (const closedNavigation of [home, setting]) {
    await runAndWait(() => closedNavigation.navigate('Auth'));
    await runAndWait(() => closedNavigation.replace('about'));
    await runAndWait(() => closedNavigation.pop());
    await runAndWait(() => closedNavigation.navigate('about'));
  }
  expect(navigationEvents).toEqual([]);
  expect(getNavigation('home').getParam('clientId')).toBe('c2');
  expect(isShown('home')).toBe(true);
});

it('a closed screen cannot close or replace the current one', async () => {
  await openHomeScreen();
  await runAndWait(() => getNavigation('home').navigate('setting'));
  await runAndWait(() => getNavigation('setting').navigate('about'));
  const about = getNavigation('about');
  await runAndWait(() => about.pop());
  // The first pop closed "about" itself. If this second one acted on whatever is on top, it would
  // close "setting".
  await runAndWait(() => about.pop());
  await runAndWait(() => about.replace('service', { type: 1 }));
  expect(isShown('setting')).toBe(true);
});

it('replaces the current screen with another one, and returns from several screens to the tab', async () => {
  await openHomeScreen();
  await runAndWait(() => getNavigation('home').navigate('setting'));
  await runAndWait(() => getNavigation('setting').replace('service', { type: 2 }));
  // Only "setting" has closed, so the replacement left the tabs below it mounted.
  expect([isShown('service'), mockClosedLog]).toEqual([true, ['setting closed']]);
  expect(getNavigation('service').params).toMatchObject({ type: 2 });
  await runAndWait(() => getNavigation('service').navigate('about'));
  await runAndWait(() => getNavigation('about').popToTop());
  expect(isShown('home')).toBe(true);
});

it('a covered screen can close itself, but cannot open others', async () => {
  await openHomeScreen();
  await runAndWait(() => getNavigation('home').navigate('setting'));
  // "setting" covers "home" by now, and more than 400 ms have passed. The request is ignored
  // because of the covered screen, not because of the guard.
  await runAndWait(() => getNavigation('home').navigate('about'));
  expect(isShown('setting')).toBe(true);

  await runAndWait(() => getNavigation('setting').navigate('about'));
  // Removes "setting" from below "about". The visible screen stays, and closing it then leads
  // straight to "home".
  await runAndWait(() => getNavigation('setting').pop());
  expect(isShown('about')).toBe(true);
  await runAndWait(() => getNavigation('about').pop());
  expect(isShown('home')).toBe(true);
});

// Three things hold the pending screen back: an open screen, a dialog and a workout. They end one
// after another, and "service" may open only after the last one.
it('opens a pending screen only once the user is idle on a tab', async () => {
  await openHomeScreen();
  await runAndWait(() => screen.getByRole('tab', { name: 'Mine' }).click());
  await runAndWait(() => getNavigation('mineScreen').navigate('setting'));
  await runAndWait(() => openWhenIdle('service', { type: 2 }));
  expect(isShown('setting')).toBe(true);
  let dialog = { close() {} };
  await runAndWait(() => {
    dialog = openOverlay('modal', null, () => {});
  });
  await runAndWait(() => getNavigation('setting').pop());
  expect(isShown('mineScreen')).toBe(true);
  // Starts before the dialog closes, so that there is no idle moment in between.
  const endWorkout = startActivity('workout');
  await runAndWait(dialog.close);
  expect(isShown('mineScreen')).toBe(true);
  await runAndWait(endWorkout);
  expect(isShown('service')).toBe(true);
  expect(getNavigation('service').params).toMatchObject({ type: 2 });
  await runAndWait(() => getNavigation('service').pop());
  expect(isShown('mineScreen')).toBe(true);
});

// The second tap on "Mine" does nothing, so the log has a single JUMP_TO. Navigating to "Home"
// from "setting" returns to the existing tabs with "Mine" still selected, and doesn't open the
// first tab.
it('keeps all tabs as they were while another screen is open', async () => {
  await openHomeScreen();
  await runAndWait(() => screen.getByRole('tab', { name: 'Mine' }).click());
  await runAndWait(() => screen.getByRole('tab', { name: 'Mine' }).click());
  await runAndWait(() => getNavigation('mineScreen').navigate('setting'));
  await runAndWait(() => getNavigation('setting').navigate('Home'));
  expect(isShown('mineScreen')).toBe(true);
  expect(mockClosedLog).not.toContain('home closed');
  expect(navigationEvents).toEqual([
    '{"intent":"Navigation/JUMP_TO","name":"Mine"}',
    '{"intent":"Navigation/NAVIGATE","name":"setting"}',
    '{"intent":"Navigation/NAVIGATE","name":"Home"}',
  ]);
});

it('closes the top screen with the back key, except on a tab', async () => {
  await openHomeScreen();
  await runAndWait(() => getNavigation('home').navigate('setting'));
  await runAndWait(() => void pressBackKey());
  expect(isShown('home')).toBe(true);
  expect(navigationEvents.at(-1)).toBe('{"intent":"Navigation/BACK"}');
  let isHandled = true;
  await runAndWait(() => {
    // With no screen above the tabs, the handler returns false and leaves the key to the phone.
    isHandled = pressBackKey();
  });
  expect(isHandled).toBe(false);
});

it('closes the open screens before the panel opens one', async () => {
  ConnectDevicePresence.getInstance().loginInfo = LOGIN_INFO;
  await openHomeScreen();
  // Each command first closes what is open: "about" closes "setting", and the second "about"
  // closes the first. One screen is left above the tabs, so a single back key leads to "home".
  for (const name of ['setting', 'about', 'about'])
    await runAndWait(() => pressControl('Screens', 'Open', name));
  expect(isShown('about')).toBe(true);
  expect(mockClosedLog).toEqual(['setting closed', 'about closed']);
  await runAndWait(() => void pressBackKey());
  expect(isShown('home')).toBe(true);
});

it('asks for confirmation before the user leaves unsaved changes', async () => {
  const dialogTexts: string[] = [];
  let isConfirmed = false;
  setConfirmHandler(async ({ content, leftTitle, rightTitle }) => {
    dialogTexts.push([content, leftTitle, rightTitle].join(' | '));
    return isConfirmed;
  });
  await openHomeScreen();
  await runAndWait(() => getNavigation('home').navigate('setting'));
  // The callback reads this variable when the user leaves, not when it is registered. Each newly
  // opened "setting" needs its own registration.
  let hasChanges = false;
  await runAndWait(() => confirmUnsavedChanges(getNavigation('setting'), () => hasChanges));
  await runAndWait(() => void pressBackKey());
  expect([isShown('home'), dialogTexts]).toEqual([true, []]);

  hasChanges = true;
  await runAndWait(() => getNavigation('home').navigate('setting'));
  await runAndWait(() => confirmUnsavedChanges(getNavigation('setting'), () => hasChanges));
  // Two presses in a row must show only one dialog. With the one from the header button below,
  // that makes two texts.
  await runAndWait(() => {
    pressBackKey();
    pressBackKey();
  });
  await runAndWait(() => (screen.getAllByRole('button', { name: 'BACK' }).at(-1) as HTMLElement).click());
  const dialogText = 'Are you sure you want to discard your changes? | NO | YES';
  expect([isShown('setting'), dialogTexts]).toEqual([true, [dialogText, dialogText]]);
  isConfirmed = true;
  await runAndWait(() => void pressBackKey());
  expect(isShown('home')).toBe(true);

  await runAndWait(() => getNavigation('home').navigate('setting'));
  await runAndWait(() => confirmUnsavedChanges(getNavigation('setting'), () => hasChanges));
  // The screen closes itself here, as it would after saving. No dialog is added: the count stays
  // at 3, and logging out below doesn't ask either.
  await runAndWait(() => getNavigation('setting').pop());
  expect([isShown('home'), dialogTexts.length]).toEqual([true, 3]);
  await runAndWait(() => getNavigation('home').navigate('setting'));
  await runAndWait(() => confirmUnsavedChanges(getNavigation('setting'), () => hasChanges));
  await runAndWait(() => getNavigation('setting').navigate('Auth'));
  expect([isShown('Login'), dialogTexts.length]).toEqual([true, 3]);
});

it('can reload or close a screen that failed to render', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  const reportSpy = jest.spyOn(Iot.devicesManager, 'reportJsError').mockResolvedValue(undefined);
  const getErrorButton = () => screen.getByRole('button', { name: 'Operation failed. Please try again.' });
  await openHomeScreen();
  await runAndWait(() => getNavigation('home').navigate('setting'));
  // The user couldn't answer the dialog of a broken screen. It must not be shown.
  await runAndWait(() => confirmUnsavedChanges(getNavigation('setting'), () => true));
  mockBrokenScreen = 'setting';
  // Changing a param makes the screen render again, and this time the probe throws.
  await runAndWait(() => getNavigation('setting').setParams({ ownName: 'broken' }));
  expect(reportSpy.mock.calls).toEqual([['Error', 'cannot draw', expect.stringContaining('Probe')]]);
  await runAndWait(() => getErrorButton().click());
  // The retry fails with the same error, which must not be reported a second time.
  expect(reportSpy).toHaveBeenCalledTimes(1);
  mockBrokenScreen = '';
  await runAndWait(() => getErrorButton().click());
  expect(screen.getByText('screen setting')).toBeTruthy();

  mockBrokenScreen = 'setting';
  await runAndWait(() => getNavigation('setting').setParams({ ownName: 'broken again' }));
  await runAndWait(() => void pressBackKey());
  expect([isShown('home'), mockClosedLog.includes('home closed')]).toEqual([true, false]);
  // This variable outlives the test, so a later test would get a broken "setting" screen.
  mockBrokenScreen = '';
});
