/*
 * Renders the tab bar with the app's real tab list, and reads the chosen image from each icon's
 * address, which the fake theme sets to the image key. State and navigation contain just what the
 * bar uses: the open index, the navigator's key and dispatch.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { defaultConfig } from '../app/context/config';
import { DynamicsContext } from '../app/context/dynamics';
import { defaultLanguage } from '../app/context/language';
import { currentTheme } from '../app/context/theme';
import type { ImageTheme } from '../app/theme/imageTheme';
import { TabBar } from './TabBar';
import { tabs } from './tabRoutes';

/** The URI of each image is its key. */
const imageTheme = new Proxy({} as ImageTheme, { get: (_, key) => ({ uri: key }) });
const theme = { ...currentTheme, theme: { ...currentTheme.theme, imageTheme } };
const openTab = jest.fn();

/** Renders the tab bar while the tab at this index is open. Returns all tabs. */
function renderTabBar(openIndex: number): HTMLElement[] {
  // A test renders several times. Without this, the query below would also find the tabs of
  // earlier renders.
  cleanup();
  const state = { index: openIndex, key: 'tabs' };
  render(
    <DynamicsContext value={{ language: defaultLanguage, config: defaultConfig, theme }}>
      <TabBar
        tabs={tabs}
        state={state as never}
        navigation={{ dispatch: openTab } as never}
        descriptors={{}}
        insets={{ top: 0, left: 0, right: 0, bottom: 0 }}
      />
    </DynamicsContext>,
  );
  return screen.getAllByRole('tab');
}

const getIcon = (tab: HTMLElement | undefined) => tab?.querySelector('img')?.getAttribute('src');

it('shows each tab with its name and icon, and opens the tab that the user taps', () => {
  // Opens each tab in turn and reads only its own icon, which must be the selected variant.
  const openIcons = tabs.map((_, index) => getIcon(renderTabBar(index)[index]));
  expect(openIcons).toEqual(['Home', 'Sport', 'Device', 'Mine'].map((name) => `bottomNav${name}SelectIcon`));

  const tabElements = renderTabBar(0);
  expect(tabElements.map((tab) => [tab.getAttribute('aria-label'), getIcon(tab)])).toEqual([
    ['TODAY', 'bottomNavHomeSelectIcon'],
    ['EXERCISE', 'bottomNavSportDefaultIcon'],
    ['Device', 'bottomNavDeviceDefaultIcon'],
    ['Mine', 'bottomNavMineDefaultIcon'],
  ]);
  for (const tab of tabElements) fireEvent.click(tab);
  const openedTabs = openTab.mock.calls.map(([{ payload }]) => payload.name);
  // Four taps lead to three actions, because the first tab is already open.
  expect(openedTabs).toEqual(['exerciseMainScreen', 'Device', 'Mine']);
});
