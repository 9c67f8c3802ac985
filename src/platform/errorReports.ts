import { Iot } from './native/Iot';
import { onUncaughtError } from './native/onUncaughtError';

/** Tells the crash reporter. A report that fails is dropped: reporting the failure would never end. */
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
  onUncaughtError(reportThrownValue);
}
