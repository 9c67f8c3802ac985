import { ConsoleLog } from '../ConsoleLog';
import { isNativeFailure } from './nativeResults';

/** Returns the reason without personal data. The message of a `SyntaxError` may quote the response of the watch. */
function describeReason(error: unknown): string {
  if (isNativeFailure(error)) return `${error.code} ${error.message}`;
  return error instanceof SyntaxError ? 'the response is not valid JSON' : String(error);
}

/**
 * Writes to the app's log why a command of the phone or the watch failed. `source` is the command, or the code that has
 * caught the error.
 */
export function logCommandFailure(source: string, error: unknown): void {
  ConsoleLog._onConsoleLog('CommandFailure', `${source}: ${describeReason(error)}`);
}

/**
 * Returns the commands of a native module. Each failure is logged with the command's name, because many callers ignore
 * the reason.
 */
export function withFailureLog<Module extends object>(nativeModule: Module): Module {
  const commands = nativeModule as Record<string, unknown>;
  return new Proxy({} as Module, {
    get: (_, name: string) => {
      if (typeof commands[name] !== 'function') return commands[name];
      return async (...args: unknown[]) => {
        try {
          return await (commands[name] as (...args: unknown[]) => unknown)(...args);
        } catch (error) {
          logCommandFailure(name, error);
          throw error;
        }
      };
    },
  });
}
