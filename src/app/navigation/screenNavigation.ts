import { CommonActions, StackActions } from '@react-navigation/native';
import { closeUnasked, type ToolkitNavigation } from './leaveRequests';
import type { Part } from './Part';
import type { RouteName, ScreenNavigation } from './types';

/** They lead to another part of the app, and are nobody's page. */
const entrances: readonly RouteName[] = ['Auth', 'Home'];

/**
 * What a screen moves through the app with. Answers that arrive late must not disturb whoever uses the app
 * by then: a part that was left can ask for nothing, a screen opens pages only while it is in front, and a
 * closed one can close or replace none.
 */
export function createScreenNavigation(
  toolkit: ToolkitNavigation,
  routeKey: string,
  part: Part,
): ScreenNavigation {
  const ownRoute = () => toolkit.getState().routes.find((route) => route.key === routeKey);
  const isOpen = () => part.isShown() && ownRoute() !== undefined;
  const isFocused = () => isOpen() && toolkit.isFocused();
  let lastParams: Readonly<Record<string, unknown>> = {};
  const params = () => {
    lastParams = (ownRoute()?.params as typeof lastParams) ?? lastParams;
    return lastParams;
  };

  return {
    navigate: (name, ...[routeParams]) => {
      if (!part.isShown() || !(entrances.includes(name) || isFocused()) || !part.admits(name)) return;
      // Without `pop`, a request for the tabs from a pushed screen would build them a second time.
      toolkit.dispatch(CommonActions.navigate(name, routeParams, { pop: true, merge: true }));
    },
    replace: (name, ...[routeParams]) => {
      if (!isOpen()) return;
      toolkit.dispatch({
        ...StackActions.replace(name, routeParams),
        source: routeKey,
        target: toolkit.getState().key,
      });
    },
    pop: () => {
      if (isOpen()) toolkit.dispatch(closeUnasked(routeKey, toolkit.getState().key));
    },
    popToTop: () => {
      if (isOpen()) toolkit.dispatch(StackActions.popToTop());
    },
    setParams: (newParams) => {
      const known = params() as typeof newParams;
      const isNews = Object.entries(newParams).some(
        ([name, value]) => !Object.is(value, known[name as never]),
      );
      if (isNews && isOpen()) toolkit.dispatch({ ...CommonActions.setParams(newParams), source: routeKey });
    },
    get params() {
      return params();
    },
    getParam: <Value>(name: string, fallback?: Value) => (params()[name] ?? fallback) as Value,
    isFocused,
    addListener: (event, handler) => {
      if (event === 'didBlur') return { remove: toolkit.addListener('blur', handler) };
      const subscription = { remove: toolkit.addListener('focus', handler), isOver: false };
      // The toolkit has told of a new screen before that is drawn and can listen.
      void Promise.resolve().then(() => {
        if (!subscription.isOver && toolkit.isFocused()) handler();
      });
      return {
        remove: () => {
          subscription.isOver = true;
          subscription.remove();
        },
      };
    },
  };
}
