import type { TranslationKey } from '../i18n/registers';
import { fromPlatformForm, type PlatformForm } from '../platform/native/conventions';
import { WatchSetting, type WatchSettingOptions } from './WatchSetting';

interface WatchListOptions<Item> extends Omit<WatchSettingOptions<Item[]>, 'read' | 'refused'> {
  mac: string;
  /** As the native layer answers: the list itself, or JSON text of it. */
  read: () => Promise<PlatformForm<Item[]>>;
  refused?: TranslationKey;
}

/** A list that lives on the watch, such as contacts or alarms. The watch takes it only as a whole. */
export class WatchList<Item> extends WatchSetting<Item[]> {
  constructor({ read, ...options }: WatchListOptions<Item>) {
    super({
      refused: 'sync_alarm_fail',
      unread: 'sync_alarm_fail',
      ...options,
      read: async () => listIn(await read()),
    });
  }
}

function listIn<Item>(answer: PlatformForm<Item[]>): Item[] {
  const list: unknown = fromPlatformForm(answer) ?? [];
  if (!Array.isArray(list)) throw new Error('The watch did not answer with a list.');
  return list;
}
