import { systemClock } from '../platform/clock';
import type { ExtendEvent } from '../platform/eventPayloads';
import { appEvents, type EventSubscription } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import type { DeviceBindParams, ReconnectParams } from '../platform/native/watchConnection';

/** How long to report steps and progress after the binding has ended. */
const MAX_EVENT_DELAY_MS = 2000;

interface BindingHandlers {
  /** In percent. */
  onProgress(progress: number): void;
  onStep(step: ExtendEvent): void;
}

/**
 * Binds and reconnects watches, one binding and one reconnection at a time. Forwards the events of the native modules.
 */
export class DeviceBindPresence {
  private static instance: DeviceBindPresence | undefined;
  private bindListeners: EventSubscription[] = [];
  private connectListener: EventSubscription | undefined;

  static getInstance(): DeviceBindPresence {
    DeviceBindPresence.instance ??= new DeviceBindPresence();
    return DeviceBindPresence.instance;
  }

  /** Binds a watch. The promise settles with the binding. */
  async _startBindDevicePresence(
    mac: string,
    params: DeviceBindParams,
    { onProgress, onStep }: BindingHandlers,
  ): Promise<void> {
    this._removeBindLister();
    // The events don't contain a MAC address. From now on, they are about this watch.
    this._removeConnectLister();
    const listeners = [
      appEvents.addListener('BindDeviceProgressEvent', ({ progress }) => progress && onProgress(progress)),
      appEvents.addListener('ExtendEvent', onStep),
    ];
    this.bindListeners = listeners;
    try {
      await Iot.devicesManager.bindDevicePresence(mac, params);
    } finally {
      // Remove only these listeners, because another binding may have started by then.
      systemClock.setTimeout(() => removeListeners(listeners), MAX_EVENT_DELAY_MS);
    }
  }

  /**
   * Reconnects a watch. The promise settles with the reconnection, but `onStep` is still called after that: a watch may
   * ask to be bound again long after it was connected.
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

  /** Stops reporting the binding. */
  _removeBindLister(): void {
    removeListeners(this.bindListeners);
    this.bindListeners = [];
  }

  /** Stops reporting the reconnection. */
  _removeConnectLister(): void {
    this.connectListener?.remove();
    this.connectListener = undefined;
  }
}

function removeListeners(listeners: readonly EventSubscription[]): void {
  for (const listener of listeners) listener.remove();
}
