import AsyncStorage from '@react-native-async-storage/async-storage';
import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { Accuracy, getCurrentPositionAsync } from 'expo-location';
import * as Speech from 'expo-speech';
import type { IClientOptions, MqttClient } from 'mqtt';
import { type Clock, systemClock } from '../../src/platform/clock';
import { createUuid } from '../../src/platform/createUuid';
import type { EventPayloads } from '../../src/platform/eventPayloads';
import { appEvents } from '../../src/platform/events';
import { FileStore } from '../../src/platform/FileStore';
import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';
import type { KeyValueStorage } from '../watch/PersistentState';
import type { Position } from '../watch/route';
import { downloadFile, readQrCode, shrinkImage } from './browser';
import { type CloudClient, createCloudClient } from './cloudClient';
import { type SystemPage, showSystemPage } from './showSystemPage';

export interface DevicePosition extends Position {
  /** Metres a second. */
  speed: number | null;
}

/** What the simulation borrows from the place where it runs. */
export interface SimulationEnvironment {
  storage: KeyValueStorage;
  clock: Clock;
  files: FileStoreApi;
  cloud: CloudClient;
  speech: { speak(text: string, language?: string): void; stop(): void };
  /** Whether a panel stands beside the phone. Where none does, a system of its own asks for permissions. */
  hasPanel: boolean;
  createId(): string;
  emit<Name extends keyof EventPayloads>(event: Name, payload: EventPayloads[Name]): void;
  connectPush(url: string, options: IClientOptions): Promise<MqttClient>;
  /** Where this machine is, if it knows. */
  getDevicePosition(): Promise<DevicePosition | undefined>;
  /** The app is in the background while a page is shown; without one it comes back. */
  showSystemPage(page: SystemPage | undefined, openApp: () => void): void;
  setKeepScreenOn(isOn: boolean): Promise<void>;
  downloadFile(name: string, content: Uint8Array): void;
  /** A small copy of the picture at that address, as a data address; empty where none can be made. */
  shrinkImage(uri: string): Promise<string>;
  readQrCode(imageUri: unknown): Promise<string>;
}

/** Browsers ask the user by themselves. On a phone the app has asked. */
async function requestDevicePosition(): Promise<DevicePosition> {
  const { coords } = await getCurrentPositionAsync({ accuracy: Accuracy.High });
  return coords;
}

/** A browser or a real phone. */
export const realEnvironment: SimulationEnvironment = {
  storage: AsyncStorage,
  clock: systemClock,
  files: FileStore,
  cloud: createCloudClient(createUuid),
  speech: { speak: (text, language) => Speech.speak(text, { language }), stop: () => void Speech.stop() },
  hasPanel: typeof document !== 'undefined',
  createId: createUuid,
  emit: appEvents.emit,
  // Most runs of the app never get this far.
  connectPush: async (address, options) => (await import('mqtt')).connect(address, options),
  getDevicePosition: () => requestDevicePosition().catch(() => undefined),
  showSystemPage,
  setKeepScreenOn: (isOn) => (isOn ? activateKeepAwakeAsync() : deactivateKeepAwake()),
  downloadFile,
  shrinkImage: (uri) => shrinkImage(uri, FileStore),
  readQrCode,
};
