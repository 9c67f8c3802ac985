import { ConsoleLog } from './ConsoleLog';

/** Which cloud request a model has finished. */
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

/** Which native request a model has finished. */
export enum RNType {
  BleIsConnect = 0,
  GetContactsList = 1,
  CheckContact = 2,
  SetContact = 3,
  CardGet = 4,
  CardSet = 5,
}

/** `code` and `data` of a cloud's reply; a model without such a reply gives its whole result as `code`. */
export interface ModelCallback<Type extends RequestType | RNType = RequestType | RNType> {
  onSuccess(currentScreen: string, type: Type, code: unknown, data?: unknown): void;
  onFailed(currentScreen: string, type: Type, error: unknown): void;
}

/** Performs requests on behalf of a screen, and names that screen in every answer. */
export class BaseModel {
  constructor(readonly currentScreen = '') {}
}

export const log = ConsoleLog._onConsoleLog;
