import { StorageUtils } from '../../../platform/StorageUtils';
import { MSGTOGGLE } from '../../../platform/storageKeys';

/** Which apps' notices the user wants on the watch; empty as long as there was no watch. */
export function messageSwitches(): Promise<{ totalToggle?: boolean }> {
  return new Promise((resolve) =>
    StorageUtils.getInstance()._load<{ totalToggle?: boolean } | null>(
      MSGTOGGLE,
      (switches) => resolve(switches ?? {}),
      () => resolve({}),
    ),
  );
}
