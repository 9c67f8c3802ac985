import type { ScreenNavigation } from '../../app/navigation/types';
import { listenForCalls } from '../../device/permissions/listenForCalls';
import { requestPermission } from '../../device/permissions/requestPermission';
import { runIgnoringErrors } from '../../platform/native/createManager';
import { Iot } from '../../platform/native/Iot';
import { onReturnToApp } from '../../platform/onReturnToApp';
import { ScreenModel } from '../../platform/ScreenModel';
import { StorageUtils } from '../../platform/StorageUtils';
import { NOTICE_GUIDE } from '../../platform/storageKeys';

export interface NoticeGuideParams {
  mac: string;
  pid: string;
  userId: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    noticeGuide: NoticeGuideParams;
  }
}

/** Features that need access to the phone's notifications. */
export type GuideItem = 'calls' | 'messages' | 'music';

export interface NoticeGuideState {
  selectedItems: readonly GuideItem[];
  showNoticeModal: boolean;
}

/**
 * Android: takes the owner of a new watch to the system settings, where they can give the app access to notifications.
 */
export class NoticeGuideScreen extends ScreenModel<NoticeGuideState> {
  /**
   * Whether the user has been to the system settings. From then on, the access is checked each time they return to the
   * app.
   */
  private isClick = false;

  constructor(private readonly navigation: ScreenNavigation<NoticeGuideParams>) {
    super({ selectedItems: ['calls', 'messages', 'music'], showNoticeModal: false });
  }

  override onMount(): void {
    onReturnToApp(this, () => void this.checkNotificationAccess());
  }

  toggleItem = (item: GuideItem): void => {
    const { selectedItems } = this.state;
    this.setState({
      selectedItems: selectedItems.includes(item)
        ? selectedItems.filter((other) => other !== item)
        : [...selectedItems, item],
    });
  };

  requestNotificationAccess = async (): Promise<void> => {
    const { selectedItems } = this.state;
    void StorageUtils.getInstance()._sava3(NOTICE_GUIDE, selectedItems.length > 0, null);
    if (selectedItems.length === 0) {
      this.navigation.pop();
      return;
    }
    if (selectedItems.includes('calls') && (await requestPermission('callLogs'))) void listenForCalls();
    if (this.isUnmounted) return;
    this.isClick = true;
    this.openSystemSettings();
  };

  closeWithoutAccess = (): void => {
    this.setState({ showNoticeModal: false });
    this.navigation.pop();
  };

  retry = (): void => {
    this.setState({ showNoticeModal: false });
    this.openSystemSettings();
  };

  /** Closes the screen if the user has given access to notifications. Otherwise, shows a dialog. */
  private async checkNotificationAccess(): Promise<void> {
    if (!this.isClick) return;
    const { mac } = this.navigation.params;
    const isGranted = await Iot.devicesManager.isNotificationOpenning(mac).catch(() => undefined);
    if (isGranted === undefined || this.isUnmounted) return;
    if (!isGranted) {
      this.setState({ showNoticeModal: true });
      return;
    }
    runIgnoringErrors(() => Iot.appManager.startGetMusic());
    this.navigation.pop();
  }

  private openSystemSettings(): void {
    runIgnoringErrors(() => Iot.devicesManager.openNotification(this.navigation.params.mac));
  }
}
