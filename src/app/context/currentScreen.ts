import { createContext } from 'react';

/** What a widget knows of the screen that it stands on. */
interface CurrentScreen {
  readonly isFocused: boolean;
  /** Does what the header's back button does. */
  leave(): void;
}

export const CurrentScreenContext = createContext<CurrentScreen>({ isFocused: true, leave: () => {} });
