import type { TransferJob } from '../../device/transfer/TransferJob';
import type { TranslationKey } from '../../i18n/registers';
import type { ChangeDiaEvent } from '../../platform/eventPayloads';

/** The watch faces on a watch. */
export interface FacesOnWatch {
  /** IDs of the watch faces, in the order in which the watch shows them. */
  ids: string[];
  /** ID of the watch face that the watch shows, or empty if unknown. */
  activeId: string;
  /** Maximum number of watch faces. */
  capacity: number;
}

/** A watch face that is to be sent to the watch. */
export interface FaceInstallation {
  id: string;
  /** Path of its file on the phone. */
  path: string;
  /** ID of the watch face to replace. */
  replacedId?: string;
  /** Runs before the first request to the watch, for example the download. */
  prepare?(): Promise<unknown>;
}

/** Commands for the watch faces on a watch. The two watch models work completely differently. */
export interface WatchFaceCommands {
  readFaces(): Promise<FacesOnWatch>;
  /** Returns the watch faces after a change that the watch has reported. */
  getFacesAfterEvent(event: ChangeDiaEvent, currentFaces: FacesOnWatch): FacesOnWatch;
  /** Shows a watch face that is already on the watch. Fails with `ActivateFaceFailure`. */
  activate(id: string, currentFaces: FacesOnWatch): Promise<void>;
  createInstallJob(installation: FaceInstallation): TransferJob;
  /** Returns the watch faces after a new one was installed. The watch then shows the new one. */
  getFacesAfterInstall(id: string, currentFaces: FacesOnWatch, replacedId?: string): FacesOnWatch;
}

/** The watch hasn't activated the watch face. `messageKey` is the translation key of the message for the user. */
export class ActivateFaceFailure extends Error {
  constructor(readonly messageKey: TranslationKey) {
    super(messageKey);
  }
}
