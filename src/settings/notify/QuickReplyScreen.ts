import type { ScreenNavigation } from '../../app/navigation/types';
import { SwipeRows } from '../../app/widgets/SwipeRows';
import { toastShort } from '../../app/widgets/toast';
import { whileWaiting } from '../../app/widgets/whileWaiting';
import { EntryDraft } from '../../device/EntryDraft';
import { type Entry, listIn, WatchList } from '../../device/WatchList';
import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import type { QuickReplyRecord } from '../../platform/native/watchLists';
import { ScreenModel } from '../../platform/ScreenModel';
import { StorageUtils } from '../../platform/StorageUtils';
import { QUICKREPLYCONFIGS } from '../../platform/storageKeys';

export { QUICKREPLYCONFIGS } from '../../platform/storageKeys';

export interface QuickReplyParams {
  mac: string;
  pid: string;
  userId: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    quickReplyScreen: QuickReplyParams;
  }
}

export interface QuickReplyState {
  /** Undefined until the watch has told. */
  replyDataList?: readonly QuickReplyRecord[];
  loading: boolean;
}

/** The watch has a place for each, from 0 on. */
const PLACES = 10;

/** What the wearer can answer to a message with one touch. */
export class QuickReplyScreen extends ScreenModel<QuickReplyState> {
  readonly rows = new SwipeRows(this.clock);
  private readonly list: WatchList<QuickReplyRecord>;

  constructor(private readonly navigation: ScreenNavigation<QuickReplyParams>) {
    super({ loading: true });
    const { mac } = navigation.params;
    this.list = new WatchList({
      mac,
      read: async () => listIn(await Iot.devicesManager.getQuickReplies(mac)),
      write: (replies) =>
        Iot.devicesManager.setQuickReply(
          mac,
          replies.map(({ id, replyMsg }) => ({ id, replyMsg })),
        ),
      idOf: ({ id }) => id,
      textOf: ({ replyMsg }) => replyMsg,
      show: (replyDataList) => {
        this.setState({ replyDataList });
        StorageUtils.getInstance()._sava(QUICKREPLYCONFIGS, replyDataList);
      },
    });
  }

  override onMount(): void {
    void this.read();
  }

  read = (): Promise<boolean> => whileWaiting(this, () => this.list.read());

  add = async (): Promise<void> => {
    this.rows.close();
    if (!this.list.value && !(await this.read())) return;
    if (this.isUnmounted) return;
    const id = _getIdleId(this.list.value ?? []);
    if (id < 0) toastShort(Strings('quick_reply_exceed_hint'));
    else {
      this.navigation.navigate('createNewQuickReply', {
        isCreate: true,
        id,
        replyMsg: '',
        title: Strings('add_quick_reply'),
        createQuickReplyCallback: this.saving(new EntryDraft(this.list)),
      });
    }
  };

  edit = (reply: QuickReplyRecord): void => {
    const entry = this.list.entry(reply);
    this.navigation.navigate('createNewQuickReply', {
      isCreate: false,
      ...reply,
      title: Strings('edit_quick_reply'),
      updateQuickReplyCallback: this.saving(new EntryDraft(this.list, entry)),
      deleteQuickReplyCallback: () => this.delete(entry),
    });
  };

  onDelete = (reply: QuickReplyRecord): void => this.delete(this.list.entry(reply));

  private delete(entry: Entry<QuickReplyRecord>): void {
    void whileWaiting(this, () => this.list.changeEntry(entry, () => undefined));
  }

  /** The place is taken now: another reply may have got it while this one was being written. */
  private readonly saving =
    (draft: EntryDraft<QuickReplyRecord>) =>
    ({ replyMsg }: QuickReplyRecord) =>
      draft.save((now, replies) => {
        const id = now?.id ?? _getIdleId(replies);
        return id < 0 ? Strings('quick_reply_exceed_hint') : { id, replyMsg };
      });
}

/** The first free place; -1 when there is none. */
export function _getIdleId(replies: readonly QuickReplyRecord[]): number {
  const places = Array.from({ length: PLACES }, (_, place) => place);
  const idle = places.find((place) => !replies.some(({ id }) => id === place));
  return replies.length < PLACES ? (idle ?? -1) : -1;
}
