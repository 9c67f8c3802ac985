import { Strings } from '../../i18n/lookup';
import { showConfirmDialog } from '../../platform/confirmDialog';
import { DataCache, type PermissionsConfirmInfo } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { PermissionTips } from './PermissionTips';

type PermissionGroups = readonly (keyof PermissionsConfirmInfo)[];

async function isAnyGroupConfirmed(groups: PermissionGroups): Promise<boolean> {
  const confirmedGroups = await DataCache.getInstance().getPermissionsConfirmInfo();
  return groups.some((group) => confirmedGroups[group]);
}

/**
 * Explains why the app needs a permission. Returns "known" without a dialog if the user has already accepted the
 * explanation. With `ignoreDecline`, the dialog counts as accepted even if the user declines.
 */
export async function showModalToConfirmPermission(
  groups: PermissionGroups,
  content: string,
  { ignoreDecline = false } = {},
): Promise<'known' | 'accepted' | 'declined'> {
  if (await isAnyGroupConfirmed(groups)) return 'known';
  const isAccepted = await showConfirmDialog({
    content,
    leftTitle: Strings('cancel'),
    rightTitle: Strings('confirm'),
  });
  if (!isAccepted && !ignoreDecline) return 'declined';
  PermissionTips._changePermission(groups[0] ?? '', 2);
  DataCache.getInstance().savePermissionsConfirmInfo(
    Object.fromEntries(groups.map((group) => [group, true])),
  );
  return 'accepted';
}

/**
 * Returns whether to show the tip about the system settings after a rejection. The first call after an explanation
 * returns false and resets the flag in `PermissionTips`, so the tip is skipped once.
 */
export async function getPermission(groups: PermissionGroups): Promise<boolean> {
  const [firstGroup = ''] = groups;
  if (PermissionTips._getPermission(firstGroup) === 2) {
    PermissionTips._changePermission(firstGroup, 1);
    return false;
  }
  return isAnyGroupConfirmed(groups);
}

/** Shows a tip that the permission can be granted only in the system settings now, and opens them if the user wants. */
export async function showPermissionToConfirm(content: string): Promise<void> {
  const shouldOpenSettings = await showConfirmDialog({
    content,
    leftTitle: Strings('know_desc'),
    rightTitle: Strings('go_set_desc'),
  }).catch(() => false);
  if (shouldOpenSettings) Iot.appManager.goSettingPermission().catch(() => {});
}
