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
  { name: 'start', screen: () => StartScreenView },
] as const satisfies readonly ScreenRoute[];

export const accountRoutes = [
  { name: 'Login', screen: () => LoginScreenView },
  { name: 'register', screen: () => RegisterScreenView },
  { name: 'forgotPsd', screen: () => ForgotPsdScreenView },
  { name: 'service', screen: () => ServiceScreenView },
] as const satisfies readonly ScreenRoute[];
