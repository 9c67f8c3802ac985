import { guardChanges } from '../../app/navigation/guardChanges';
import type { ScreenNavigation } from '../../app/navigation/types';
import type { QuickReplyRecord } from '../../platform/native/watchLists';
import { ScreenModel } from '../../platform/ScreenModel';

interface EditorParams extends QuickReplyRecord {
  title: string;
  /** For the header, where there is something to delete. */
  delete?: () => void;
}

type Callback = (reply: QuickReplyRecord) => void;

export type CreateNewQuickReplyParams = EditorParams &
  (
    | { isCreate: true; createQuickReplyCallback: Callback }
    | { isCreate: false; updateQuickReplyCallback: Callback; deleteQuickReplyCallback: Callback }
  );

declare module '../../app/navigation/types' {
  interface Routes {
    createNewQuickReply: CreateNewQuickReplyParams;
  }
}

export interface CreateNewQuickReplyState {
  replyMsg: string;
  isShowDeleteDialog: boolean;
}

/** As the watch counts: a rare sign may need two. */
export const LONGEST_REPLY = 140;

/** The text of one quick reply. The list that has opened it brings the result to the watch. */
export class CreateNewQuickReply extends ScreenModel<CreateNewQuickReplyState> {
  constructor(private readonly navigation: ScreenNavigation<CreateNewQuickReplyParams>) {
    super({ replyMsg: navigation.params.replyMsg, isShowDeleteDialog: false });
  }

  override open(): void {
    const { isCreate, replyMsg } = this.navigation.params;
    guardChanges(this.navigation, () => this.state.replyMsg !== replyMsg);
    if (!isCreate) this.navigation.setParams({ delete: this._onDeleteClick });
  }

  change = (replyMsg: string): void => this.setState({ replyMsg });

  _onConfirmClick = (): void => {
    const { params } = this.navigation;
    this.navigation.pop();
    if (params.isCreate) params.createQuickReplyCallback(this.reply);
    else params.updateQuickReplyCallback(this.reply);
  };

  _onDeleteConfirmClick = (): void => {
    const { params } = this.navigation;
    this.navigation.pop();
    if (!params.isCreate) params.deleteQuickReplyCallback(this.reply);
  };

  closeDialog = (): void => this.setState({ isShowDeleteDialog: false });

  private readonly _onDeleteClick = (): void => this.setState({ isShowDeleteDialog: true });

  private get reply(): QuickReplyRecord {
    return { id: this.navigation.params.id, replyMsg: this.state.replyMsg };
  }
}
