/*
 * Starts the app with a loader that imports the main component separately.
 */
import { registerRootComponent } from 'expo';
import { AppLoader } from './src/root/AppLoader';

const loadApp = () => import('./src/root/App').then(({ default: App }) => App);

registerRootComponent(() => <AppLoader loadApp={loadApp} />);
