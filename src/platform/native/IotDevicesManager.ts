/*
 * Calls for the watch pass through two proxies: the outer one adapts four operations and forwards
 * the rest, and the inner one logs each failure before rethrowing it.
 */
import { withFailureLog } from './commandFailures';
import { createManager, runIgnoringErrors } from './createManager';
import { nativeModules } from './modules';

const native = withFailureLog(nativeModules.RNIotDevicesManager);

export const IotDevicesManager = {
  instance: createManager(native, {
    // A failed cancellation is still logged by `native`, but callers neither see the error nor can
    // wait for the end.
    cancelScan: () => runIgnoringErrors(() => native.cancelScan()),

    connectBleDevice: (mac: string, _second?: unknown) => native.connectBleDevice(mac),

    setLanguageType: (mac: string, language?: string | null) => native.setLanguageType(mac, language ?? ''),

    // `info` moves to the end for the module: `setCardInfo(mac, info)` becomes `setCardInfo(mac,
    // true, 10, info)`.
    setCardInfo: (mac: string, info: string, flag = true, count = 10) =>
      native.setCardInfo(mac, flag, count, info),
  }),
};
