import AsyncStorage from '@react-native-async-storage/async-storage';
import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { Accuracy, getCurrentPositionAsync } from 'expo-location';
import * as Speech from 'expo-speech';
import type { IClientOptions, MqttClient } from 'mqtt';
import { type Clock, systemClock } from '../../src/platform/clock';
import type { EventPayloads } from '../../src/platform/eventPayloads';
import { appEvents } from '../../src/platform/events';
import { FileStore } from '../../src/platform/FileStore';
import { randomUuid } from '../../src/platform/randomUuid';
import type { FileStoreApi } from '../../src/platform/storage/FileStoreApi';
import type { Storage } from '../watch/Kept';
import type { Position } from '../watch/route';
import { type SystemPage, showInsteadOfApp } from './appPlace';
import { offerFile, readQrCode, shrinkPicture } from './browser';
import { type CloudLink, createCloudLink } from './cloudLink';

export interface OwnPosition extends Position {
  /** Metres a second. */
  speed: number | null;
}

/** What the simulation borrows from the place where it runs. */
export interface Surroundings {
  storage: Storage;
  clock: Clock;
  files: FileStoreApi;
  cloud: CloudLink;
  voice: { speak(text: string, language?: string): void; stop(): void };
  /** Whether a panel stands beside the phone. Where none does, a system of its own asks for permissions. */
  hasPanel: boolean;
  newId(): string;
  emit<Name extends keyof EventPayloads>(event: Name, payload: EventPayloads[Name]): void;
  connectPush(address: string, options: IClientOptions): Promise<MqttClient>;
  /** Where this machine is, if it knows. */
  position(): Promise<OwnPosition | undefined>;
  /** The app is in the background while a page is shown; without one it comes back. */
  showInsteadOfApp(page: SystemPage | undefined, openApp: () => void): void;
  keepScreenOn(isOn: boolean): Promise<void>;
  offerFile(name: string, content: Uint8Array): void;
  /** A small copy of the picture at that address, as a data address; empty where none can be made. */
  shrinkPicture(address: string): Promise<string>;
  readQrCode(picture: unknown): Promise<string>;
}

/** Browsers ask the user by themselves. On a phone the app has asked. */
async function ownPosition(): Promise<OwnPosition> {
  const { coords } = await getCurrentPositionAsync({ accuracy: Accuracy.High });
  return coords;
}

/** A browser or a real phone. */
export const realSurroundings: Surroundings = {
  storage: AsyncStorage,
  clock: systemClock,
  files: FileStore,
  cloud: createCloudLink(randomUuid),
  voice: { speak: (text, language) => Speech.speak(text, { language }), stop: () => void Speech.stop() },
  hasPanel: typeof document !== 'undefined',
  newId: randomUuid,
  emit: appEvents.emit,
  // Most runs of the app never get this far.
  connectPush: async (address, options) => (await import('mqtt')).connect(address, options),
  position: () => ownPosition().catch(() => undefined),
  showInsteadOfApp,
  keepScreenOn: (isOn) => (isOn ? activateKeepAwakeAsync() : deactivateKeepAwake()),
  offerFile,
  shrinkPicture: (address) => shrinkPicture(address, FileStore),
  readQrCode,
};
