import type { MaybeJson } from './nativeResults';

export interface WatchContactRecord {
  contactName: string;
  contactNumber: string;
}

/** `repeatPriod`: seven characters "0" or "1", Sunday first, then Saturday down to Monday. */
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

/** As sent: only the slots that are shown. */
export interface SentQuickCardPage {
  key: string;
  id: string | number;
  /** `index` is the card's id on the watch, 0 or less for an empty place. */
  imageList: { index: number; sportId: number }[];
}

/** As answered. */
export interface WatchQuickCardPage {
  assemblyList: { assemblyId: number | string; sportId: number | string }[];
}

/** Dates are texts of Unix seconds, "0" for none. */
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

/** Lists that live on the watch and are always written whole. */
export interface WatchListOperations {
  getContacts(mac: string): Promise<string>;
  setContacts(mac: string, contacts: WatchContactRecord[]): Promise<unknown>;
  getPhoneContactList(mac: string): Promise<string>;
  /** Resolves the name as the watch will store it. */
  checkContactName(name: string): Promise<string>;
  /** Four fields parted by ":", the last one the card ids. */
  getCardInfo(mac: string): Promise<string>;
  setCardInfo(mac: string, flag: boolean, count: number, info: string): Promise<unknown>;
  /** JSON text; the fields differ between the systems. */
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
