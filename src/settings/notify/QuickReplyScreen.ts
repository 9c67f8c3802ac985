/*
 * Keeps the list of quick replies in step between the watch, the screen and the phone's storage.
 * Reads and writes go through one WatchList, whose `showValue` callback sets the screen state and
 * saves the same list on the phone. Mounting starts the first read. Adding and editing only
 * navigate to `createNewQuickReply`; the result comes back through callbacks, which end in
 * `saveReply` or `onDelete`.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import { runWithLoading } from '../../app/widgets/runWithLoading';
import { SwipeGroup } from '../../app/widgets/SwipeGroup';
import { toastShort } from '../../app/widgets/toast';
import { parseList, WatchList } from '../../device/WatchList';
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
    // Starts as loading, because the view shows its empty list as soon as `loading` is false and
    // there are no replies.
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
      // The key is the text, so two replies with the same text have the same key even if their IDs
      // differ.
      getKey: ({ replyMsg }) => replyMsg,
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
    // Without a list there is no telling which IDs are free, so a missing one is read first, and a
    // failed read ends the action.
    if (!this.watchList.value && !(await this.readReplies())) return;
    // The user may have left during the read. Going on would open the next screen from one that is
    // gone.
    if (this.isUnmounted) return;
    // This ID is provisional: `saveReply` chooses again from the list at the time of writing.
    const id = _getIdleId(this.watchList.value ?? []);
    if (id < 0) toastShort(Strings('quick_reply_exceed_hint'));
    else {
      this.navigation.navigate('createNewQuickReply', {
        isCreate: true,
        id,
        replyMsg: '',
        title: Strings('add_quick_reply'),
        createQuickReplyCallback: (newReply) => this.saveReply(newReply),
      });
    }
  };

  editReply = (reply: QuickReplyRecord): void =>
    this.navigation.navigate('createNewQuickReply', {
      isCreate: false,
      ...reply,
      title: Strings('edit_quick_reply'),
      // The tapped reply goes along with the edited one, since a changed text also means a changed
      // key.
      updateQuickReplyCallback: (editedReply) => this.saveReply(editedReply, reply),
      deleteQuickReplyCallback: () => this.onDelete(reply),
    });

  onDelete = (reply: QuickReplyRecord): void =>
    void runWithLoading(this, () => this.watchList.changeEntry(reply, () => undefined));

  private saveReply(newReply: QuickReplyRecord, editedReply?: QuickReplyRecord): Promise<boolean> {
    return this.watchList.saveEntry(newReply, editedReply, (replies) => {
      // Another reply may have taken the ID while this one was being written.
      const id = _getIdleId(replies);
      return id < 0 ? Strings('quick_reply_exceed_hint') : [...replies, { ...newReply, id }];
    });
  }
}

/** Returns the first free ID, or -1 if there is none. */
export function _getIdleId(replies: readonly QuickReplyRecord[]): number {
  const ids = Array.from({ length: MAX_REPLIES }, (_, id) => id);
  // With the IDs 0, 1 and 3 in use, the search stops at 2. The order of the replies doesn't
  // matter.
  const freeId = ids.find((candidateId) => !replies.some(({ id }) => id === candidateId));
  // A free ID isn't enough: if two of ten replies share an ID, one number is unused, but the list
  // is still full.
  return replies.length < MAX_REPLIES ? (freeId ?? -1) : -1;
}
