import { Iot } from '../platform/native/Iot';
import { onUncaughtError } from '../platform/native/uncaughtErrors';

/** Tells the crash reporter. A report that fails is dropped: reporting the failure would never end. */
export async function reportError(name: string, message: string, stack: string): Promise<void> {
  try {
    await Iot.devicesManager.reportJsError(name, message, stack);
  } catch {}
}

export function reportUncaughtErrors(): void {
  onUncaughtError((thrown) => {
    const { message, stack } = thrown instanceof Error ? thrown : new Error(String(thrown));
    void reportError('', message, stack ?? '');
  });
}
