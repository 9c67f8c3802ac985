import { Strings } from '../../i18n/lookup';
import { showConfirmDialog } from '../../platform/confirmDialog';
import { DataCache, type PermissionsConfirmInfo } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { PermissionTips } from './PermissionTips';

type Groups = readonly (keyof PermissionsConfirmInfo)[];

async function isConfirmed(groups: Groups): Promise<boolean> {
  const confirmed = await DataCache.getInstance().getPermissionsConfirmInfo();
  return groups.some((group) => confirmed[group]);
}

/**
 * Explains once in an installation what a permission is for. "known" without a dialog when the user has
 * confirmed it before; where `anyAnswer` does, a refusal counts as a confirmation.
 */
export async function showModalToConfirmPermission(
  groups: Groups,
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
export async function getPermission(groups: Groups): Promise<boolean> {
  const [first = ''] = groups;
  if (PermissionTips._getPermission(first) === 2) {
    PermissionTips._changePermission(first, 1);
    return false;
  }
  return isConfirmed(groups);
}

/** The tip itself: the user has refused what the app needs, and only the system settings can change that. */
export async function showPermissionToConfirm(content: string): Promise<void> {
  const isWilling = await showConfirmDialog({
    content,
    leftTitle: Strings('know_desc'),
    rightTitle: Strings('go_set_desc'),
  }).catch(() => false);
  if (isWilling) Iot.appManager.goSettingPermission().catch(() => {});
}
