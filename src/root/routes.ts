import { ForgotPsdScreenView } from '../account/ForgotPsdScreenView';
import { LoginScreenView } from '../account/LoginScreenView';
import { RegisterScreenView } from '../account/RegisterScreenView';
import { ServiceScreenView } from '../account/ServiceScreenView';
import { StartScreenView } from '../account/StartScreenView';
import type { ScreenRoute } from '../app/navigation/ScreenStack';

/**
 * The screens before the login by their route names; `mainRoutes.ts` has those after it. The first of a list
 * is the one that it starts with. Each is named in a function: its code runs when it is first opened, which
 * keeps the start short.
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
