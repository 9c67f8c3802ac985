/*
 * Checks where links from the phone page open, what it shows when loading fails, and how the
 * browser version tracks loading. A fake WebView records the props of its latest render, so a test
 * plays the native side by calling those callbacks after `openPage`. The browser component runs
 * with a real iframe element instead.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { Linking, View } from 'react-native';
import type { WebViewProps } from 'react-native-webview';
import { Text } from './Text';
import { WebPage as BrowserPage } from './WebPage.web';

let mockProps: WebViewProps = {};
// Jest moves this call above the imports, so its factory may use a variable of this module only if
// the name begins with `mock`. The assignment happens later, when the page renders.
jest.mock('react-native-webview', () => ({
  WebView: (props: WebViewProps) => {
    mockProps = props;
    return props.renderError?.(undefined, -2, 'net::ERR_INTERNET_DISCONNECTED');
  },
}));

// The extension selects the component for phones. Without it, Jest would import `WebPage.web.tsx`.
const { WebPage } = jest.requireActual<typeof import('./WebPage')>('./WebPage.tsx');

const START_URL = 'https://guide.example/watch';
const REDIRECTED_URL = 'https://www.example.com/guide';

const openPage = () => render(<WebPage url={START_URL} loadingElement={<View />} backgroundColor="" />);

/** Returns whether the page may load the URL. Android doesn't send `isTopFrame`. */
const requestPage = (url: string, isTopFrame?: boolean) =>
  mockProps.onShouldStartLoadWithRequest?.({ url, isTopFrame } as never);

const finishLoading = () => mockProps.onLoad?.({ nativeEvent: { url: START_URL } } as never);

it('opens links to other websites in the browser, but keeps redirects and embedded frames in the app', async () => {
  jest.spyOn(Linking, 'canOpenURL').mockResolvedValue(true);
  const openBrowser = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  openPage();
  expect(requestPage(REDIRECTED_URL)).toBe(true);
  // If a script redirects the first page, Android sends this event for that page, too.
  finishLoading();
  // Allowed because the redirect came before `onLoad` and added this host to the website's hosts.
  expect(requestPage('https://www.example.com/care')).toBe(true);
  expect(requestPage(START_URL)).toBe(true);
  // This host is as unknown as the shop below. Only `isTopFrame` being false keeps it in the app.
  expect(requestPage('https://video.example/embed', false)).toBe(true);
  expect(requestPage('about:blank')).toBe(false);

  const otherWebsite = 'http://shop.example/straps';
  expect(requestPage(otherWebsite)).toBe(false);
  expect(requestPage('http://shop.example/watches', true)).toBe(false);
  // Lets promise callbacks that are already queued run before the calls are read, as `canOpenURL`
  // answers with a promise.
  await Promise.resolve();
  expect(openBrowser.mock.calls).toEqual([[otherWebsite], ['http://shop.example/watches']]);
});

it('shows a translated message if the page could not be loaded', () => {
  openPage();
  expect(screen.getByText('Network error')).toBeTruthy();
});

it('shows the page in a browser, and a loading indicator until it has loaded', () => {
  render(<BrowserPage url={START_URL} loadingElement={<Text>Loading</Text>} backgroundColor="" />);
  const frame = screen.getByTitle<HTMLIFrameElement>(START_URL);
  expect(frame.src).toBe(START_URL);
  expect(screen.getByText('Loading')).toBeTruthy();
  fireEvent.load(frame);
  expect(screen.queryByText('Loading')).toBeNull();
});
