/*
 * Holds the root of the app and the setup that must run before it draws. Importing the module sets
 * up logging and error reports and registers the handlers for messages. App then nests the error
 * boundary outermost, so that it also catches what the providers throw. ThemedRoot is a component
 * of its own because it reads the context that DynamicsProvider supplies above it.
 */
import { useEffect } from 'react';
import { LogBox, StatusBar } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { DynamicsProvider, useDynamicsContext } from '../app/context/dynamics';
import { useFonts } from '../app/theme/useFonts';
import { ErrorBoundary } from '../app/widgets/ErrorBoundary';
import { OverlayHost } from '../app/widgets/overlay/OverlayHost';
import '../app/widgets/keyPresses';
// Import these for their side effects: they show the dialogs and toasts that code outside the screens requests.
import '../app/widgets/confirmDialogHandler';
import '../app/widgets/toast';
import { reportUncaughtErrors } from '../platform/errorReports';
import { emitNewDayEvents } from '../platform/today';
import { hideExpectedWarnings } from './hideExpectedWarnings';
import { Navigation } from './Navigation';
import { reloadOnResize } from './reloadOnResize';
import { SafeArea } from './SafeArea';
import { Splash } from './Splash';

// Hides the notices inside the app only; the console still gets the messages.
LogBox.ignoreAllLogs();
reportUncaughtErrors();
if (__DEV__) hideExpectedWarnings();

/** The root component. Wraps all screens in the providers that they need. */
export default function App() {
  return (
    <ErrorBoundary>
      <SafeArea>
        <DynamicsProvider>
          <ThemedRoot />
        </DynamicsProvider>
      </SafeArea>
    </ErrorBoundary>
  );
}

function ThemedRoot() {
  const { colorTheme, statusBarTheme } = useDynamicsContext().theme.theme;
  const hasFonts = useFonts();
  // Passed as they are, these functions run once after mounting, and a function that they return
  // would be the cleanup.
  useEffect(emitNewDayEvents, []);
  useEffect(reloadOnResize, []);
  return (
    <GestureHandlerRootView style={{ flex: 1, backgroundColor: colorTheme.backGroundColor }}>
      <StatusBar barStyle={statusBarTheme} />
      <OverlayHost>{hasFonts ? <Navigation /> : <Splash />}</OverlayHost>
    </GestureHandlerRootView>
  );
}
