import { systemClock } from '../platform/clock';
import type { ExtendEvent } from '../platform/eventPayloads';
import { appEvents, type EventSubscription } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import type { DeviceBindParams, ReconnectParams } from '../platform/native/watchConnection';

/** Steps and progress that come soon after a binding has ended still count. */
const LATE_EVENTS_MS = 2000;

interface BindingHandlers {
  /** Percent. */
  onProgress(progress: number): void;
  onStep(step: ExtendEvent): void;
}

/** Runs one binding and one reconnect at a time, and hands on what the native layer tells of them. */
export class DeviceBindPresence {
  private static instance: DeviceBindPresence | undefined;
  private bindListeners: EventSubscription[] = [];
  private connectListener: EventSubscription | undefined;

  static getInstance(): DeviceBindPresence {
    DeviceBindPresence.instance ??= new DeviceBindPresence();
    return DeviceBindPresence.instance;
  }

  /** Ends as the binding does. */
  async _startBindDevicePresence(
    mac: string,
    params: DeviceBindParams,
    { onProgress, onStep }: BindingHandlers,
  ): Promise<void> {
    this._removeBindLister();
    // Steps don't say whose they are: from now on they are this watch's.
    this._removeConnectLister();
    const listeners = [
      appEvents.addListener('BindDeviceProgressEvent', ({ progress }) => progress && onProgress(progress)),
      appEvents.addListener('ExtendEvent', onStep),
    ];
    this.bindListeners = listeners;
    try {
      await Iot.devicesManager.bindDevicePresence(mac, params);
    } finally {
      // Its own ones only: by then the next binding may have begun.
      systemClock.setTimeout(() => removeListeners(listeners), LATE_EVENTS_MS);
    }
  }

  /**
   * Ends as the reconnect does. The steps go on: a watch may ask to be added anew long after it was connected.
   */
  async _startReconnectDevicePresence(
    mac: string,
    params: ReconnectParams,
    onStep: (step: ExtendEvent) => void,
  ): Promise<void> {
    this._removeConnectLister();
    this.connectListener = appEvents.addListener('ExtendEvent', onStep);
    await Iot.devicesManager.reConnectDevicePresence(mac, params);
  }

  _removeBindLister(): void {
    removeListeners(this.bindListeners);
    this.bindListeners = [];
  }

  _removeConnectLister(): void {
    this.connectListener?.remove();
    this.connectListener = undefined;
  }
}

function removeListeners(listeners: readonly EventSubscription[]): void {
  for (const listener of listeners) listener.remove();
}
