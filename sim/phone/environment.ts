import AsyncStorage from '@react-native-async-storage/async-storage';
import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { Accuracy, getCurrentPositionAsync } from 'expo-location';
import * as Speech from 'expo-speech';
import type { IClientOptions, MqttClient } from 'mqtt';
import { backgroundClock, type Clock } from '../../src/platform/clock';
import { createUuid } from '../../src/platform/createUuid';
import type { EventPayloads } from '../../src/platform/eventPayloads';
import { appEvents } from '../../src/platform/events';
import { FileStore } from '../../src/platform/FileStore';
import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';
import type { KeyValueStorage } from '../watch/PersistentState';
import type { Position } from '../watch/route';
import { downloadFile, readQrCode, shrinkImage } from './browser';
import { type CloudClient, createCloudClient } from './cloudClient';
import { type SystemScreen, showSystemScreen } from './showSystemScreen';

export interface DevicePosition extends Position {
  /** In metres per second. */
  speed: number | null;
}

/** The functions and objects that the simulation uses from its environment: a browser, a phone or a test. */
export interface SimulationEnvironment {
  storage: KeyValueStorage;
  clock: Clock;
  files: FileStoreApi;
  cloud: CloudClient;
  speech: { speak(text: string, language?: string): void; stop(): void };
  /**
   * Whether there is a panel next to the phone. Without one, this is a real phone, whose system requests permissions.
   */
  hasPanel: boolean;
  createId(): string;
  emit<Name extends keyof EventPayloads>(event: Name, payload: EventPayloads[Name]): void;
  connectPush(url: string, options: IClientOptions): Promise<MqttClient>;
  /** Returns the real position of the device, if it is known. */
  getDevicePosition(): Promise<DevicePosition | undefined>;
  /**
   * Covers the app with a system screen, and puts it into the background. If `systemScreen` is undefined, the app
   * returns to the foreground.
   */
  showSystemScreen(systemScreen: SystemScreen | undefined, openApp: () => void): void;
  setKeepScreenOn(isOn: boolean): Promise<void>;
  downloadFile(name: string, content: Uint8Array): void;
  /** Returns a small copy of an image as a data URL, or an empty string if that isn't possible. */
  shrinkImage(uri: string): Promise<string>;
  readQrCode(imageUri: unknown): Promise<string>;
}

/** Doesn't request the permission: browsers do that themselves, and on a phone, the app has already done it. */
async function requestDevicePosition(): Promise<DevicePosition> {
  const { coords } = await getCurrentPositionAsync({ accuracy: Accuracy.High });
  return coords;
}

/** The environment of a browser or a real phone. */
export const realEnvironment: SimulationEnvironment = {
  storage: AsyncStorage,
  clock: backgroundClock,
  files: FileStore,
  cloud: createCloudClient(createUuid),
  speech: { speak: (text, language) => Speech.speak(text, { language }), stop: () => void Speech.stop() },
  hasPanel: typeof document !== 'undefined',
  createId: createUuid,
  emit: appEvents.emit,
  // Load the library only when it's needed, because most users never need it.
  connectPush: async (url, options) => (await import('mqtt')).connect(url, options),
  getDevicePosition: () => requestDevicePosition().catch(() => undefined),
  showSystemScreen,
  setKeepScreenOn: (isOn) => (isOn ? activateKeepAwakeAsync() : deactivateKeepAwake()),
  downloadFile,
  shrinkImage: (uri) => shrinkImage(uri, FileStore),
  readQrCode,
};
