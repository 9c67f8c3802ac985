import { CommonActions, StackActions } from '@react-navigation/native';
import type { AppStack } from './AppStack';
import { createPopAction, type RawNavigation } from './backHandling';
import type { RouteName, ScreenNavigation } from './types';

/** Routes that open another stack instead of a single screen. */
const routesToOtherStacks: readonly RouteName[] = ['Auth', 'Home'];

/**
 * Creates the object that a screen navigates with. Late responses must not disturb the user, who may be on another
 * screen by then. So a stack that isn't shown can't navigate, a screen can open others only while it's focused, and a
 * closed screen can't close or replace any.
 */
export function createScreenNavigation(
  rawNavigation: RawNavigation,
  routeKey: string,
  appStack: AppStack,
): ScreenNavigation {
  const findRoute = () => rawNavigation.getState().routes.find((route) => route.key === routeKey);
  const isOpen = () => appStack.isActive() && findRoute() !== undefined;
  const isFocused = () => isOpen() && rawNavigation.isFocused();
  let lastParams: Readonly<Record<string, unknown>> = {};
  const getParams = () => {
    lastParams = (findRoute()?.params as typeof lastParams) ?? lastParams;
    return lastParams;
  };

  return {
    navigate: (name, ...[routeParams]) => {
      const canNavigate = routesToOtherStacks.includes(name) ? appStack.isActive() : isFocused();
      if (!canNavigate || !appStack.acceptNavigation(name)) return;
      // Without `pop`, navigating to the tabs from a screen above them would create them a second time.
      rawNavigation.dispatch(CommonActions.navigate(name, routeParams, { pop: true, merge: true }));
    },
    replace: (name, ...[routeParams]) => {
      if (!isOpen()) return;
      rawNavigation.dispatch({
        ...StackActions.replace(name, routeParams),
        source: routeKey,
        target: rawNavigation.getState().key,
      });
    },
    pop: () => {
      if (isOpen()) rawNavigation.dispatch(createPopAction(routeKey, rawNavigation.getState().key));
    },
    popToTop: () => {
      if (isOpen()) rawNavigation.dispatch(StackActions.popToTop());
    },
    setParams: (newParams) => {
      const currentParams = getParams() as typeof newParams;
      const hasChanged = Object.entries(newParams).some(
        ([name, value]) => !Object.is(value, currentParams[name as never]),
      );
      if (hasChanged && isOpen())
        rawNavigation.dispatch({ ...CommonActions.setParams(newParams), source: routeKey });
    },
    get params() {
      return getParams();
    },
    getParam: <Value>(name: string, fallback?: Value) => (getParams()[name] ?? fallback) as Value,
    isFocused,
    addListener: (event, handler) => {
      if (event === 'didBlur') return { remove: rawNavigation.addListener('blur', handler) };
      const removeListener = rawNavigation.addListener('focus', handler);
      let isRemoved = false;
      // React Navigation reports the focus of a new screen before the screen can listen, so report it again.
      void Promise.resolve().then(() => {
        if (!isRemoved && rawNavigation.isFocused()) handler();
      });
      return {
        remove: () => {
          isRemoved = true;
          removeListener();
        },
      };
    },
  };
}
