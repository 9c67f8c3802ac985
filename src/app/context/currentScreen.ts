import { createContext } from 'react';

/** What a widget can find out about the screen that contains it. */
interface CurrentScreen {
  readonly isFocused: boolean;
  /** Does the same as the header's back button. */
  leave(): void;
}

export const CurrentScreenContext = createContext<CurrentScreen>({ isFocused: true, leave: () => {} });
