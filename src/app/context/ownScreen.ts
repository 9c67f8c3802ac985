import { createContext } from 'react';

/** What a widget knows of the screen that it stands on. */
interface OwnScreen {
  readonly isInFront: boolean;
  /** Does what the header's back button does. */
  leave(): void;
}

export const OwnScreenContext = createContext<OwnScreen>({ isInFront: true, leave: () => {} });
