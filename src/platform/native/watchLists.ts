import type { MaybeJson } from './nativeResults';

export interface WatchContactRecord {
  contactName: string;
  contactNumber: string;
}

/**
 * `repeatPriod` has a "0" or "1" for each weekday. Sunday comes first, followed by the others in reverse order, from
 * Saturday to Monday.
 */
export interface AlarmClockRecord {
  time: string;
  id: string;
  switcher: boolean;
  repeatPriod: string;
  reserved: string;
  label: string;
}

export interface TaskReminderRecord {
  id: string;
  switcher: boolean;
  selectDate: string;
  isComplete: boolean;
  repeatPriod: string;
  taskMsg: string;
  repeatType: string;
}

export interface QuickReplyRecord {
  id: number;
  replyMsg: string;
}

/** A page of quick cards as sent to the watch. It has only the slots that are shown. */
export interface SentQuickCardPage {
  key: string;
  id: string | number;
  /** `index` is the card's ID on the watch. 0 or less means an empty slot. */
  imageList: { index: number; sportId: number }[];
}

/** A page of quick cards as received from the watch. */
export interface WatchQuickCardPage {
  assemblyList: { assemblyId: number | string; sportId: number | string }[];
}

/** Dates are seconds since 1970 as texts, or "0" if there is none. */
export interface FemaleCycleConfig {
  isPredictionOpen: boolean;
  notifySwitch: boolean;
  cycleStartSwitch: boolean;
  cycleStartNotifyBefore: number;
  ovulationStartSwitch: boolean;
  ovulationStartNotifyBefore: number;
  fertileStartSwitch: boolean;
  fertileStartNotifyBefore: number;
  period: number;
  cyclePeriod: number;
  cycleStartDate: string;
  cycleMarkStartDate: string;
  cycleMarkEndDate: string;
}

/** Lists that are stored on the watch. Writing always replaces the complete list. */
export interface WatchListOperations {
  getContacts(mac: string): Promise<string>;
  setContacts(mac: string, contacts: WatchContactRecord[]): Promise<unknown>;
  getPhoneContactList(mac: string): Promise<string>;
  /** Returns the name as the watch will store it. */
  checkContactName(name: string): Promise<string>;
  /** Returns four fields, separated by ":". The last one has the IDs of the cards. */
  getCardInfo(mac: string): Promise<string>;
  setCardInfo(mac: string, flag: boolean, count: number, info: string): Promise<unknown>;
  /** Resolves to JSON. Its fields differ between Android and iOS. */
  getAlarmClock(mac: string): Promise<string>;
  setAlarmClock(mac: string, alarms: AlarmClockRecord[]): Promise<unknown>;
  getTaskReminder(mac: string): Promise<MaybeJson<TaskReminderRecord[]>>;
  setTaskReminder(mac: string, tasks: TaskReminderRecord[]): Promise<unknown>;
  getQuickReplies(mac: string): Promise<MaybeJson<QuickReplyRecord[]>>;
  setQuickReply(mac: string, replies: QuickReplyRecord[]): Promise<unknown>;
  getWorldClock(mac: string): Promise<MaybeJson<string[]>>;
  setWorldClock(mac: string, cityIds: string[]): Promise<unknown>;
  getQuickCardList(mac: string): Promise<MaybeJson<WatchQuickCardPage[]>>;
  setQuickCardList(mac: string, pages: SentQuickCardPage[]): Promise<unknown>;
  getFemaleCycleConfig(mac: string): Promise<FemaleCycleConfig>;
  setFemaleCycleConfig(mac: string, config: FemaleCycleConfig): Promise<unknown>;
  setCommonSportsType(mac: string, sportCodes: (number | string)[]): Promise<unknown>;
}
