/*
 * Sends the watch's model, address and version to the cloud and reduces the response to one offer
 * or undefined. Errors aren't caught here, so the caller can tell a failed request from "nothing
 * newer".
 */
import type { OnFailure, OnResponse, SessionParams } from '../../../cloud/access/requestHelpers';
import type { OtaVersionInfo } from '../../../cloud/access/VmDeviceAcess';
import { callCloud } from '../../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../../cloud/VmWatchFetchAccess';
import { _dealWithOta } from './firmwareVersions';

export type NewFirmware = OtaVersionInfo & { newVersion: string };

/** Returns the cloud's firmware for a watch, or undefined if it isn't newer than `swVersion`. */
export async function findNewFirmware(
  { mac, pid }: { mac: string; pid: string },
  swVersion: string,
): Promise<NewFirmware | undefined> {
  const query = { pid: Number(pid), deviceId: mac, sessionId: '1234', swVersion };
  // Adapts the callback-style request to `callCloud`, which supplies the session and both
  // callbacks.
  const requestNewVersions = (
    session: SessionParams,
    onResponse: OnResponse<OtaVersionInfo[]>,
    onFailure: OnFailure,
  ) => new VmWatchFetchAccess()._onCheckOtaAvailable(session, [query], onResponse, onFailure);
  const newVersions = await callCloud(requestNewVersions, {});
  // Only the first entry counts. An empty list gives undefined.
  const newVersion = newVersions?.[0]?.newVersion;
  return newVersion && _dealWithOta({ data: newVersions }, swVersion)
    ? { ...newVersions[0], newVersion }
    : undefined;
}
