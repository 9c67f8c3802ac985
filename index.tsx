import { registerRootComponent } from 'expo';
import { lazy, Suspense } from 'react';
import { Splash } from './src/root/Splash';

let onSplash: () => void;
const splash = new Promise<void>((resolve) => {
  onSplash = resolve;
});

/** Loading it keeps the phone busy: the user sees the splash first. */
const App = lazy(() => splash.then(() => import('./src/root/App')));

registerRootComponent(() => (
  <Suspense fallback={<Splash onShown={() => onSplash()} />}>
    <App />
  </Suspense>
));
