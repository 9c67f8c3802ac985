import { openWhenIdle } from '../../app/navigation/openWhenIdle';
import { listenForCalls } from '../../device/permissions/listenForCalls';
import { runIgnoringErrors } from '../../platform/native/createManager';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { StorageUtils } from '../../platform/StorageUtils';
import { NOTICE_GUIDE } from '../../platform/storageKeys';
import type { HomeScreenBase } from '../HomeScreenBase';

/** Android: sees to it that calls, messages and music reach the watch, as far as the phone lets the app see them. */
export class NotificationAccess {
  /** Once after each start, unless a watch is added. */
  private wasGuideOffered = false;

  constructor(private readonly homeScreen: HomeScreenBase) {}

  addListeners(): void {
    if (phone.os !== 'android') return;
    this.homeScreen.listen('AddDeviceFinish', ({ mac, pid, isConnected }) => {
      if (isConnected) this.offerGuide(mac, pid, (hasRequestedAccess) => hasRequestedAccess !== true);
    });
  }

  /** With every connection: the phone may have ended its part meanwhile. */
  async onWatchConnected(mac: string, pid: string): Promise<void> {
    if (phone.os !== 'android') return;
    void listenForCalls();
    const hasAccess = await Iot.devicesManager
      .isNotificationOpenning(mac.toLowerCase())
      .catch(() => undefined);
    if (hasAccess === true) runIgnoringErrors(() => Iot.appManager.startGetMusic());
    if (hasAccess === false && !this.wasGuideOffered) {
      this.offerGuide(mac, pid, (hasRequestedAccess) => hasRequestedAccess === undefined);
    }
  }

  /** The guide keeps whether the user has asked for the access there. */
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
    StorageUtils.getInstance()._load<boolean | null>(NOTICE_GUIDE, openGuideIfNeeded, () =>
      openGuideIfNeeded(),
    );
  }
}
