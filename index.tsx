import { registerRootComponent } from 'expo';
import { lazy, Suspense } from 'react';
import { Splash } from './src/app/root/Splash';

const App = lazy(() => import('./src/app/root/App'));

registerRootComponent(() => (
  <Suspense fallback={<Splash />}>
    <App />
  </Suspense>
));
