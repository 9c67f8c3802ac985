import { act, cleanup, screen } from '@testing-library/react';
import { renderScreen } from '../app/navigation/screenTesting';
import type { ScreenComponent } from '../app/navigation/types';
import type { WatchIdentity } from '../device/presence/connectTypes';
import { LOGIN_INFO, OTHER_WATCH, WATCH } from '../device/testing';
import { getSampleParams } from './getSampleParams';
import { mainRoutes } from './mainRoutes';

// Screens load the map only if it has a style. The test environment can't show maps, and would print a warning.
jest.mock('../app/widgets/map/useMapStyle', () => ({ useMapStyle: () => undefined }));

function openScreen({ name, getComponent }: (typeof mainRoutes)[number], { mac, pid }: WatchIdentity) {
  renderScreen(getComponent() as ScreenComponent, getSampleParams(name, { mac, pid, loginInfo: LOGIN_INFO }));
}

// The cloud never responds.
beforeAll(() => void jest.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation());
afterEach(cleanup);

const routes = mainRoutes.filter(({ name }) => name !== 'Home');

it.each(routes)('opens directly, with sample params: $name', async (route) => {
  openScreen(route, WATCH);
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect(screen.getByTestId('screen').childElementCount).toBeGreaterThan(0);
});

const routesWithDragList = routes.filter(({ name }) =>
  ['editDialScreen', 'quickCardListEditScreen'].includes(name),
);

it.each(routesWithDragList)('shows a list that can be reordered: $name', (route) => {
  openScreen(route, OTHER_WATCH);
  expect(screen.queryAllByRole('slider')).not.toEqual([]);
});
