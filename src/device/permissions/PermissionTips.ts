import type { PermissionsConfirmInfo } from '../../platform/DataCache';

/** Groups of system permissions that the app explains before it asks for them. */
export const PermissionFunctionName = {
  notification: 'notification',
  location: 'location',
  locationAndNearby: 'locationAndNearby',
  sms: 'sms',
  callLogs: 'callLogs',
  contacts: 'contacts',
  camera: 'camera',
} as const;

export type PermissionGroup = keyof typeof PermissionFunctionName & keyof PermissionsConfirmInfo;

/** 2: its explanation was accepted since the app started, and no tip has been held back for it since. */
type TipFlag = 1 | 2;

type FlaggedGroup = Exclude<PermissionGroup, 'camera'>;

/** Keeps the tip that leads to the system settings from following right after an explanation. */
export class PermissionTips {
  private static readonly flags: Record<FlaggedGroup, TipFlag> = {
    notification: 1,
    location: 1,
    locationAndNearby: 1,
    sms: 1,
    callLogs: 1,
    contacts: 1,
  };

  static _changePermission(group: string, flag: TipFlag): void {
    if (Object.hasOwn(PermissionTips.flags, group)) PermissionTips.flags[group as FlaggedGroup] = flag;
  }

  static _getPermission(group: string): TipFlag | undefined {
    return Object.hasOwn(PermissionTips.flags, group)
      ? PermissionTips.flags[group as FlaggedGroup]
      : undefined;
  }
}
