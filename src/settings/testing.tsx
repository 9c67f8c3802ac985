import { useState } from 'react';
import { renderScreen } from '../app/navigation/screenTesting';
import type { ScreenComponent, ScreenComponentProps } from '../app/navigation/types';

/**
 * Opens the screen that the previous one has requested last, with its params. Until it closes, `getScreenText` and `tap`
 * ignore the previous screen.
 */
export function renderNextScreen<Params extends object>(
  Screen: ScreenComponent<Params>,
  { navigate }: Pick<ReturnType<typeof renderScreen>, 'navigate'>,
) {
  let closeScreen = () => {};
  function ClosableScreen(props: ScreenComponentProps<Params>) {
    const [isOpen, setOpen] = useState(true);
    closeScreen = () => setOpen(false);
    return isOpen && <Screen {...props} />;
  }
  ClosableScreen.navigationOptions = Screen.navigationOptions;

  const previousScreen = document.body.lastElementChild as HTMLElement;
  previousScreen.inert = true;
  const navigation = renderScreen(ClosableScreen, navigate.mock.lastCall?.[1] as Params);
  const nextScreen = document.body.lastElementChild;
  navigation.pop.mockImplementation(() => {
    closeScreen();
    nextScreen?.remove();
    previousScreen.inert = false;
  });
  return navigation;
}
