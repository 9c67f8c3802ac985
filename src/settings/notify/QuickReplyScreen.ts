import type { ScreenNavigation } from '../../app/navigation/types';
import { runWithLoading } from '../../app/widgets/runWithLoading';
import { SwipeGroup } from '../../app/widgets/SwipeGroup';
import { toastShort } from '../../app/widgets/toast';
import { EntryDraft } from '../../device/EntryDraft';
import { type ListEntry, parseList, WatchList } from '../../device/WatchList';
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
  /** Undefined until the watch has responded. */
  replyDataList?: readonly QuickReplyRecord[];
  loading: boolean;
}

/** The watch has a slot for each reply. The slots are numbered from 0. */
const MAX_REPLIES = 10;

/** Shows the quick replies, with which the user can answer a message on the watch. */
export class QuickReplyScreen extends ScreenModel<QuickReplyState> {
  readonly swipeGroup = new SwipeGroup(this.clock);
  private readonly watchList: WatchList<QuickReplyRecord>;

  constructor(private readonly navigation: ScreenNavigation<QuickReplyParams>) {
    super({ loading: true });
    const { mac } = navigation.params;
    this.watchList = new WatchList({
      mac,
      readValue: async () => parseList(await Iot.devicesManager.getQuickReplies(mac)),
      writeValue: (replies) =>
        Iot.devicesManager.setQuickReply(
          mac,
          replies.map(({ id, replyMsg }) => ({ id, replyMsg })),
        ),
      getId: ({ id }) => id,
      getText: ({ replyMsg }) => replyMsg,
      showValue: (replyDataList) => {
        this.setState({ replyDataList });
        StorageUtils.getInstance()._sava(QUICKREPLYCONFIGS, replyDataList);
      },
    });
  }

  override onMount(): void {
    void this.readReplies();
  }

  readReplies = (): Promise<boolean> => runWithLoading(this, () => this.watchList.read());

  addReply = async (): Promise<void> => {
    this.swipeGroup.closeOpenRow();
    if (!this.watchList.value && !(await this.readReplies())) return;
    if (this.isUnmounted) return;
    const id = _getIdleId(this.watchList.value ?? []);
    if (id < 0) toastShort(Strings('quick_reply_exceed_hint'));
    else {
      this.navigation.navigate('createNewQuickReply', {
        isCreate: true,
        id,
        replyMsg: '',
        title: Strings('add_quick_reply'),
        createQuickReplyCallback: this.createSaveCallback(new EntryDraft(this.watchList)),
      });
    }
  };

  editReply = (reply: QuickReplyRecord): void => {
    const entry = this.watchList.createEntry(reply);
    this.navigation.navigate('createNewQuickReply', {
      isCreate: false,
      ...reply,
      title: Strings('edit_quick_reply'),
      updateQuickReplyCallback: this.createSaveCallback(new EntryDraft(this.watchList, entry)),
      deleteQuickReplyCallback: () => this.deleteEntry(entry),
    });
  };

  onDelete = (reply: QuickReplyRecord): void => this.deleteEntry(this.watchList.createEntry(reply));

  private deleteEntry(entry: ListEntry<QuickReplyRecord>): void {
    void runWithLoading(this, () => this.watchList.changeEntry(entry, () => undefined));
  }

  /**
   * Returns the callback that saves a reply. It selects the ID only when it's called, because another reply may have
   * taken a free one while this one was being written.
   */
  private readonly createSaveCallback =
    (draft: EntryDraft<QuickReplyRecord>) =>
    ({ replyMsg }: QuickReplyRecord) =>
      draft.save((currentReply, replies) => {
        const id = currentReply?.id ?? _getIdleId(replies);
        return id < 0 ? Strings('quick_reply_exceed_hint') : { id, replyMsg };
      });
}

/** Returns the first free ID, or -1 if there is none. */
export function _getIdleId(replies: readonly QuickReplyRecord[]): number {
  const ids = Array.from({ length: MAX_REPLIES }, (_, id) => id);
  const freeId = ids.find((candidateId) => !replies.some(({ id }) => id === candidateId));
  return replies.length < MAX_REPLIES ? (freeId ?? -1) : -1;
}
