import type { WatchListOperations } from '../../../src/platform/native/watchLists';
import { type ListsState, ROOM, roomForContacts } from '../../watch/lists';
import { isFirstModel } from '../../watch/models';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { CommandFailure, Refusal, unknownToModel } from '../failures';
import { PHONE_BOOK } from '../phoneBook';
import type { Services } from '../services';

const LONGEST_NAME = 24;
const CARD_TABLE = '1:0';

export function watchLists({ simulation, person }: Services): WatchListOperations {
  const { links, kind } = simulation;
  const listsOf = (watch: SimulatedWatch): ListsState => {
    watch.remind();
    return watch.state.value.lists;
  };

  function secondModel(mac: string): SimulatedWatch {
    const watch = links.watch(mac);
    if (isFirstModel(watch.model.pid)) throw unknownToModel();
    return watch;
  }

  /** A watch takes a list whole or not at all. */
  function fitting<Item>(items: Item[], room: number): Item[] {
    if (items.length > room) throw new Refusal(CommandFailure.wrongLength, `The watch has room for ${room}`);
    return items;
  }

  /** Both systems answer some lists as text. */
  const text = JSON.stringify;

  return {
    getContacts: async (mac) => text(listsOf(links.watch(mac)).contacts),
    setContacts: async (mac, contacts) => {
      const watch = links.watch(mac);
      watch.changeLists({ contacts: fitting(contacts, roomForContacts(watch.model.pid)) });
    },
    getPhoneContactList: async () => {
      person.demand('contacts');
      return text(PHONE_BOOK);
    },
    checkContactName: async (name) => [...name].slice(0, LONGEST_NAME).join(''),

    getCardInfo: async (mac) => {
      const { widgets } = listsOf(links.watch(mac));
      return `${CARD_TABLE}:${widgets.split(',').length}:${widgets}`;
    },
    setCardInfo: async (mac, _flag, _count, widgets) => links.watch(mac).changeLists({ widgets }),

    getAlarmClock: async (mac) => {
      const { alarms } = listsOf(links.watch(mac));
      return text(
        alarms.map(({ time, isOn, repeat, label }, index) =>
          kind === 'android'
            ? { time, switcher: isOn, repeatPriod: repeat, label }
            : { time, onOff: isOn, repeat, label, clockId: index },
        ),
      );
    },
    // An alarm whose days nobody chose rings once.
    setAlarmClock: async (mac, alarms) =>
      links.watch(mac).changeLists({
        alarms: fitting(alarms, ROOM.alarms).map(({ time, switcher, repeatPriod, label }) => ({
          time,
          isOn: switcher,
          repeat: repeatPriod || '0000000',
          label,
        })),
      }),

    getTaskReminder: async (mac) => simulation.form(listsOf(secondModel(mac)).tasks),
    setTaskReminder: async (mac, tasks) =>
      secondModel(mac).changeLists({ tasks: fitting(tasks, ROOM.tasks) }),
    getQuickReplies: async (mac) => simulation.form(listsOf(secondModel(mac)).replies),
    setQuickReply: async (mac, replies) =>
      secondModel(mac).changeLists({ replies: fitting(replies, ROOM.replies) }),
    getWorldClock: async (mac) => simulation.form(listsOf(secondModel(mac)).worldClocks.map(String)),
    setWorldClock: async (mac, cityIds) =>
      secondModel(mac).changeLists({ worldClocks: fitting(cityIds, ROOM.worldClocks).map(Number) }),

    getQuickCardList: async (mac) => simulation.form(listsOf(secondModel(mac)).cardPages),
    // Empty places come with 0 or less, and keep their place.
    setQuickCardList: async (mac, pages) =>
      secondModel(mac).changeLists({
        cardPages: fitting(pages, ROOM.cardPages).map(({ imageList }) => ({
          assemblyList: imageList.map(({ index, sportId }) => ({
            assemblyId: Math.max(0, index),
            sportId,
          })),
        })),
      }),

    getFemaleCycleConfig: async (mac) => ({ ...listsOf(links.watch(mac)).cycle }),
    setFemaleCycleConfig: async (mac, cycle) => links.watch(mac).changeLists({ cycle }),
    setCommonSportsType: async (mac, sportCodes) =>
      links.watch(mac).changeLists({ commonSports: sportCodes.map(Number) }),
  };
}
