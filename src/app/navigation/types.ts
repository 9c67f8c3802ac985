import type { ComponentType, ReactNode } from 'react';
import type { PhoneSize } from '../../platform/phone';
import type { Dynamics } from '../context/dynamics';

/**
 * The params of every screen, by route. Each screen adds its own line:
 *
 * `declare module '../app/navigation/types' { interface Routes { unit: { loginInfo: LoginInfo } } }`
 */
export interface Routes {
  /** Closes the current stack and opens the login screen. */
  Auth: object;
}

export type RouteName = keyof Routes;

/** Makes the params optional if the screen requires none. */
export type ParamsArgument<Params> = object extends Params ? [params?: Params] : [params: Params];

/** Params that the screen's header reads. */
export interface HeaderParams {
  /**
   * Called instead of closing the screen when the user leaves it by its back button, the back key or a swipe. See
   * `confirmUnsavedChanges`.
   */
  back?: () => void;
}

/** The navigation object of a screen. It has the types of the screen's own params. */
export interface ScreenNavigation<Params extends object = object> {
  /** Opens a screen, but only while this one is focused: a response may arrive after the user has moved on. */
  navigate<Name extends RouteName>(routeName: Name, ...params: ParamsArgument<Routes[Name]>): void;
  replace<Name extends RouteName>(routeName: Name, ...params: ParamsArgument<Routes[Name]>): void;
  /** Closes this screen without asking for confirmation. Screens above it stay open. */
  pop(): void;
  popToTop(): void;
  /** Adds to the params of this screen, and updates its header. */
  setParams(params: Partial<Params & HeaderParams>): void;
  readonly params: Readonly<Params & HeaderParams>;
  getParam<Name extends keyof (Params & HeaderParams)>(name: Name): (Params & HeaderParams)[Name];
  getParam<Name extends keyof (Params & HeaderParams)>(
    name: Name,
    fallback: NonNullable<(Params & HeaderParams)[Name]>,
  ): NonNullable<(Params & HeaderParams)[Name]>;
  isFocused(): boolean;
  addListener(event: 'didFocus' | 'didBlur', handler: () => void): { remove(): void };
}

/** Sizes of the phone's screen and window when the app started. They never change while it runs. */
export interface WindowSizes {
  readonly screen: PhoneSize;
  readonly window: PhoneSize;
  readonly statusHeight: number;
  /** Height of the system's navigation bar. */
  readonly bottomHeight: number;
}

export interface ScreenProps extends Dynamics {
  readonly size: WindowSizes;
}

/** Props of every screen component. */
export interface ScreenComponentProps<Params extends object = object> {
  readonly navigation: ScreenNavigation<Params>;
  readonly screenProps: ScreenProps;
}

/**
 * Options for a screen's header and transition. By default, the header shows the title in the middle and a back button.
 * The button calls the screen's `back` param, or closes the screen if there is none.
 */
export interface ScreenOptions {
  /** Whether the component is a navigator that contains the actual screens. */
  readonly isNavigator?: boolean;
  /** False for a screen without a header. */
  readonly header?: boolean;
  readonly title?: string;
  /** Replaces the back button. Null shows nothing. */
  readonly left?: ReactNode;
  readonly right?: ReactNode;
  /** Replaces the plain title, e.g. with one that opens a menu. */
  readonly titleView?: ReactNode;
  readonly backgroundColor?: string;
  /** False if the back swipe must not leave the screen. */
  readonly gestureEnabled?: boolean;
  /** False for a screen that opens without a transition. */
  readonly animated?: boolean;
}

/** A component that can be listed in the route table. */
export type ScreenComponent<Params extends object = object> = ComponentType<ScreenComponentProps<Params>> & {
  navigationOptions?: (props: ScreenComponentProps<Params>) => ScreenOptions;
};
