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
  /** A function, so that the code of a screen runs only when it's first opened. */
  getComponent: () => ScreenComponent<Routes[Name]>;
  /** Transition of the screen, if it differs from the phone's default. */
  animation?: StackNavigationOptions['animation'];
}

/** The types of the route table ensure that a screen accepts the params of its route. */
const getScreenComponent = ({ getComponent }: ScreenRoute) => getComponent() as ScreenComponent;

const quickTransition = { animation: 'timing', config: { duration: 120 } } as const;

interface RawScreenProps {
  navigation: RawNavigation;
  route: RouteProp<ParamListBase>;
}

/** A route, and the screen that accepts its params. */
export type ScreenRoute = { [Name in RouteName]: NamedRoute<Name> }[RouteName];

interface ScreenEntry {
  readonly navigation: ScreenNavigation;
  readonly screenFocus: ScreenFocus;
}

/** One entry for each open screen, shared by the screen and its header. */
const screenEntries = new WeakMap<RawNavigation, ScreenEntry>();

function getScreenEntry({ navigation, route }: RawScreenProps, appStack: AppStack): ScreenEntry {
  const existingEntry = screenEntries.get(navigation);
  if (existingEntry) return existingEntry;
  const newEntry = {
    navigation: createScreenNavigation(navigation, route.key, appStack),
    screenFocus: new ScreenFocus(),
  };
  screenEntries.set(navigation, newEntry);
  return newEntry;
}

function ScreenHost({ screenRoute, ...rawProps }: RawScreenProps & { screenRoute: ScreenRoute }) {
  const appStack = useContext(AppStackContext);
  const screenProps = useScreenProps();
  // Render the screen only after the first layout. Until then, a new navigator would lose the params that its screen
  // sets.
  const [isNavigatorReady, setNavigatorReady] = useState(false);
  useLayoutEffect(() => setNavigatorReady(true), []);
  const { navigation, screenFocus } = getScreenEntry(rawProps, appStack);
  useEffect(() => handleBackGestures(rawProps.navigation, navigation), [rawProps.navigation, navigation]);
  if (!isNavigatorReady) return null;
  const Screen = getScreenComponent(screenRoute);
  const { isNavigator, title, header } = Screen.navigationOptions?.({ navigation, screenProps }) ?? {};
  const screenElement = <Screen navigation={navigation} screenProps={screenProps} />;
  const isFirstScreen = rawProps.navigation.getState().routes[0]?.key === rawProps.route.key;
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
                needsHeader={header === false && !isFirstScreen}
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

/** Returns the transition of a screen. Browsers have no default one, so screens fade in quickly there. */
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
  const { navigation, screenFocus } = getScreenEntry(rawProps, appStack);
  const options = getScreenComponent(screenRoute).navigationOptions?.({ navigation, screenProps }) ?? {};
  return {
    headerShown: options.header !== false,
    header: () => <ScreenHeader navigation={navigation} options={options} screenFocus={screenFocus} />,
    gestureEnabled: options.gestureEnabled ?? phone.os === 'ios',
    ...(options.animated === false ? { animation: 'none' } : getTransition(screenRoute)),
  };
}

const Stack = createStackNavigator();

/** Shows screens on top of each other. The first route is the one at the bottom. */
export function ScreenStack({ routes }: { routes: readonly ScreenRoute[] }) {
  const appStack = useContext(AppStackContext);
  const screenProps = useScreenProps();
  // Give cards the background of the root, so that a screen without a background doesn't show the one below it. Without
  // a fixed height, cards in browsers would grow with their content and long screens wouldn't scroll.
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
