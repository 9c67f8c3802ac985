import type { EventName } from '../events';
import type { NativeModules } from './NativeModules';

/** Events that each native module sends on iPhones. */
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

/**
 * Native modules on iPhones only send events after a listener has been registered with them. The app's listeners use a
 * common emitter, so this registers a listener for each event.
 */
export function enableModuleEvents(name: keyof NativeModules, module: object): void {
  const { addListener } = module as { addListener?(event: EventName): void };
  for (const event of MODULE_EVENTS[name] ?? []) addListener?.call(module, event);
}
