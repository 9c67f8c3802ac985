/*
 * Opens every main route except the home screen by itself, with sample params and a cloud that
 * stays silent, and checks that something is on show. `Shown` stands in for the navigator: it
 * supplies the navigation, the screen props and the insets. Screens with rows to sort are opened
 * once more with another watch.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import type { ComponentType } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { OwnScreen } from '../app/navigation/OwnScreen';
import { useScreenProps } from '../app/navigation/screenProps';
import { createTestNavigation } from '../app/navigation/testing';
import type { ScreenInput } from '../app/navigation/types';
import { LOGIN, OTHER_WATCH, WATCH } from '../device/testing';
import { mainRoutes } from './mainRoutes';
import { sampleParams } from './sampleParams';

type Route = (typeof mainRoutes)[number];

function Shown({ name, screen, watch = WATCH }: Route & { watch?: typeof WATCH }) {
  const { mac, pid } = watch;
  const View = screen() as ComponentType<ScreenInput<never>>;
  const navigation = createTestNavigation(sampleParams(name, { mac, pid, loginInfo: LOGIN }));
  return (
    <SafeAreaInsetsContext value={{ top: 24, left: 0, right: 0, bottom: 0 }}>
      <OwnScreen navigation={navigation}>
        <View navigation={navigation as never} screenProps={useScreenProps()} />
      </OwnScreen>
    </SafeAreaInsetsContext>
  );
}

// The cloud never answers.
beforeAll(() => void jest.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation());
afterEach(cleanup);

const pages = mainRoutes.filter(({ name }) => name !== 'Home');

it.each(pages)('opens by itself: $name', async (route) => {
  const { container } = render(<Shown {...route} />);
  // Effects and promises get 50 ms of real time. If a later render throws, React removes the tree
  // and the container is empty.
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect(container.childElementCount).toBeGreaterThan(0);
});

const lists = pages.filter(({ name }) => ['editDialScreen', 'quickCardListEditScreen'].includes(name));

it.each(lists)('has something to put in order: $name', (route) => {
  render(<Shown {...route} watch={OTHER_WATCH} />);
  // Nothing is awaited here, so the rows have to be there right after the first render.
  expect(screen.queryAllByRole('slider')).not.toEqual([]);
});
