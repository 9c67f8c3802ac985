import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import { type DialItem, isSameFace } from '../faces/DialItem';
import { FaceRow } from '../watch/FaceRow';
import type { WatchFaces } from '../watch/WatchFaces';

export interface EditDialParams {
  faces: WatchFaces;
}

interface EditDialState {
  dialDataLists: DialItem[];
  /** The face that the user is asked about. */
  deleteId: string | undefined;
  isShowLoading: boolean;
}

/** The order of the faces on the watch. Each change goes there at once: what it refuses is undone here. */
export class EditDialScreen extends ScreenModel<EditDialState> {
  readonly faces: WatchFaces;
  private readonly row: FaceRow;

  constructor(navigation: ScreenNavigation<EditDialParams>) {
    const { faces } = navigation.params;
    super({ dialDataLists: faces.state.faces, deleteId: undefined, isShowLoading: false });
    this.faces = faces;
    this.row = new FaceRow(faces.watch.mac, faces.watch.pid);
  }

  override onMount(): void {
    this.addCleanup(this.faces.store.subscribe(this.showFaces));
  }

  reorder = (dialDataLists: DialItem[]): Promise<void> => {
    this.setState({ dialDataLists });
    const { ids, activeId, capacity } = this.faces.state;
    const shown = dialDataLists.map(({ id }) => id);
    // The watch wants to hear of every face, also of those that the phone knows nothing about.
    const hidden = ids.filter((id) => !shown.some((one) => isSameFace(one, id)));
    const wanted = { ids: [...shown, ...hidden], activeId, capacity };
    return this.whileWaiting(async () => {
      const isTaken = await this.row.order(wanted).catch(() => false);
      if (isTaken) this.faces.take(wanted);
      toastShort(Strings(isTaken ? 'set_success' : 'set_fail'));
    });
  };

  askToDelete = (deleteId: string): void => this.setState({ deleteId });
  keep = (): void => this.setState({ deleteId: undefined });

  delete = (): Promise<void> => {
    const { deleteId = '' } = this.state;
    this.keep();
    return this.whileWaiting(async () => {
      const isGone = await this.row.delete(deleteId).catch(() => false);
      if (isGone) this.faces.remove(deleteId);
      toastShort(Strings(isGone ? 'successfully_deleted' : 'delete_failed'));
    });
  };

  private async whileWaiting(change: () => Promise<void>): Promise<void> {
    this.setState({ isShowLoading: true });
    if (await checkWatchConnection(this.faces.watch.mac)) await change();
    this.setState({ isShowLoading: false });
    this.showFaces();
  }

  private readonly showFaces = (): void => this.setState({ dialDataLists: this.faces.state.faces });
}
