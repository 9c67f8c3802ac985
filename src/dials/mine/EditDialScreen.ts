/*
 * Keeps a working copy of the watch's faces, so that a move is visible before the watch has
 * answered. A change runs through runWithLoadingOverlay, which checks the connection, sends the
 * command and finally copies the faces from WatchFaces again. WatchFaces is touched only after the
 * watch has accepted, so that last copy either confirms the change or undoes it.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import { type DialItem, isSameFace } from '../faces/DialItem';
import { SecondModelFaceCommands } from '../watch/SecondModelFaceCommands';
import type { WatchFaces } from '../watch/WatchFaces';

export interface EditDialParams {
  watchFaces: WatchFaces;
}

interface EditDialState {
  dialDataLists: DialItem[];
  /** ID of the watch face that the dialog asks about. */
  deleteId: string | undefined;
  /**
   * The view also blocks dragging while this is set, so a second move can't start before the first
   * is settled.
   */
  isShowLoading: boolean;
}

/**
 * Lets the user reorder and delete the watch faces on the watch. Each change is sent at once, and undone if the watch
 * rejects it.
 */
export class EditDialScreen extends ScreenModel<EditDialState> {
  readonly watchFaces: WatchFaces;
  private readonly watchCommands: SecondModelFaceCommands;

  constructor(navigation: ScreenNavigation<EditDialParams>) {
    const { watchFaces } = navigation.params;
    super({ dialDataLists: watchFaces.state.faces, deleteId: undefined, isShowLoading: false });
    this.watchFaces = watchFaces;
    this.watchCommands = new SecondModelFaceCommands(watchFaces.watch.mac, watchFaces.watch.pid);
  }

  override onMount(): void {
    // Also shows changes that come from elsewhere while the screen is open, such as a new order
    // reported by the watch.
    this.addCleanup(this.watchFaces.store.subscribe(this.showInstalledFaces));
  }

  reorderFaces = (dialDataLists: DialItem[]): Promise<void> => {
    this.setState({ dialDataLists });
    const { ids, activeId, capacity } = this.watchFaces.state;
    const shownIds = dialDataLists.map(({ id }) => id);
    // The watch expects the IDs of all watch faces, including those that the phone can't show.
    const hiddenIds = ids.filter((id) => !shownIds.some((shownId) => isSameFace(shownId, id)));
    // With 21, 22, 23, 24 and a hidden 99, moving 21 to the end gives 22, 23, 24, 21, 99.
    const newFacesOnWatch = { ids: [...shownIds, ...hiddenIds], activeId, capacity };
    return this.runWithLoadingOverlay(async () => {
      // An error counts as a refusal, so the overlay is still taken away afterwards.
      const isAccepted = await this.watchCommands.sendOrder(newFacesOnWatch).catch(() => false);
      if (isAccepted) this.watchFaces.setState(newFacesOnWatch);
      toastShort(Strings(isAccepted ? 'set_success' : 'set_fail'));
    });
  };

  openDeleteDialog = (deleteId: string): void => this.setState({ deleteId });
  closeDeleteDialog = (): void => this.setState({ deleteId: undefined });

  deleteFace = (): Promise<void> => {
    // Must be read before the dialog closes, because closing clears it.
    const { deleteId = '' } = this.state;
    this.closeDeleteDialog();
    return this.runWithLoadingOverlay(async () => {
      const isDeleted = await this.watchCommands.delete(deleteId).catch(() => false);
      if (isDeleted) this.watchFaces.remove(deleteId);
      toastShort(Strings(isDeleted ? 'successfully_deleted' : 'delete_failed'));
    });
  };

  /**
   * The callback must handle its own errors: if it rejected, the overlay would stay and the faces
   * wouldn't be restored.
   */
  private async runWithLoadingOverlay(sendChange: () => Promise<void>): Promise<void> {
    this.setState({ isShowLoading: true });
    if (await checkWatchConnection(this.watchFaces.watch.mac)) await sendChange();
    this.setState({ isShowLoading: false });
    this.showInstalledFaces();
  }

  /**
   * An arrow function, because it is handed to the store as a bare callback and needs its own
   * "this".
   */
  private readonly showInstalledFaces = (): void =>
    this.setState({ dialDataLists: this.watchFaces.state.faces });
}
