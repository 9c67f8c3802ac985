import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

/**
 * Sends the switches that the phone has stored for the user. Call this only for a watch that was added or reset,
 * because the user may have changed the switches of any other watch on the watch itself.
 */
export async function sendUserSwitches(mac: string, userId: string): Promise<void> {
  const { getUserConfig, setAllMsgSwitch, setCallSwitch } = Iot.devicesManager;
  try {
    const response = await withTimeout(DEFAULT_TIMEOUT_MS, getUserConfig(userId));
    const config = parseMaybeJson(response);
    if (!response || !config) return;
    await withTimeout(DEFAULT_TIMEOUT_MS, setAllMsgSwitch(mac, response));
    // The record contains only one of the watch's two switches for calls.
    if (config.callRemind !== undefined)
      await withTimeout(DEFAULT_TIMEOUT_MS, setCallSwitch(mac, config.callRemind));
  } catch (error) {
    const message = `the switches could not be sent to the watch: ${(error as Error).message}`;
    ConsoleLog._onConsoleLog('sendUserSwitches', message);
  }
}
