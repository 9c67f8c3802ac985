import { act, cleanup, render } from '@testing-library/react';
import type { ComponentType } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { OwnScreen } from '../app/navigation/OwnScreen';
import { useScreenProps } from '../app/navigation/screenProps';
import { testNavigation } from '../app/navigation/testing';
import type { ScreenInput } from '../app/navigation/types';
import { LOGIN, WATCH } from '../device/testing';
import { mainRoutes } from './mainRoutes';
import { sampleParams } from './sampleParams';

const { mac, pid } = WATCH;

function Shown({ name, screen }: (typeof mainRoutes)[number]) {
  const View = screen() as ComponentType<ScreenInput<never>>;
  const navigation = testNavigation(sampleParams(name, { mac, pid, loginInfo: LOGIN }));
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
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect(container.childElementCount).toBeGreaterThan(0);
});
