import { openWhenIdle } from '../../app/navigation/openWhenIdle';
import { DeviceUtil } from '../../device/DeviceUtil';
import { listenForCalls } from '../../device/permissions/listenForCalls';
import { runIgnoringErrors } from '../../platform/native/createManager';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { ignoreNotFound } from '../../platform/storage/ignoreNotFound';
import { recordStore } from '../../platform/storage/RecordStore';
import { NOTICE_GUIDE } from '../../platform/storageKeys';
import type { HomeScreenBase } from '../HomeScreenBase';

/** Android: forwards calls, messages and music to the watch, if the phone gives the app access to them. */
export class NotificationAccess {
  /** Whether the guide has been offered since the app started. After that, it is only offered for new watches. */
  private wasGuideOffered = false;

  constructor(private readonly homeScreen: HomeScreenBase) {}

  addListeners(): void {
    if (phone.os !== 'android') return;
    this.homeScreen.listen('AddDeviceFinish', ({ mac, pid, isConnected }) => {
      if (isConnected) this.offerGuide(mac, pid, (hasRequestedAccess) => hasRequestedAccess !== true);
    });
  }

  /** Call after every connection. Sends the selection of apps whose notifications the watch shows. */
  _onSetUserConfig(mac: string): void {
    if (this.homeScreen.loginInfo && phone.os === 'android') void new DeviceUtil()._onSetMsgSwitch(mac);
  }

  /** Call after every connection, because Android may have stopped the services meanwhile. */
  async onWatchConnected(mac: string, pid: string): Promise<void> {
    if (phone.os !== 'android') return;
    void listenForCalls();
    const hasNotificationAccess = await Iot.devicesManager
      .isNotificationOpenning(mac.toLowerCase())
      .catch(() => undefined);
    if (hasNotificationAccess === true) runIgnoringErrors(() => Iot.appManager.startGetMusic());
    if (hasNotificationAccess === false && !this.wasGuideOffered) {
      this.offerGuide(mac, pid, (hasRequestedAccess) => hasRequestedAccess === undefined);
    }
  }

  /**
   * Opens the access guide if `shouldOffer` returns true. `hasRequestedAccess` is the user's last answer in the guide,
   * or undefined if there is none.
   */
  private offerGuide(
    mac: string,
    pid: string,
    shouldOffer: (hasRequestedAccess: boolean | undefined) => boolean,
  ): void {
    const { homeScreen } = this;
    this.wasGuideOffered = true;
    const openGuideIfNeeded = (hasRequestedAccess?: boolean | null) => {
      if (homeScreen.isUnmounted || !shouldOffer(hasRequestedAccess ?? undefined)) return;
      openWhenIdle('noticeGuide', { mac, pid, userId: String(homeScreen.loginInfo?.userVO.userId ?? '') });
    };
    // If the answer can't be read at the moment, the user may have given one.
    ignoreNotFound(recordStore.load<boolean | null>(NOTICE_GUIDE)).then(openGuideIfNeeded, (error) =>
      homeScreen.log(`the answer in the guide for notifications could not be read: ${error}`),
    );
  }
}
