import { confirmUnsavedChanges } from '../../app/navigation/confirmUnsavedChanges';
import type { ScreenNavigation } from '../../app/navigation/types';
import { saveAndClose } from '../../app/widgets/saveAndClose';
import type { QuickReplyRecord } from '../../platform/native/watchLists';
import { ScreenModel } from '../../platform/ScreenModel';

interface EditorParams extends QuickReplyRecord {
  title: string;
  /** Set by this screen, and called by the delete button in its header. Undefined for a new reply. */
  delete?: () => void;
}

/** Sends the reply to the watch. Returns whether the watch accepted it. */
type SaveReply = (reply: QuickReplyRecord) => Promise<boolean>;

export type CreateNewQuickReplyParams = EditorParams &
  (
    | { isCreate: true; createQuickReplyCallback: SaveReply }
    | { isCreate: false; updateQuickReplyCallback: SaveReply; deleteQuickReplyCallback: () => void }
  );

declare module '../../app/navigation/types' {
  interface Routes {
    createNewQuickReply: CreateNewQuickReplyParams;
  }
}

export interface CreateNewQuickReplyState {
  replyMsg: string;
  isShowDeleteDialog: boolean;
  /** Whether the reply is being saved. */
  loading: boolean;
}

/** Maximum length, as the watch counts it: some rare characters count as two. */
export const MAX_REPLY_LENGTH = 140;

/** Edits the text of a quick reply. The list that has opened this screen sends the reply to the watch. */
export class CreateNewQuickReply extends ScreenModel<CreateNewQuickReplyState> {
  constructor(private readonly navigation: ScreenNavigation<CreateNewQuickReplyParams>) {
    super({ replyMsg: navigation.params.replyMsg, isShowDeleteDialog: false, loading: false });
  }

  override onMount(): void {
    const { isCreate, replyMsg } = this.navigation.params;
    confirmUnsavedChanges(this.navigation, () => !this.state.loading && this.state.replyMsg !== replyMsg);
    if (!isCreate) this.navigation.setParams({ delete: this._onDeleteClick });
  }

  setReplyText = (replyMsg: string): void => this.setState({ replyMsg });

  /** Saves the reply and closes the screen. */
  _onConfirmClick = (): void => {
    const { params } = this.navigation;
    const save = params.isCreate ? params.createQuickReplyCallback : params.updateQuickReplyCallback;
    void saveAndClose(this, this.navigation, () => save(this.reply));
  };

  /** Closes the screen and deletes the reply. */
  _onDeleteConfirmClick = (): void => {
    const { params } = this.navigation;
    this.navigation.pop();
    if (!params.isCreate) params.deleteQuickReplyCallback();
  };

  closeDeleteDialog = (): void => this.setState({ isShowDeleteDialog: false });

  private readonly _onDeleteClick = (): void => this.setState({ isShowDeleteDialog: true });

  private get reply(): QuickReplyRecord {
    return { id: this.navigation.params.id, replyMsg: this.state.replyMsg };
  }
}
