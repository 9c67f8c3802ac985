import type { ParamListBase, RouteProp } from '@react-navigation/native';
import { createStackNavigator, type StackNavigationOptions } from '@react-navigation/stack';
import { useContext, useEffect, useLayoutEffect, useState } from 'react';
import { phone } from '../../platform/phone';
import { ErrorBoundary } from '../widgets/ErrorBoundary';
import { isBrowser } from '../widgets/isBrowser';
import { isMotionReduced } from '../widgets/motion';
import { BrokenScreen } from './BrokenScreen';
import type { ToolkitNavigation } from './leaveRequests';
import { passLeaveRequests } from './leaveRequests';
import { OwnScreen } from './OwnScreen';
import { type Part, PartContext } from './Part';
import { ScreenHeader } from './ScreenHeader';
import { ScreenPage } from './ScreenPage';
import { ScreenPlace } from './ScreenPlace';
import { createScreenNavigation } from './screenNavigation';
import { useScreenProps } from './screenProps';
import type { RouteName, Routes, ScreenComponent, ScreenNavigation, ScreenProps } from './types';

interface NamedRoute<Name extends RouteName> {
  name: Name;
  /** A function, so that a screen's code runs when it is first opened. */
  screen: () => ScreenComponent<Routes[Name]>;
  /** How its card enters, where that is not the phone's usual way. */
  animation?: StackNavigationOptions['animation'];
}

/** The route table has checked that a screen takes the params of its route. */
const componentOf = ({ screen }: ScreenRoute) => screen() as ScreenComponent;

const quickly = { animation: 'timing', config: { duration: 120 } } as const;

interface ToolkitInput {
  navigation: ToolkitNavigation;
  route: RouteProp<ParamListBase>;
}

/** A route and the screen that takes its params. */
export type ScreenRoute = { [Name in RouteName]: NamedRoute<Name> }[RouteName];

interface OpenScreen {
  readonly navigation: ScreenNavigation;
  readonly place: ScreenPlace;
}

/** One entry for each open screen, shared by the screen and its header. */
const openScreens = new WeakMap<ToolkitNavigation, OpenScreen>();

function openScreenOf({ navigation, route }: ToolkitInput, part: Part): OpenScreen {
  const known = openScreens.get(navigation);
  if (known) return known;
  const created = {
    navigation: createScreenNavigation(navigation, route.key, part),
    place: new ScreenPlace(),
  };
  openScreens.set(navigation, created);
  return created;
}

function ScreenHost({ of, ...input }: ToolkitInput & { of: ScreenRoute }) {
  const part = useContext(PartContext);
  const screenProps = useScreenProps();
  // A new navigator settles its state once it is mounted, and would drop the params set by its screen before.
  const [isSettled, setSettled] = useState(false);
  useLayoutEffect(() => setSettled(true), []);
  const { navigation, place } = openScreenOf(input, part);
  useEffect(() => passLeaveRequests(input.navigation, navigation), [input.navigation, navigation]);
  if (!isSettled) return null;
  const Screen = componentOf(of);
  const { holdsScreens, title, header } = Screen.navigationOptions?.({ navigation, screenProps }) ?? {};
  const screen = <Screen navigation={navigation} screenProps={screenProps} />;
  const isFirst = input.navigation.getState().routes[0]?.key === input.route.key;
  return (
    <OwnScreen navigation={navigation}>
      {holdsScreens ? (
        screen
      ) : (
        <ScreenPage place={place} title={title}>
          <ErrorBoundary
            errorPage={(retry) => (
              <BrokenScreen
                navigation={navigation}
                place={place}
                needsHeader={header === false && !isFirst}
                onRetry={retry}
              />
            )}
          >
            {screen}
          </ErrorBoundary>
        </ScreenPage>
      )}
    </OwnScreen>
  );
}

/** Browsers have no usual way for a page to come: here it fades in quickly. */
function transitionOf({ animation }: ScreenRoute): StackNavigationOptions {
  if (!isBrowser) return { animation: isMotionReduced() ? 'fade' : animation };
  return { animation: 'fade', transitionSpec: { open: quickly, close: quickly } };
}

function optionsOf(
  screenRoute: ScreenRoute,
  input: ToolkitInput,
  part: Part,
  screenProps: ScreenProps,
): StackNavigationOptions {
  const { navigation, place } = openScreenOf(input, part);
  const options = componentOf(screenRoute).navigationOptions?.({ navigation, screenProps }) ?? {};
  return {
    headerShown: options.header !== false,
    header: () => <ScreenHeader navigation={navigation} options={options} place={place} />,
    gestureEnabled: options.gestureEnabled ?? phone.kind === 'ios',
    ...(options.animated === false ? { animation: 'none' } : transitionOf(screenRoute)),
  };
}

const Stack = createStackNavigator();

/** Screens one above the other. The first route is the one at the bottom. */
export function ScreenStack({ routes }: { routes: readonly ScreenRoute[] }) {
  const part = useContext(PartContext);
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
          options={(input) => optionsOf(route, input, part, screenProps)}
        >
          {(input) => <ScreenHost {...input} of={route} />}
        </Stack.Screen>
      ))}
    </Stack.Navigator>
  );
}
