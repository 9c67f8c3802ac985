import { Iot } from './native/Iot';
import { setUncaughtErrorHandler } from './native/setUncaughtErrorHandler';

/**
 * Sends an error to the crash reporter. If this fails, the failure isn't reported, because that could repeat endlessly.
 */
export async function reportError(name: string, message: string, stack: string): Promise<void> {
  try {
    await Iot.devicesManager.reportJsError(name, message, stack);
  } catch {}
}

export function reportThrownValue(thrown: unknown): void {
  const { message, stack } = thrown instanceof Error ? thrown : new Error(String(thrown));
  void reportError('', message, stack ?? '');
}

export function reportUncaughtErrors(): void {
  setUncaughtErrorHandler(reportThrownValue);
}
