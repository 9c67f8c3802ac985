import { registerRootComponent } from 'expo';
import { Start } from './src/root/Start';

const loadApp = () => import('./src/root/App').then(({ default: App }) => App);

registerRootComponent(() => <Start load={loadApp} />);
