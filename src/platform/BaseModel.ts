import { ConsoleLog } from './ConsoleLog';

/** The type of cloud request that a model reports to its presenter. */
export enum RequestType {
  FAQProducts = 0,
  FAQProductsSection = 1,
  FAQProductsArticles = 2,
  FAQProductsArticlesVote = 3,
  UNITSave = 4,
  STRAVAToken = 5,
  FEEDBACKDEVICE = 6,
  FEEDBACKCATEGORY = 7,
  SAVESTRAVACODE = 8,
  GETSTRAVACODE = 9,
  REVOKECODE = 10,
}

/** The type of request to the native modules that a model reports to its presenter. */
export enum RNType {
  BleIsConnect = 0,
  GetContactsList = 1,
  CheckContact = 2,
  SetContact = 3,
  CardGet = 4,
  CardSet = 5,
}

/**
 * Receives the result of a model's request. `code` and `data` are those of the cloud's response. Models that don't call
 * the cloud pass their result as `code`.
 */
export interface ModelCallback<Type extends RequestType | RNType = RequestType | RNType> {
  onSuccess(currentScreen: string, type: Type, code: unknown, data?: unknown): void;
  onFailed(currentScreen: string, type: Type, error: unknown): void;
}

/** Sends requests for a screen. Each result includes the name of that screen. */
export class BaseModel {
  constructor(readonly currentScreen = '') {}
}

export const log = ConsoleLog._onConsoleLog;
