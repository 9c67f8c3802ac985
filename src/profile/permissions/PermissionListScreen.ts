import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { Iot } from '../../platform/native/Iot';
import { onReturnToApp } from '../../platform/onReturnToApp';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { type PermissionStatuses, systemServices } from '../../platform/systemServices';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import {
  areAllGranted,
  NOTIFICATION_GROUP_NAME,
  type PermissionGroup,
  permissionGroups,
  requestPermissionGroup,
} from './permissionGroups';

export interface PermissionListParams {
  /** MAC address of the connected watch, or empty. */
  mac: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    permissionListScreen: PermissionListParams;
  }
}

export interface PermissionListItem extends PermissionGroup {
  isGranted: boolean;
}

interface PermissionListState {
  permissions: readonly PermissionListItem[];
  /** The permission that can only be changed in the phone's settings. A dialog offers to open them. */
  currentClickPermission: PermissionListItem | undefined;
}

/** Lists the app's permissions, and whether the phone has granted them. */
export class PermissionListScreen extends ScreenModel<PermissionListState> {
  constructor(private readonly navigation: ScreenNavigation<PermissionListParams>) {
    super({ permissions: [], currentClickPermission: undefined });
  }

  override onMount(): void {
    if (phone.os !== 'android') return;
    void this._onInitAllPermission();
    onReturnToApp(this, () => void this._onInitAllPermission());
  }

  /** Reads the current state of all permissions, and shows it. */
  private async _onInitAllPermission(): Promise<void> {
    const requiredPermissions = [...new Set(permissionGroups.flatMap(({ permissions }) => permissions))];
    const [statuses, hasNotificationAccess] = await Promise.all([
      systemServices.checkPermissions(requiredPermissions).catch((): PermissionStatuses => ({})),
      withTimeout(
        DEFAULT_TIMEOUT_MS,
        Iot.devicesManager.isNotificationOpenning(this.navigation.params.mac),
      ).catch(() => false),
    ]);
    const permissions = permissionGroups.map((group) => {
      const isNotificationGroup = group.name === NOTIFICATION_GROUP_NAME;
      const isGranted = isNotificationGroup
        ? hasNotificationAccess === true
        : areAllGranted(group.permissions, statuses);
      return { ...group, isGranted };
    });
    this.setState({ permissions });
  }

  /** Requests a permission. If the app can't do that, shows how to change it in the phone's settings. */
  readonly _onPermissionItemClick = async (item: PermissionListItem): Promise<void> => {
    // A second request would follow a rejection at once. Newer Android versions then block the permission.
    if (!TouchFilter.filter(1000, `permission ${item.name}`)) return;
    if (item.isGranted || item.name === NOTIFICATION_GROUP_NAME) {
      this.setState({ currentClickPermission: item });
      return;
    }
    const statuses = await requestPermissionGroup(item.permissions).catch((): PermissionStatuses => ({}));
    if (Object.values(statuses).includes('blocked')) this.setState({ currentClickPermission: item });
    // Update all rows, because several groups can contain the same permission.
    await this._onInitAllPermission();
  };

  readonly closeDialog = (): void => this.setState({ currentClickPermission: undefined });

  readonly openPhoneSettings = (): void => {
    const { currentClickPermission: item } = this.state;
    this.closeDialog();
    const settingsPromise =
      item?.name === NOTIFICATION_GROUP_NAME
        ? Iot.devicesManager.openNotification('')
        : Iot.appManager.goSettingPermission();
    settingsPromise.catch(() => {});
  };
}
