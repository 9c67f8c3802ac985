import { createContext } from 'react';

/** The part of the app that a screen belongs to, for as long as that part is shown. */
export interface AppStack {
  isActive(): boolean;
  /** Whether a request for this route may go on. */
  allowsRoute(routeName: string): boolean;
}

export const AppStackContext = createContext<AppStack>({ isActive: () => true, allowsRoute: () => true });
