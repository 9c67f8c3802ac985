import type { NavigationAction } from '@react-navigation/native';
import { ConsoleLog } from '../platform/ConsoleLog';
import { appEvents } from '../platform/events';

/** How listeners know the requests whose kinds are named otherwise by the toolkit. */
const reportedTypes: Readonly<Record<string, string>> = { GO_BACK: 'BACK' };

/** Tells the log and the app of a change of screen: the request's kind and route, never its params. */
export function _onNavigationStateChange(action: NavigationAction): void {
  const intent = `Navigation/${reportedTypes[action.type] ?? action.type}`;
  const { name } = (action.payload ?? {}) as { name?: string };
  ConsoleLog._onConsoleLog('Navigation Action', `${intent}:${name ?? ''}`);
  appEvents.emit('LoginEvent', { value: JSON.stringify({ intent, name }) });
}
