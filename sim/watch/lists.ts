import type {
  FemaleCycleConfig,
  QuickReplyRecord,
  TaskReminderRecord,
  WatchContactRecord,
  WatchQuickCardPage,
} from '../../src/platform/native/watchLists';

import { isFirstModel } from './watchInfo';

export interface Alarm {
  time: string;
  isOn: boolean;
  repeat: string;
  label: string;
}

/** The lists on a watch that its wearer can edit. */
export interface ListsState {
  contacts: WatchContactRecord[];
  alarms: Alarm[];
  tasks: TaskReminderRecord[];
  replies: QuickReplyRecord[];
  /** IDs of cities. */
  worldClocks: number[];
  cardPages: WatchQuickCardPage[];
  /** IDs of widgets, separated by commas. */
  widgets: string;
  commonSports: number[];
  cycle: FemaleCycleConfig;
}

/** Maximum number of entries in each list. */
export const MAX_ENTRIES = { alarms: 10, tasks: 40, replies: 10, worldClocks: 20, cardPages: 4 } as const;

export const getMaxContacts = (pid: string) => (isFirstModel(pid) ? 20 : 30);

/** IDs of cards, starting with the slot at the top left. A wide card also fills the slot next to it. */
const DEFAULT_CARD_PAGES = [
  [93, 29, 52],
  [48, 36, 42, 61],
];

/** The watch encodes days backwards from Sunday: Sunday, Saturday, Friday, and so on. */
export const WORKDAYS_MASK = '0011111';

export const isDaySelected = (dayMask: string, date: Date) => dayMask[(7 - date.getDay()) % 7] === '1';

export function createDefaultLists(): ListsState {
  return {
    contacts: [],
    alarms: [{ time: '07:00', isOn: false, repeat: WORKDAYS_MASK, label: '' }],
    tasks: [],
    replies: ['OK', 'On my way', 'Call you later'].map((replyMsg, id) => ({ id, replyMsg })),
    worldClocks: [],
    cardPages: DEFAULT_CARD_PAGES.map((cards) => ({
      assemblyList: cards.map((assemblyId) => ({ assemblyId, sportId: 0 })),
    })),
    widgets: '0,1,2,3',
    commonSports: [],
    cycle: {
      isPredictionOpen: true,
      notifySwitch: false,
      cycleStartSwitch: false,
      cycleStartNotifyBefore: 3,
      ovulationStartSwitch: false,
      ovulationStartNotifyBefore: 3,
      fertileStartSwitch: false,
      fertileStartNotifyBefore: 3,
      period: 5,
      cyclePeriod: 28,
      cycleStartDate: '0',
      cycleMarkStartDate: '0',
      cycleMarkEndDate: '0',
    },
  };
}
