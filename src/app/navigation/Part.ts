import { createContext } from 'react';

/** The part of the app that a screen belongs to, for as long as that part is shown. */
export interface Part {
  isShown(): boolean;
  /** Whether a request for this route may go on. */
  admits(routeName: string): boolean;
}

export const PartContext = createContext<Part>({ isShown: () => true, admits: () => true });
