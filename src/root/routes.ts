import { ForgotPsdScreenView } from '../account/ForgotPsdScreenView';
import { LoginScreenView } from '../account/LoginScreenView';
import { RegisterScreenView } from '../account/RegisterScreenView';
import { ServiceScreenView } from '../account/ServiceScreenView';
import { StartScreenView } from '../account/StartScreenView';
import type { ScreenRoute } from '../app/navigation/ScreenStack';

/**
 * Screens before the login, by route name. `mainRoutes.ts` has those after it. The first screen of a list is shown
 * first. Each screen is returned by a function, so that its code runs only when it's opened. This makes the start
 * faster.
 */
export const startRoutes = [
  { name: 'start', getComponent: () => StartScreenView },
] as const satisfies readonly ScreenRoute[];

export const accountRoutes = [
  { name: 'Login', getComponent: () => LoginScreenView },
  { name: 'register', getComponent: () => RegisterScreenView },
  { name: 'forgotPsd', getComponent: () => ForgotPsdScreenView },
  { name: 'service', getComponent: () => ServiceScreenView },
] as const satisfies readonly ScreenRoute[];
