import { act, cleanup, render, screen } from '@testing-library/react';
import { useEffect } from 'react';
import { pressBackKey } from '../../sim/phone/backKey';
import { guardChanges } from '../app/navigation/guardChanges';
import { openWhenIdle } from '../app/navigation/openWhenIdle';
import type { ScreenInput, ScreenNavigation } from '../app/navigation/types';
import { openOverlay } from '../app/widgets/overlay/overlays';
import { Text } from '../app/widgets/Text';
import { startActivity } from '../device/activities';
import { setConfirmHandler } from '../platform/confirmDialog';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { Navigation } from './Navigation';

interface ProbeParams {
  ownName?: string;
  clientId?: string;
}

/** The navigation object of the screen that was opened last under a name. */
const mockOpened: Record<string, ScreenNavigation<ProbeParams>> = {};
const mockLife: string[] = [];
const mockInFront: string[] = [];
/** The screen that can't be drawn. */
let mockBroken = '';

function Probe({ name, navigation }: { name: string; navigation: ScreenNavigation<ProbeParams> }) {
  if (name === mockBroken) throw new Error('cannot draw');
  mockOpened[name] = navigation;
  useEffect(() => {
    navigation.setParams({ ownName: name });
    const focus = navigation.addListener('didFocus', () => mockInFront.push(name));
    return () => {
      focus.remove();
      mockLife.push(`${name} closed`);
    };
  }, [name, navigation]);
  return <Text>{`screen ${name}`}</Text>;
}

function mockScreen(name: string) {
  const component = ({ navigation }: ScreenInput<ProbeParams>) => (
    <Probe name={name} navigation={navigation} />
  );
  const navigationOptions = ({ navigation }: ScreenInput<ProbeParams>) => ({
    title: navigation.getParam('ownName', ''),
  });
  const screen = Object.assign(component, { navigationOptions });
  return { name, screen: () => screen };
}

jest.mock('./routes', () => ({
  startRoutes: [mockScreen('start')],
  accountRoutes: ['Login', 'register', 'service'].map(mockScreen),
}));

jest.mock('./mainRoutes', () => ({
  mainRoutes: [
    { name: 'Home', screen: () => jest.requireActual('./TabNavigator').TabNavigator },
    ...['service', 'setting', 'about'].map(mockScreen),
  ],
}));

jest.mock('./tabRoutes', () => ({
  tabs: [
    { name: 'Home', label: 'today', icon: () => null, routes: [mockScreen('home')] },
    { name: 'Mine', label: 'dia_mine', icon: () => null, routes: [mockScreen('mineScreen')] },
  ],
}));

/** Each test has a day of its own: the guard against double taps remembers the last request of the one before. */
let today = Date.now();
const DAY = 86_400_000;

let events: string[];
let subscription: { remove(): void };

beforeEach(() => {
  today += DAY;
  jest.useFakeTimers({ now: today });
  jest.spyOn(console, 'warn').mockImplementation();
  events = [];
  mockLife.length = 0;
  mockInFront.length = 0;
  subscription = appEvents.addListener('LoginEvent', ({ value }: { value: string }) => {
    if (!value.includes('SET_PARAMS')) events.push(value);
  });
  render(<Navigation />);
});

afterEach(() => {
  cleanup();
  subscription.remove();
  jest.useRealTimers();
});

function opened(name: string): ScreenNavigation<ProbeParams> {
  const navigation = mockOpened[name];
  if (!navigation) throw new Error(`${name} was never opened`);
  return navigation;
}

/** A request, and the time until the next one may follow. */
const ask = (request: () => void) =>
  act(async () => {
    request();
    await jest.advanceTimersByTimeAsync(1000);
  });

async function signIn() {
  await ask(() => opened('start').navigate('Home', { clientId: 'c1' }));
  mockLife.length = 0;
  events.length = 0;
}

const isShown = (name: string) => opened(name).isFocused();

it('goes from the splash through the login to a home screen that knows its client', async () => {
  expect(screen.getByText('screen start')).toBeTruthy();
  await ask(() => opened('start').navigate('Login'));
  expect(screen.queryByText('screen start')).toBeNull();
  await ask(() => opened('Login').navigate('Home', { clientId: 'c1' }));
  expect(opened('home').params).toEqual({ clientId: 'c1', ownName: 'home' });
  expect(events).toEqual([
    '{"intent":"Navigation/NAVIGATE","name":"Login"}',
    '{"intent":"Navigation/NAVIGATE","name":"Home"}',
  ]);
});

/** Without a size, a page that was uncovered stays as invisible as it was. */
const mineTab = () => screen.getByRole('tab', { name: 'Mine', hidden: true });

it('tells a screen each time it comes to the front, the first time included', async () => {
  await signIn();
  await ask(() => opened('home').navigate('setting'));
  await ask(() => opened('setting').pop());
  await ask(() => mineTab().click());
  expect(mockInFront).toEqual(['start', 'home', 'setting', 'home', 'mineScreen']);
});

it('gives the focus to the title of a new screen, and back to what had opened it', async () => {
  await signIn();
  expect(document.activeElement?.textContent).toBe('home');
  expect(document.title).toContain('home');
  const opener = screen.getByRole('button');
  act(() => opener.focus());
  await ask(() => opened('home').navigate('setting'));
  expect(document.activeElement?.textContent).toBe('setting');
  expect(document.title).toContain('setting');
  await ask(() => opened('setting').pop());
  expect(document.activeElement).toBe(opener);

  // A tab that was chosen keeps it.
  const tab = mineTab();
  act(() => tab.focus());
  await ask(() => tab.click());
  expect(document.activeElement).toBe(tab);
});

it('builds the header from what the screen has set', async () => {
  expect(screen.getByText('start')).toBeTruthy();
  await signIn();
  expect(screen.getByText('home')).toBeTruthy();
});

it('opens a screen that two parts have in the part that is shown', async () => {
  await ask(() => opened('start').navigate('Login'));
  await ask(() => opened('Login').navigate('service', { type: 1 }));
  await ask(() => opened('service').pop());
  expect(isShown('Login')).toBe(true);
  await ask(() => opened('Login').navigate('Home'));
  await ask(() => opened('home').navigate('service', { type: 1 }));
  await ask(() => opened('service').pop());
  expect(isShown('home')).toBe(true);
});

it('refuses a request that follows an accepted one within 400 ms, and nothing else', async () => {
  await signIn();
  act(() => {
    opened('home').navigate('setting');
    jest.advanceTimersByTime(399);
    opened('home').navigate('about');
  });
  expect(isShown('setting')).toBe(true);
  act(() => {
    jest.advanceTimersByTime(1);
    opened('setting').navigate('about');
  });
  expect(isShown('about')).toBe(true);
  act(() => {
    jest.advanceTimersByTime(100);
    opened('about').pop();
  });
  expect(isShown('setting')).toBe(true);
  act(() => opened('setting').navigate('Auth'));
  expect(screen.getByText('screen Login')).toBeTruthy();
});

it('ends a session whole, and hears no more of it', async () => {
  await signIn();
  await ask(() => opened('home').navigate('setting'));
  const { home, setting } = { home: opened('home'), setting: opened('setting') };
  await ask(() => setting.navigate('Auth'));
  expect(mockLife).toEqual(expect.arrayContaining(['home closed', 'setting closed']));
  await ask(() => opened('Login').navigate('Home', { clientId: 'c2' }));
  events.length = 0;

  for (const late of [home, setting]) {
    await ask(() => late.navigate('Auth'));
    await ask(() => late.replace('about'));
    await ask(() => late.pop());
    await ask(() => late.navigate('about'));
  }
  expect(events).toEqual([]);
  expect(opened('home').getParam('clientId')).toBe('c2');
  expect(isShown('home')).toBe(true);
});

it('lets a closed screen close or replace no other', async () => {
  await signIn();
  await ask(() => opened('home').navigate('setting'));
  await ask(() => opened('setting').navigate('about'));
  const about = opened('about');
  await ask(() => about.pop());
  await ask(() => about.pop());
  await ask(() => about.replace('service', { type: 1 }));
  expect(isShown('setting')).toBe(true);
});

it('opens no page for a screen that is no longer in front, and closes a covered one alone', async () => {
  await signIn();
  await ask(() => opened('home').navigate('setting'));
  await ask(() => opened('home').navigate('about'));
  expect(isShown('setting')).toBe(true);

  await ask(() => opened('setting').navigate('about'));
  await ask(() => opened('setting').pop());
  expect(isShown('about')).toBe(true);
  await ask(() => opened('about').pop());
  expect(isShown('home')).toBe(true);
});

it('opens what nobody has asked for above a tab only, once nothing there wants an answer', async () => {
  await signIn();
  await ask(() => screen.getByRole('tab', { name: 'Mine' }).click());
  await ask(() => opened('mineScreen').navigate('setting'));
  await ask(() => openWhenIdle('about'));
  expect(isShown('setting')).toBe(true);
  let dialog = { close() {} };
  await ask(() => {
    dialog = openOverlay('modal', null, () => {});
  });
  await ask(() => opened('setting').pop());
  expect(isShown('mineScreen')).toBe(true);
  const endWorkout = startActivity('workout');
  await ask(dialog.close);
  expect(isShown('mineScreen')).toBe(true);
  await ask(endWorkout);
  expect(isShown('about')).toBe(true);
  await ask(() => opened('about').pop());
  expect(isShown('mineScreen')).toBe(true);
});

it('keeps the tabs as they are while others show', async () => {
  await signIn();
  await ask(() => screen.getByRole('tab', { name: 'Mine' }).click());
  await ask(() => screen.getByRole('tab', { name: 'Mine' }).click());
  await ask(() => opened('mineScreen').navigate('setting'));
  await ask(() => opened('setting').navigate('Home'));
  expect(isShown('mineScreen')).toBe(true);
  expect(mockLife).not.toContain('home closed');
  expect(events).toEqual([
    '{"intent":"Navigation/JUMP_TO","name":"Mine"}',
    '{"intent":"Navigation/NAVIGATE","name":"setting"}',
    '{"intent":"Navigation/NAVIGATE","name":"Home"}',
  ]);
});

it('closes the top screen with the back key, and leaves the rest to the system', async () => {
  await signIn();
  await ask(() => opened('home').navigate('setting'));
  await ask(() => void pressBackKey());
  expect(isShown('home')).toBe(true);
  expect(events.at(-1)).toBe('{"intent":"Navigation/BACK"}');
  let isHandled = true;
  await ask(() => {
    isHandled = pressBackKey();
  });
  expect(isHandled).toBe(false);
});

it('asks before changes are lost, however the user leaves, and not when the screen closes itself', async () => {
  const questions: string[] = [];
  let answer = false;
  setConfirmHandler(async ({ content }) => {
    questions.push(content);
    return answer;
  });
  await signIn();
  await ask(() => opened('home').navigate('setting'));
  let hasChanges = false;
  await ask(() => guardChanges(opened('setting'), () => hasChanges));
  await ask(() => void pressBackKey());
  expect([isShown('home'), questions]).toEqual([true, []]);

  hasChanges = true;
  await ask(() => opened('home').navigate('setting'));
  await ask(() => guardChanges(opened('setting'), () => hasChanges));
  await ask(() => {
    pressBackKey();
    pressBackKey();
  });
  await ask(() => (screen.getAllByRole('button', { name: 'BACK' }).at(-1) as HTMLElement).click());
  expect([isShown('setting'), questions.length]).toEqual([true, 2]);
  answer = true;
  await ask(() => void pressBackKey());
  expect(isShown('home')).toBe(true);

  await ask(() => opened('home').navigate('setting'));
  await ask(() => guardChanges(opened('setting'), () => hasChanges));
  await ask(() => opened('setting').pop());
  expect([isShown('home'), questions.length]).toEqual([true, 3]);
  await ask(() => opened('home').navigate('setting'));
  await ask(() => guardChanges(opened('setting'), () => hasChanges));
  await ask(() => opened('setting').navigate('Auth'));
  expect([isShown('Login'), questions.length]).toEqual([true, 3]);
});

it('can leave a screen that breaks, or open it anew, with all others as they were', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  const report = jest.spyOn(Iot.devicesManager, 'reportJsError').mockResolvedValue(undefined);
  const failure = () => screen.getByRole('button', { name: 'Operation failed. Please try again.' });
  await signIn();
  await ask(() => opened('home').navigate('setting'));
  // Nobody could answer what it would ask.
  await ask(() => guardChanges(opened('setting'), () => true));
  mockBroken = 'setting';
  await ask(() => opened('setting').setParams({ ownName: 'broken' }));
  expect(report.mock.calls).toEqual([['Error', 'cannot draw', expect.stringContaining('Probe')]]);
  await ask(() => failure().click());
  expect(report).toHaveBeenCalledTimes(1);
  mockBroken = '';
  await ask(() => failure().click());
  expect(screen.getByText('screen setting')).toBeTruthy();

  mockBroken = 'setting';
  await ask(() => opened('setting').setParams({ ownName: 'broken again' }));
  await ask(() => void pressBackKey());
  expect([isShown('home'), mockLife.includes('home closed')]).toEqual([true, false]);
  mockBroken = '';
});
