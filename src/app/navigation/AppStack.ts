import { createContext } from 'react';

/** One of the app's stacks (Start, Auth or App), as its screens see it. Only one of them is shown at a time. */
export interface AppStack {
  isActive(): boolean;
  /**
   * Returns whether a screen of this stack may navigate to the route. Call this only right before it does, because
   * accepting a navigation may block the next one for a moment.
   */
  acceptNavigation(routeName: string): boolean;
}

export const AppStackContext = createContext<AppStack>({
  isActive: () => true,
  acceptNavigation: () => true,
});
