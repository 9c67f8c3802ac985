import { createContext } from 'react';

/** One of the app's stacks (Start, Auth or App), as its screens see it. Only one of them is shown at a time. */
export interface AppStack {
  isActive(): boolean;
  /** Whether a screen of this stack may navigate to the route. */
  acceptNavigation(routeName: string): boolean;
}

export const AppStackContext = createContext<AppStack>({
  isActive: () => true,
  acceptNavigation: () => true,
});
