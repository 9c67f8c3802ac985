import type { ParamListBase, RouteProp } from '@react-navigation/native';
import { createStackNavigator, type StackNavigationOptions } from '@react-navigation/stack';
import { useContext, useEffect, useLayoutEffect, useState } from 'react';
import { phone } from '../../platform/phone';
import { ErrorBoundary } from '../widgets/ErrorBoundary';
import { isBrowser } from '../widgets/isBrowser';
import { isMotionReduced } from '../widgets/motion';
import { type AppStack, AppStackContext } from './AppStack';
import type { RawNavigation } from './backHandling';
import { handleBackGestures } from './backHandling';
import { CurrentScreenProvider } from './CurrentScreenProvider';
import { ScreenContent } from './ScreenContent';
import { ScreenErrorMessage } from './ScreenErrorMessage';
import { ScreenFocus } from './ScreenFocus';
import { ScreenHeader } from './ScreenHeader';
import { createScreenNavigation } from './screenNavigation';
import { useScreenProps } from './screenProps';
import type { RouteName, Routes, ScreenComponent, ScreenNavigation, ScreenProps } from './types';

interface NamedRoute<Name extends RouteName> {
  name: Name;
  /** A function, so that a screen's code runs when it is first opened. */
  getComponent: () => ScreenComponent<Routes[Name]>;
  /** How its card enters, where that is not the phone's usual way. */
  animation?: StackNavigationOptions['animation'];
}

/** The route table has checked that a screen takes the params of its route. */
const getScreenComponent = ({ getComponent }: ScreenRoute) => getComponent() as ScreenComponent;

const quickTransition = { animation: 'timing', config: { duration: 120 } } as const;

interface RawScreenProps {
  navigation: RawNavigation;
  route: RouteProp<ParamListBase>;
}

/** A route and the screen that takes its params. */
export type ScreenRoute = { [Name in RouteName]: NamedRoute<Name> }[RouteName];

interface OpenScreen {
  readonly navigation: ScreenNavigation;
  readonly screenFocus: ScreenFocus;
}

/** One entry for each open screen, shared by the screen and its header. */
const openScreens = new WeakMap<RawNavigation, OpenScreen>();

function getOpenScreen({ navigation, route }: RawScreenProps, appStack: AppStack): OpenScreen {
  const existing = openScreens.get(navigation);
  if (existing) return existing;
  const openScreen = {
    navigation: createScreenNavigation(navigation, route.key, appStack),
    screenFocus: new ScreenFocus(),
  };
  openScreens.set(navigation, openScreen);
  return openScreen;
}

function ScreenHost({ screenRoute, ...rawProps }: RawScreenProps & { screenRoute: ScreenRoute }) {
  const appStack = useContext(AppStackContext);
  const screenProps = useScreenProps();
  // A new navigator settles its state once it is mounted, and would drop the params set by its screen before.
  const [isNavigatorReady, setNavigatorReady] = useState(false);
  useLayoutEffect(() => setNavigatorReady(true), []);
  const { navigation, screenFocus } = getOpenScreen(rawProps, appStack);
  useEffect(() => handleBackGestures(rawProps.navigation, navigation), [rawProps.navigation, navigation]);
  if (!isNavigatorReady) return null;
  const Screen = getScreenComponent(screenRoute);
  const { isNavigator, title, header } = Screen.navigationOptions?.({ navigation, screenProps }) ?? {};
  const screenElement = <Screen navigation={navigation} screenProps={screenProps} />;
  const isFirst = rawProps.navigation.getState().routes[0]?.key === rawProps.route.key;
  return (
    <CurrentScreenProvider navigation={navigation}>
      {isNavigator ? (
        screenElement
      ) : (
        <ScreenContent screenFocus={screenFocus} title={title}>
          <ErrorBoundary
            errorPage={(retry) => (
              <ScreenErrorMessage
                navigation={navigation}
                screenFocus={screenFocus}
                needsHeader={header === false && !isFirst}
                onRetry={retry}
              />
            )}
          >
            {screenElement}
          </ErrorBoundary>
        </ScreenContent>
      )}
    </CurrentScreenProvider>
  );
}

/** Browsers have no usual way for a page to come: here it fades in quickly. */
function getTransition({ animation }: ScreenRoute): StackNavigationOptions {
  if (!isBrowser) return { animation: isMotionReduced() ? 'fade' : animation };
  return { animation: 'fade', transitionSpec: { open: quickTransition, close: quickTransition } };
}

function getStackOptions(
  screenRoute: ScreenRoute,
  rawProps: RawScreenProps,
  appStack: AppStack,
  screenProps: ScreenProps,
): StackNavigationOptions {
  const { navigation, screenFocus } = getOpenScreen(rawProps, appStack);
  const options = getScreenComponent(screenRoute).navigationOptions?.({ navigation, screenProps }) ?? {};
  return {
    headerShown: options.header !== false,
    header: () => <ScreenHeader navigation={navigation} options={options} screenFocus={screenFocus} />,
    gestureEnabled: options.gestureEnabled ?? phone.os === 'ios',
    ...(options.animated === false ? { animation: 'none' } : getTransition(screenRoute)),
  };
}

const Stack = createStackNavigator();

/** Screens one above the other. The first route is the one at the bottom. */
export function ScreenStack({ routes }: { routes: readonly ScreenRoute[] }) {
  const appStack = useContext(AppStackContext);
  const screenProps = useScreenProps();
  // The root's own: where a screen draws none, a card must not show the one that it slides over.
  // With a height of its own, a long screen scrolls in browsers, too, where cards else grow with it.
  const backgroundColor = screenProps.theme.theme.colorTheme.backGroundColor;
  return (
    <Stack.Navigator screenOptions={{ headerMode: 'screen', cardStyle: { flex: 1, backgroundColor } }}>
      {routes.map((route) => (
        <Stack.Screen
          key={route.name}
          name={route.name}
          options={(rawProps) => getStackOptions(route, rawProps, appStack, screenProps)}
        >
          {(rawProps) => <ScreenHost {...rawProps} screenRoute={route} />}
        </Stack.Screen>
      ))}
    </Stack.Navigator>
  );
}
