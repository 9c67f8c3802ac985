import type { EventName } from '../events';
import type { NativeModules } from './NativeModules';

/** What each module sends on an iPhone. */
export const MODULE_EVENTS: Partial<Record<keyof NativeModules, readonly EventName[]>> = {
  RNIotDevicesManager: [
    'DeviceBaseEvent',
    'ConnectEvent',
    'BlueToothEvent',
    'ScanEvent',
    'BindDeviceProgressEvent',
    'ExtendEvent',
    'UpdateEvent',
    'DialEvent',
    'ChangeDiaEvent',
    'EpoEvent',
    'SportLinkDataEvent',
    'HeartRateEvent',
    'FemaleConfigEvent',
  ],
  RNIotAppManager: ['PhoneEvent', 'UmpushEvent', 'TimeChangeEvent', 'didBecomeActive'],
  RNIotMqttManager: ['LoginEvent'],
};

/** A module of an iPhone drops each event until it was told of a listener. The listeners themselves have one emitter. */
export function registerListeners(name: keyof NativeModules, module: object): void {
  const { addListener } = module as { addListener?(event: EventName): void };
  for (const event of MODULE_EVENTS[name] ?? []) addListener?.call(module, event);
}
