import { openWhenIdle } from '../../app/navigation/openWhenIdle';
import { listenForCalls } from '../../device/permissions/listenForCalls';
import { runIgnoringErrors } from '../../platform/native/createManager';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { StorageUtils } from '../../platform/StorageUtils';
import { NOTICE_GUIDE } from '../../platform/storageKeys';
import type { HomeCore } from '../HomeCore';

/** Android: sees to it that calls, messages and music reach the watch, as far as the phone lets the app see them. */
export class PhoneAccess {
  /** Once after each start, unless a watch is added. */
  private isOffered = false;

  constructor(private readonly home: HomeCore) {}

  listen(): void {
    if (phone.kind !== 'android') return;
    this.home.listen('AddDeviceFinish', ({ mac, pid, isConnected }) => {
      if (isConnected) this.offerGuide(mac, pid, (answer) => answer !== true);
    });
  }

  /** With every connection: the phone may have ended its part meanwhile. */
  async onConnected(mac: string, pid: string): Promise<void> {
    if (phone.kind !== 'android') return;
    void listenForCalls();
    const hasAccess = await Iot.devicesManager
      .isNotificationOpenning(mac.toLowerCase())
      .catch(() => undefined);
    if (hasAccess === true) runIgnoringErrors(() => Iot.appManager.startGetMusic());
    if (hasAccess === false && !this.isOffered) {
      this.offerGuide(mac, pid, (answer) => answer === undefined);
    }
  }

  /** The guide keeps whether the user has asked for the access there. */
  private offerGuide(mac: string, pid: string, isWanted: (answer: boolean | undefined) => boolean): void {
    const { home } = this;
    this.isOffered = true;
    const offer = (answer?: boolean | null) => {
      if (home.isUnmounted || !isWanted(answer ?? undefined)) return;
      openWhenIdle('noticeGuide', { mac, pid, userId: String(home.loginInfo?.userVO.userId ?? '') });
    };
    StorageUtils.getInstance()._load<boolean | null>(NOTICE_GUIDE, offer, () => offer());
  }
}
