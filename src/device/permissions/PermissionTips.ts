import type { PermissionsConfirmInfo } from '../../platform/DataCache';

/** Groups of permissions. The app explains each of them before the system's prompt appears. */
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

/**
 * 2 if the user has accepted the explanation since the app's start. The next tip is then skipped, which sets the flag
 * to 1.
 */
type TipFlag = 1 | 2;

type FlaggedGroup = Exclude<PermissionGroup, 'camera'>;

/** Prevents the tip about the system settings from appearing right after an explanation. */
export class PermissionTips {
  private static readonly flags: Record<FlaggedGroup, TipFlag> = {
    notification: 1,
    location: 1,
    locationAndNearby: 1,
    sms: 1,
    callLogs: 1,
    contacts: 1,
  };

  /** Sets the flag of a group. */
  static _changePermission(group: string, flag: TipFlag): void {
    if (Object.hasOwn(PermissionTips.flags, group)) PermissionTips.flags[group as FlaggedGroup] = flag;
  }

  /** Returns the flag of a group, or undefined if the group has none. */
  static _getPermission(group: string): TipFlag | undefined {
    return Object.hasOwn(PermissionTips.flags, group)
      ? PermissionTips.flags[group as FlaggedGroup]
      : undefined;
  }
}
