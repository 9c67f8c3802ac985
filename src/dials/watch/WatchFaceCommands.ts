import type { TransferJob } from '../../device/transfer/TransferJob';
import type { TranslationKey } from '../../i18n/registers';
import type { ChangeDiaEvent } from '../../platform/eventPayloads';

/** What a watch tells of its faces. */
export interface FacesOnWatch {
  /** In the watch's order. */
  ids: string[];
  /** The face that it shows; empty when it names none. */
  activeId: string;
  /** The most faces that it can hold. */
  capacity: number;
}

/** A face's file on its way to the watch. */
export interface FaceInstallation {
  id: string;
  /** Where the file lies on the phone. */
  path: string;
  /** The face whose place it takes. */
  replacedId?: string;
  /** What comes before the watch is asked, such as the download. */
  prepare?(): Promise<unknown>;
}

/** How a watch is asked about its faces and told to change them. The two models have nothing in common here. */
export interface WatchFaceCommands {
  read(): Promise<FacesOnWatch>;
  /** The watch has changed something of its own accord, or as it was told. */
  applyChangeEvent(event: ChangeDiaEvent, currentFaces: FacesOnWatch): FacesOnWatch;
  /** Makes one of its faces the one that it shows. Fails with a `FaceRefusal`. */
  activate(id: string, currentFaces: FacesOnWatch): Promise<void>;
  createInstallJob(installation: FaceInstallation): TransferJob;
  /** What it holds once a face has arrived, which it then shows. */
  addInstalledFace(id: string, currentFaces: FacesOnWatch, replacedId?: string): FacesOnWatch;
}

/** The watch did not do what the user wanted: `text` is the key of what he is told. */
export class ActivateFaceFailure extends Error {
  constructor(readonly messageKey: TranslationKey) {
    super(messageKey);
  }
}
