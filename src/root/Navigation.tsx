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
import { shieldNextScreen } from '../app/widgets/touchShield';
import { onBackKey } from '../platform/backKey';
import { AppSwitchNavigator } from './AppSwitchNavigator';
import { _onNavigationStateChange } from './navigationReports';
import { offerScreens } from './offerScreens';

/** Without links: route names and params, tokens among them, would stand in a browser's address bar. */
const noLinks = { options: undefined };
/** What leaves the buttons where they are. */
const staying = ['SET_PARAMS', 'JUMP_TO'];

/** A screen that is closed already is nobody's fault, a route without a screen is the developer's. */
function tellDeveloper({ type, payload }: NavigationAction): void {
  if (__DEV__ && type === 'NAVIGATE') console.error('There is no such route:', payload);
}

/** Holds the state of all navigators, and reports each request that has changed it. */
export function Navigation() {
  const container = useRef<NavigationContainerRef<ParamListBase>>(null);
  const reports = useRef<NavigationAction[]>([]);

  const report = () => {
    const actions = reports.current.splice(0);
    if (actions.some(({ type }) => !staying.includes(type))) shieldNextScreen();
    actions.forEach(_onNavigationStateChange);
  };

  useEffect(() => {
    const remember = ({ data }: { data: NavigationContainerEventMap['__unsafe_action__']['data'] }) => {
      if (!data.noop) reports.current.push(data.action);
    };
    if (__DEV__) offerScreens((action) => container.current?.dispatch(action));
    const forget = container.current?.addListener('__unsafe_action__', remember);
    const backKey = onBackKey(() => {
      if (!container.current?.canGoBack()) return false;
      container.current.goBack();
      return true;
    });
    return () => {
      forget?.();
      backKey.remove();
    };
  }, []);

  return (
    <LinkingContext value={noLinks}>
      <BaseNavigationContainer
        ref={container}
        theme={DefaultTheme}
        onStateChange={report}
        onUnhandledAction={tellDeveloper}
      >
        <AppSwitchNavigator />
      </BaseNavigationContainer>
    </LinkingContext>
  );
}
