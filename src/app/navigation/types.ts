import type { ComponentType, ReactNode } from 'react';
import type { PhoneSize } from '../../platform/phone';
import type { Dynamics } from '../context/dynamics';

/**
 * Every route by its name, with the params that its screen takes. Each screen adds its own line:
 * `declare module '../app/navigation/types' { interface Routes { unit: { loginInfo: LoginInfo } } }`.
 */
export interface Routes {
  /** Ends what was shown, and leads to the login. */
  Auth: object;
}

export type RouteName = keyof Routes;

/** Params may be left out only where the screen needs none. */
export type ParamsArgument<Params> = object extends Params ? [params?: Params] : [params: Params];

/** What the screen's header reads. */
export interface HeaderParams {
  /**
   * What happens in place of closing the screen when the user leaves it: by its back button, the back key or a
   * swipe. See `guardChanges`.
   */
  back?: () => void;
}

/** The one navigation object of a screen. It knows the params of its own route. */
export interface ScreenNavigation<Params extends object = object> {
  /** Opens a page only while this one is in front: an answer may come after the user has gone on. */
  navigate<Name extends RouteName>(routeName: Name, ...params: ParamsArgument<Routes[Name]>): void;
  replace<Name extends RouteName>(routeName: Name, ...params: ParamsArgument<Routes[Name]>): void;
  /** Closes the screen without asking, and none that lies above it. */
  pop(): void;
  popToTop(): void;
  /** Adds to the params of the screen's own route; its header is built again. */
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
export interface ScreenComponentProps<Params extends object = object> {
  readonly navigation: ScreenNavigation<Params>;
  readonly screenProps: ScreenProps;
}

/**
 * What a screen says of its header and its card. By default the header shows the title in the middle and
 * a back button that calls the screen's param `back`, or closes the screen when it has set none.
 */
export interface ScreenOptions {
  /** For what is no screen itself, but holds others. */
  readonly isNavigator?: boolean;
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
export type ScreenComponent<Params extends object = object> = ComponentType<ScreenComponentProps<Params>> & {
  navigationOptions?: (props: ScreenComponentProps<Params>) => ScreenOptions;
};
