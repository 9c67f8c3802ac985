import type { ComponentType, ReactNode } from 'react';
import type { PhoneSize } from '../../platform/phone';
import type { Dynamics } from '../context/dynamics';

/** The one navigation object that every screen gets. */
export interface ScreenNavigation {
  navigate(routeName: string, params?: object): void;
  replace(routeName: string, params?: object): void;
  pop(): void;
  goBack(): void;
  popToTop(): void;
  /** Adds to the params of the screen's own route; its header is built again. */
  setParams(params: object): void;
  readonly params: Readonly<Record<string, unknown>>;
  getParam<Value>(name: string): Value | undefined;
  getParam<Value>(name: string, fallback: Value): Value;
  isFocused(): boolean;
  addListener(event: 'didFocus' | 'didBlur', handler: () => void): { remove(): void };
}

/** The phone's measures when the app started; they never change while it runs. */
export interface WindowSizes {
  readonly screen: PhoneSize;
  readonly window: PhoneSize;
  readonly statusHeight: number;
  /** The height of the system's own navigation bar. */
  readonly bottomHeight: number;
}

export interface ScreenProps extends Dynamics {
  readonly size: WindowSizes;
}

/** What a screen component is drawn with. */
export interface ScreenInput {
  readonly navigation: ScreenNavigation;
  readonly screenProps: ScreenProps;
}

/**
 * What a screen says of its header and its card. By default the header shows the title in the middle and
 * a back button that calls the screen's param `back`, or closes the screen when it has set none.
 */
export interface ScreenOptions {
  /** False for a screen without a header. */
  readonly header?: boolean;
  readonly title?: string;
  /** In place of the back button; null for none. */
  readonly left?: ReactNode;
  readonly right?: ReactNode;
  /** In place of the plain title, such as one that opens a list. */
  readonly titleView?: ReactNode;
  readonly backgroundColor?: string;
  /** False where the back swipe must not leave the screen. */
  readonly gestureEnabled?: boolean;
  /** False for a screen that appears at once. */
  readonly animated?: boolean;
}

/** A component that the route table can name. */
export type ScreenComponent = ComponentType<ScreenInput> & {
  navigationOptions?: (input: ScreenInput) => ScreenOptions;
};
