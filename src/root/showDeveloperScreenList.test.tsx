import { act, cleanup, render, screen } from '@testing-library/react';
import type { ComponentType } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { CurrentScreenProvider } from '../app/navigation/CurrentScreenProvider';
import { useScreenProps } from '../app/navigation/screenProps';
import { createTestNavigation } from '../app/navigation/testing';
import type { ScreenComponentProps } from '../app/navigation/types';
import { LOGIN_INFO, OTHER_WATCH, WATCH } from '../device/testing';
import { getSampleParams } from './getSampleParams';
import { mainRoutes } from './mainRoutes';

// Screens load the map only if it has a style. The test environment can't show maps, and would print a warning.
jest.mock('../app/widgets/map/useMapStyle', () => ({ useMapStyle: () => undefined }));

type Route = (typeof mainRoutes)[number];

function TestScreen({ name, getComponent, watch = WATCH }: Route & { watch?: typeof WATCH }) {
  const { mac, pid } = watch;
  const ScreenView = getComponent() as ComponentType<ScreenComponentProps<never>>;
  const navigation = createTestNavigation(getSampleParams(name, { mac, pid, loginInfo: LOGIN_INFO }));
  return (
    <SafeAreaInsetsContext value={{ top: 24, left: 0, right: 0, bottom: 0 }}>
      <CurrentScreenProvider navigation={navigation}>
        <ScreenView navigation={navigation as never} screenProps={useScreenProps()} />
      </CurrentScreenProvider>
    </SafeAreaInsetsContext>
  );
}

// The cloud never responds.
beforeAll(() => void jest.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation());
afterEach(cleanup);

const routes = mainRoutes.filter(({ name }) => name !== 'Home');

it.each(routes)('opens directly, with sample params: $name', async (route) => {
  const { container } = render(<TestScreen {...route} />);
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect(container.childElementCount).toBeGreaterThan(0);
});

const routesWithDragList = routes.filter(({ name }) =>
  ['editDialScreen', 'quickCardListEditScreen'].includes(name),
);

it.each(routesWithDragList)('shows a list that can be reordered: $name', (route) => {
  render(<TestScreen {...route} watch={OTHER_WATCH} />);
  expect(screen.queryAllByRole('slider')).not.toEqual([]);
});
