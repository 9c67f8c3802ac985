import type { NavigationAction } from '@react-navigation/native';
import { ConsoleLog } from '../platform/ConsoleLog';
import { appEvents } from '../platform/events';

/** Action types that listeners know by another name than the navigation library. */
const reportedTypes: Readonly<Record<string, string>> = { GO_BACK: 'BACK' };

/**
 * Logs a navigation action and emits an event for it, with its type and route. Its params are left out, because they
 * may be private.
 */
export function _onNavigationStateChange(action: NavigationAction): void {
  const intent = `Navigation/${reportedTypes[action.type] ?? action.type}`;
  const { name } = (action.payload ?? {}) as { name?: string };
  ConsoleLog._onConsoleLog('Navigation Action', `${intent}:${name ?? ''}`);
  appEvents.emit('LoginEvent', { value: JSON.stringify({ intent, name }) });
}
