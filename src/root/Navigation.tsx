import {
  BaseNavigationContainer,
  DefaultTheme,
  LinkingContext,
  type NavigationAction,
  type NavigationContainerEventMap,
  type NavigationContainerRef,
  type ParamListBase,
} from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { blockSecondTapInBrowser } from '../app/widgets/touchBlocker';
import { onBackKey } from '../platform/backKey';
import { AppSwitchNavigator } from './AppSwitchNavigator';
import { _onNavigationStateChange } from './reportNavigation';
import { showDeveloperScreenList } from './showDeveloperScreenList';

/** Disables links. Otherwise, the browser's address bar would show route names and params, including tokens. */
const disabledLinking = { options: undefined };
/** After these actions, the buttons stay where they are. Taps don't have to be blocked. */
const actionsWithoutTapBlock = ['SET_PARAMS', 'JUMP_TO'];

/**
 * Reports a route that doesn't exist to the developer. Other unhandled actions come from screens that have already
 * closed, and are ignored.
 */
function warnAboutMissingRoute({ type, payload }: NavigationAction): void {
  if (__DEV__ && type === 'NAVIGATE') console.error("This route doesn't exist:", payload);
}

/** Holds the state of all navigators, and reports each action that has changed it. */
export function Navigation() {
  const navigationRef = useRef<NavigationContainerRef<ParamListBase>>(null);
  const pendingActions = useRef<NavigationAction[]>([]);

  const handlePendingActions = () => {
    const actions = pendingActions.current.splice(0);
    if (actions.some(({ type }) => !actionsWithoutTapBlock.includes(type))) blockSecondTapInBrowser();
    actions.forEach(_onNavigationStateChange);
  };

  useEffect(() => {
    const queueAction = ({ data }: { data: NavigationContainerEventMap['__unsafe_action__']['data'] }) => {
      if (!data.noop) pendingActions.current.push(data.action);
    };
    if (process.env.EXPO_PUBLIC_HAS_SCREEN_LIST)
      showDeveloperScreenList((action) => navigationRef.current?.dispatch(action));
    const removeActionListener = navigationRef.current?.addListener('__unsafe_action__', queueAction);
    const backKeySubscription = onBackKey(() => {
      if (!navigationRef.current?.canGoBack()) return false;
      navigationRef.current.goBack();
      return true;
    });
    return () => {
      removeActionListener?.();
      backKeySubscription.remove();
    };
  }, []);

  return (
    <LinkingContext value={disabledLinking}>
      <BaseNavigationContainer
        ref={navigationRef}
        theme={DefaultTheme}
        onStateChange={handlePendingActions}
        onUnhandledAction={warnAboutMissingRoute}
      >
        <AppSwitchNavigator />
      </BaseNavigationContainer>
    </LinkingContext>
  );
}
