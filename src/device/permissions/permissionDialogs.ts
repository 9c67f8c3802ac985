import { Strings } from '../../i18n/lookup';
import { showConfirmDialog } from '../../platform/confirmDialog';
import { DataCache, type PermissionsConfirmInfo } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { PermissionTips } from './PermissionTips';

type PermissionGroups = readonly (keyof PermissionsConfirmInfo)[];

async function isConfirmed(groups: PermissionGroups): Promise<boolean> {
  const confirmedGroups = await DataCache.getInstance().getPermissionsConfirmInfo();
  return groups.some((group) => confirmedGroups[group]);
}

/**
 * Explains once in an installation what a permission is for. "known" without a dialog when the user has
 * confirmed it before; where `anyAnswer` does, a refusal counts as a confirmation.
 */
export async function showModalToConfirmPermission(
  groups: PermissionGroups,
  content: string,
  { anyAnswer = false } = {},
): Promise<'known' | 'accepted' | 'declined'> {
  if (await isConfirmed(groups)) return 'known';
  const isAccepted = await showConfirmDialog({
    content,
    leftTitle: Strings('cancel'),
    rightTitle: Strings('confirm'),
  });
  if (!isAccepted && !anyAnswer) return 'declined';
  PermissionTips._changePermission(groups[0] ?? '', 2);
  DataCache.getInstance().savePermissionsConfirmInfo(
    Object.fromEntries(groups.map((group) => [group, true])),
  );
  return 'accepted';
}

/** Whether the tip may be shown that leads to the system settings. */
export async function getPermission(groups: PermissionGroups): Promise<boolean> {
  const [firstGroup = ''] = groups;
  if (PermissionTips._getPermission(firstGroup) === 2) {
    PermissionTips._changePermission(firstGroup, 1);
    return false;
  }
  return isConfirmed(groups);
}

/** The tip itself: the user has refused what the app needs, and only the system settings can change that. */
export async function showPermissionToConfirm(content: string): Promise<void> {
  const shouldOpenSettings = await showConfirmDialog({
    content,
    leftTitle: Strings('know_desc'),
    rightTitle: Strings('go_set_desc'),
  }).catch(() => false);
  if (shouldOpenSettings) Iot.appManager.goSettingPermission().catch(() => {});
}
