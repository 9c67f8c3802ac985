import { CommonActions, StackActions } from '@react-navigation/native';
import type { AppStack } from './AppStack';
import { popWithoutConfirming, type RawNavigation } from './backHandling';
import type { RouteName, ScreenNavigation } from './types';

/** They lead to another part of the app, and are nobody's page. */
const stackRoutes: readonly RouteName[] = ['Auth', 'Home'];

/**
 * What a screen moves through the app with. Answers that arrive late must not disturb whoever uses the app
 * by then: a part that was left can ask for nothing, a screen opens pages only while it is in front, and a
 * closed one can close or replace none.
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
      if (!appStack.isActive() || !(stackRoutes.includes(name) || isFocused()) || !appStack.allowsRoute(name))
        return;
      // Without `pop`, a request for the tabs from a pushed screen would build them a second time.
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
      if (isOpen()) rawNavigation.dispatch(popWithoutConfirming(routeKey, rawNavigation.getState().key));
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
      const subscription = { remove: rawNavigation.addListener('focus', handler), isRemoved: false };
      // The toolkit has told of a new screen before that is drawn and can listen.
      void Promise.resolve().then(() => {
        if (!subscription.isRemoved && rawNavigation.isFocused()) handler();
      });
      return {
        remove: () => {
          subscription.isRemoved = true;
          subscription.remove();
        },
      };
    },
  };
}
