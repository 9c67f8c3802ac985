import { fireEvent } from '@testing-library/react';
import { advanceTime, findElement, renderScreen } from '../../app/navigation/screenTesting';
import type { ScreenComponent } from '../../app/navigation/types';

/**
 * Opens the screen that the previous one has requested. `tap` and `getScreenText` don't find the previous screen until
 * this one is closed. Needs fake timers.
 */
export async function openNextScreen<Params extends object>(
  previousNavigation: ReturnType<typeof renderScreen>,
  Screen: ScreenComponent<Params>,
) {
  const [, params] = previousNavigation.navigate.mock.lastCall ?? [];
  const previousScreen = [...document.body.children];
  document.body.replaceChildren();
  const navigation = renderScreen(Screen, params as Partial<Params>);
  navigation.pop.mockImplementation(() => document.body.replaceChildren(...previousScreen));
  await advanceTime();
  return navigation;
}

/** Taps the delete button that appears when the user swipes a row to the left. */
export async function deleteRow(itemName: string): Promise<void> {
  const row = findElement(`Delete: ${itemName}`).parentElement;
  fireEvent.click(row?.querySelector('[aria-hidden] [role=button]') as Element);
  await advanceTime();
}

/** Moves a row up (if the number is negative) or down, with the keyboard. */
export async function moveRow(name: string, positions: number): Promise<void> {
  const handle = findElement(name);
  const key = positions < 0 ? 'ArrowUp' : 'ArrowDown';
  for (let count = 0; count < Math.abs(positions); count++) fireEvent.keyDown(handle, { key });
  await advanceTime();
}
