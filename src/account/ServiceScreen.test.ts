/*
 * Renders the legal and licence pages with a mocked phone and checks which URL ends up in the page
 * element, and that the page disappears on leaving.
 */
import { screen } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen, tap } from '../app/navigation/screenTesting';
import { phone } from '../platform/phone';
import { ServiceScreenView } from './ServiceScreenView';

// The names stand in for the real HTML files, so that a test can tell from the URL which licence
// page was chosen.
jest.mock('../../res/pages/OpenSourceLicence_Android.html', () => 'android.html');
jest.mock('../../res/pages/OpenSourceLicence_IOS.html', () => 'ios.html');
jest.mock('expo-asset', () => ({
  Asset: { fromModule: (uri: string) => ({ downloadAsync: async () => ({ uri, localUri: null }) }) },
}));

/**
 * Finds pages by any non-empty title attribute. The result is an empty list, not an error, when no
 * page is shown.
 */
const getPageUrls = () => screen.queryAllByTitle(/./).map((page) => page.getAttribute('src'));

beforeEach(() => jest.useFakeTimers());

it('shows a legal page with its title, and removes it when the user leaves', async () => {
  const url = 'https://legal.example/privacy';
  const navigation = renderScreen(ServiceScreenView, { type: 1, url, title: 'Privacy Policy' });
  expect(getScreenText()).toMatch(/^Privacy Policy/);
  expect(getPageUrls()).toEqual([`${url}#light`]);
  // The mocked pop doesn't remove the screen, so an empty list afterwards proves that the screen
  // itself has removed the page.
  await tap('BACK');
  expect(getPageUrls()).toEqual([]);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
});

it.each(['android', 'ios'] as const)('shows the licences of the software in the app for %s', async (os) => {
  const osMock = jest.replaceProperty(phone, 'os', os);
  renderScreen(ServiceScreenView, { type: 3, title: 'Licences' });
  // The licence page is located asynchronously, so its URL is only there after pending promises
  // have run.
  await advanceTime();
  expect(getPageUrls()).toEqual([`${os}.html#light`]);
  osMock.restore();
});
