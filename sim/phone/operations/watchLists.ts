/*
 * Reads and writes the lists that a watch keeps, such as contacts, alarms, widgets and tasks. A
 * getter looks up the connected watch, lets refreshLists bring its lists up to date and converts
 * one of them to the shape the app expects. A setter converts its input where needed and stores it
 * through updateLists. Calls for the second model go through getSecondModelWatch, which refuses
 * the first. Formats differ from list to list, so a getter and its setter have to be changed
 * together.
 */
import type { WatchListOperations } from '../../../src/platform/native/watchLists';
import { getMaxContacts, type ListsState, MAX_ENTRIES } from '../../watch/lists';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { isFirstModel } from '../../watch/watchInfo';
import { CommandFailureCode, createUnsupportedCommandFailure, OperationFailure } from '../failures';
import { PHONE_BOOK } from '../phoneBook';
import type { Services } from '../services';

const MAX_CONTACT_NAME_LENGTH = 24;
const WIDGET_LIST_PREFIX = '1:0';

export function createWatchListOperations({ simulation, user }: Services): WatchListOperations {
  const { connections, os } = simulation;
  /** Returns the lists after showing due reminders, which switches off alarms that ring only once. */
  const refreshLists = (watch: SimulatedWatch): ListsState => {
    watch.showDueReminders();
    return watch.state.value.lists;
  };

  function getSecondModelWatch(mac: string): SimulatedWatch {
    const watch = connections.getConnectedWatch(mac);
    // The model is checked after the lookup, so a missing connection is reported before an
    // unsupported command.
    if (isFirstModel(watch.info.pid)) throw createUnsupportedCommandFailure();
    return watch;
  }

  /** Returns the items, or fails if there are too many. The watch saves either the whole list or nothing. */
  function validateItemCount<Item>(items: Item[], maxCount: number): Item[] {
    // Exactly maxCount entries are still accepted. A longer list throws before updateLists is
    // reached, so the stored list survives.
    if (items.length > maxCount)
      throw new OperationFailure(
        CommandFailureCode.wrongLength,
        `The watch has space for ${maxCount} entries`,
      );
    return items;
  }

  /** For lists that are returned as JSON strings on both Android and iOS. */
  const toJson = JSON.stringify;

  return {
    getContacts: async (mac) => toJson(refreshLists(connections.getConnectedWatch(mac)).contacts),
    setContacts: async (mac, contacts) => {
      const watch = connections.getConnectedWatch(mac);
      // The limit for contacts depends on the model, while alarms, tasks and replies take theirs
      // from MAX_ENTRIES.
      watch.updateLists({ contacts: validateItemCount(contacts, getMaxContacts(watch.info.pid)) });
    },
    getPhoneContactList: async () => {
      // The consent comes before the phone book is returned. If it throws, the promise rejects and
      // no contact is passed on.
      user.requireConsent('contacts');
      return toJson(PHONE_BOOK);
    },
    // Spreading the string splits it by code points, so an emoji made of two UTF-16 units is not
    // cut in half. A name of 30 characters is shortened to its first 24 and not refused.
    checkContactName: async (name) => [...name].slice(0, MAX_CONTACT_NAME_LENGTH).join(''),

    getCardInfo: async (mac) => {
      const { widgets } = refreshLists(connections.getConnectedWatch(mac));
      // For the widgets "3,5,8" the result is "1:0:3:3,5,8", which is the prefix, the number of
      // entries and the list itself.
      return `${WIDGET_LIST_PREFIX}:${widgets.split(',').length}:${widgets}`;
    },
    // The flag and the count are ignored, because getCardInfo counts the entries again from the
    // stored string.
    setCardInfo: async (mac, _flag, _count, widgets) =>
      connections.getConnectedWatch(mac).updateLists({ widgets }),

    getAlarmClock: async (mac) => {
      const { alarms } = refreshLists(connections.getConnectedWatch(mac));
      // Both platforms get the same alarms under different keys. The clockId is just the position
      // in the list, starting at 0, so it shifts when an earlier alarm is removed.
      return toJson(
        alarms.map(({ time, isOn, repeat, label }, index) =>
          os === 'android'
            ? { time, switcher: isOn, repeatPriod: repeat, label }
            : { time, onOff: isOn, repeat, label, clockId: index },
        ),
      );
    },
    // An alarm without selected days rings once.
    setAlarmClock: async (mac, alarms) =>
      connections.getConnectedWatch(mac).updateLists({
        alarms: validateItemCount(alarms, MAX_ENTRIES.alarms).map(
          ({ time, switcher, repeatPriod, label }) => ({
            time,
            isOn: switcher,
            repeat: repeatPriod || '0000000',
            label,
          }),
        ),
      }),

    getTaskReminder: async (mac) => simulation.toMaybeJson(refreshLists(getSecondModelWatch(mac)).tasks),
    setTaskReminder: async (mac, tasks) =>
      getSecondModelWatch(mac).updateLists({ tasks: validateItemCount(tasks, MAX_ENTRIES.tasks) }),
    getQuickReplies: async (mac) => simulation.toMaybeJson(refreshLists(getSecondModelWatch(mac)).replies),
    setQuickReply: async (mac, replies) =>
      getSecondModelWatch(mac).updateLists({ replies: validateItemCount(replies, MAX_ENTRIES.replies) }),
    // City ids are stored as numbers and returned as strings, so "12" is kept as 12 and comes back
    // as "12".
    getWorldClock: async (mac) =>
      simulation.toMaybeJson(refreshLists(getSecondModelWatch(mac)).worldClocks.map(String)),
    setWorldClock: async (mac, cityIds) =>
      getSecondModelWatch(mac).updateLists({
        worldClocks: validateItemCount(cityIds, MAX_ENTRIES.worldClocks).map(Number),
      }),

    getQuickCardList: async (mac) => simulation.toMaybeJson(refreshLists(getSecondModelWatch(mac)).cardPages),
    // Empty slots have an index of 0 or less, and keep their position.
    setQuickCardList: async (mac, pages) =>
      getSecondModelWatch(mac).updateLists({
        cardPages: validateItemCount(pages, MAX_ENTRIES.cardPages).map(({ imageList }) => ({
          assemblyList: imageList.map(({ index, sportId }) => ({
            assemblyId: Math.max(0, index),
            sportId,
          })),
        })),
      }),

    // The spread returns a shallow copy, so a caller that assigns to its fields does not change
    // the state of the watch.
    getFemaleCycleConfig: async (mac) => ({ ...refreshLists(connections.getConnectedWatch(mac)).cycle }),
    setFemaleCycleConfig: async (mac, cycle) => connections.getConnectedWatch(mac).updateLists({ cycle }),
    setCommonSportsType: async (mac, sportCodes) =>
      connections.getConnectedWatch(mac).updateLists({ commonSports: sportCodes.map(Number) }),
  };
}
