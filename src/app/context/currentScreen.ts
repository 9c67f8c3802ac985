import { createContext } from 'react';

/** Tells widgets about the screen that contains them. */
interface CurrentScreen {
  readonly isFocused: boolean;
  /** Does the same as the header's back button. */
  leave(): void;
}

export const CurrentScreenContext = createContext<CurrentScreen>({ isFocused: true, leave: () => {} });
