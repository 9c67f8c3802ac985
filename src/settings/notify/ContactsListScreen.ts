import type { ScreenNavigation } from '../../app/navigation/types';
import { whileWaiting } from '../../app/widgets/whileWaiting';
import { isWatchThere } from '../../device/isWatchThere';
import { WatchList } from '../../device/WatchList';
import { Iot } from '../../platform/native/Iot';
import type { WatchContactRecord } from '../../platform/native/watchLists';
import { ScreenModel } from '../../platform/ScreenModel';
import { contactsIn, isAmong } from './contacts';

export interface ContactsListParams {
  mac: string;
  pid: string;
  userId: string;
  /** For the header, as long as there is something to edit. */
  editing?: { isEdit: boolean; hasChosen: boolean; toggle: () => void };
}

declare module '../../app/navigation/types' {
  interface Routes {
    contactsListScreen: ContactsListParams;
  }
}

export interface ContactsListState {
  /** Undefined until the watch has told. */
  contactsList?: readonly WatchContactRecord[];
  loading: boolean;
  isEdit: boolean;
  /** Places in the list. */
  chosen: readonly number[];
  isShowDelete: boolean;
}

/** Whom the wearer can call from the watch. */
export class ContactsListScreen extends ScreenModel<ContactsListState> {
  private readonly list: WatchList<WatchContactRecord>;

  constructor(private readonly navigation: ScreenNavigation<ContactsListParams>) {
    super({ loading: true, isEdit: false, chosen: [], isShowDelete: false });
    const { mac } = navigation.params;
    this.list = new WatchList({
      mac,
      read: async () => contactsIn(await Iot.devicesManager.getContacts(mac)),
      write: (contacts) => Iot.devicesManager.setContacts(mac, contacts),
      show: (contactsList) => this.change({ contactsList }),
      unread: 'getContactsError',
    });
  }

  override open(): void {
    void this._onGetDeviceContactList();
  }

  _onEditContactsClick = (): void => this.change({ isEdit: !this.state.isEdit, chosen: [] });

  _onContactsItemClick = (index: number): void => {
    const { chosen } = this.state;
    this.change({
      chosen: chosen.includes(index) ? chosen.filter((other) => other !== index) : [...chosen, index],
    });
  };

  _onSelectAllClick = (): void => {
    const all = [...(this.state.contactsList ?? []).keys()];
    this.change({ chosen: this.isSelectAll ? [] : all });
  };

  get isSelectAll(): boolean {
    return this.state.chosen.length === this.state.contactsList?.length;
  }

  askToDelete = (): void => this.setState({ isShowDelete: this.state.chosen.length > 0 });
  keepContacts = (): void => this.setState({ isShowDelete: false });

  _onDeleteContactsClick = (): void => {
    const { contactsList = [], chosen } = this.state;
    const unwanted = contactsList.filter((_, index) => chosen.includes(index));
    this.change({ isEdit: false, chosen: [], isShowDelete: false });
    void this.write((contacts) => contacts.filter((contact) => !isAmong(unwanted, contact)));
  };

  _onAddContactsClick = async (): Promise<void> => {
    const { mac, pid } = this.navigation.params;
    const isReady = this.list.value ? await isWatchThere(mac) : await this._onGetDeviceContactList();
    if (!isReady || this.isClosed) return;
    this.navigation.navigate('contactsListSearchScreen', {
      mac,
      pid,
      addContactsList: this.list.value ?? [],
      onUpdateContactsListFun: this._onUpdateContactsList,
    });
  };

  private readonly _onUpdateContactsList = (added: readonly WatchContactRecord[]): void =>
    void this.write((contacts) => [...contacts, ...added.filter((contact) => !isAmong(contacts, contact))]);

  private _onGetDeviceContactList(): Promise<boolean> {
    return whileWaiting(this, () => this.list.read());
  }

  /** Afterwards the watch is asked how it has kept them: it may have shortened a name. */
  private write(edit: (contacts: WatchContactRecord[]) => WatchContactRecord[]): Promise<boolean> {
    return whileWaiting(this, async () => (await this.list.change(edit)) && this.list.read());
  }

  /** The header shows the same as the page. */
  private change(change: Partial<ContactsListState>): void {
    this.setState(change);
    const { contactsList = [], isEdit, chosen } = this.state;
    const editing = { isEdit, hasChosen: chosen.length > 0, toggle: this._onEditContactsClick };
    if (!this.isClosed) this.navigation.setParams({ editing: contactsList.length > 0 ? editing : undefined });
  }
}
