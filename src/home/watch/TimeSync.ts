import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { waitForActivityEnd } from '../../device/activities';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { createHourlySlots } from '../../stats/daySlots';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';

/** Sends the phone's time to the watch, and its time zone to the cloud. */
export class TimeSync {
  /** The phone's offset from UTC, in minutes, when the watch last got the time. */
  private sentUtcOffset = new Date().getTimezoneOffset();

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'cardQueries'>,
  ) {}

  /**
   * Uploads a changed time zone. Then reloads the cards and the open screen, because the cloud now counts some records
   * under other days.
   */
  async uploadChangedTimeZone(): Promise<void> {
    const { homeScreen, services } = this;
    const timeZone = await Iot.appManager.getTimeZone().catch(() => undefined);
    if (timeZone === undefined || isStoredInCloud(timeZone) || homeScreen.isUnmounted) return;
    if (!(await this._onSetTimeZone(timeZone))) return;
    // The hours of the chart are those of the previous time zone.
    homeScreen.setState({ heartRateIllustrationDetail: createHourlySlots() });
    services.cardQueries._onGetNetServerData();
    appEvents.emit('TimeZoneUploaded');
  }

  /** Uploads the time zone. Returns false if that fails. It is then uploaded again after the next check. */
  async _onSetTimeZone(timeZone: string): Promise<boolean> {
    try {
      await callCloud(new VmWatchFetchAccess()._setTimeZone, { timeZones: timeZone });
      this.homeScreen.log('_onSetTimeZone result success');
      DataCache.getInstance().saveTimeZone(timeZone);
      return true;
    } catch (error) {
      this.homeScreen.log(`_onSetTimeZone failed: ${error}`);
      return false;
    }
  }

  /** Call after every connection. Sends the time to the watch if the time zone has changed. */
  async _onSendChangedTimeZone(mac: string): Promise<void> {
    try {
      const timeZone = await Iot.appManager.getTimeZone();
      if (!this.homeScreen.isUnmounted && !isStoredInCloud(timeZone)) await this.sendTime(mac);
    } catch (error) {
      this.homeScreen.log(`mac:${mac} update TimeZone failure reason:${(error as Error).message}`);
    }
  }

  /**
   * Sends the time to the connected watch if the phone's clock has changed, because of daylight saving time or after a
   * flight. If the watch is receiving a file, waits until this has ended. If sending fails, the next call tries again.
   */
  async sendTimeAfterClockChange(): Promise<void> {
    // This also updates the time zone of `Date`.
    await Iot.appManager.getTimeZone().catch(() => {});
    await waitForActivityEnd('transfer');
    const previousOffset = this.sentUtcOffset;
    const utcOffset = new Date().getTimezoneOffset();
    if (this.homeScreen.isUnmounted || utcOffset === previousOffset) return;
    this.sentUtcOffset = utcOffset;
    await this.sendTime(ConnectDevicePresence.getInstance().currentMac).catch(() => {
      this.sentUtcOffset = previousOffset;
    });
  }

  private async sendTime(mac: string): Promise<void> {
    await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.sendCurrentTime(mac, false));
    this.homeScreen.log(`mac:${mac} update TimeZone success`);
  }
}

const isStoredInCloud = (timeZone: string) => timeZone === DataCache.getInstance().timeZones.timeZoneString;
