import type { ScreenNavigation } from '../../app/navigation/types';
import { whileWaiting } from '../../app/widgets/whileWaiting';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { WatchList } from '../../device/WatchList';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import type { WatchContactRecord } from '../../platform/native/watchLists';
import { ScreenModel } from '../../platform/ScreenModel';
import { contactLimit, contactsIn, identityOf, isAmong } from './contacts';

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
  chosen: readonly WatchContactRecord[];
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
      readErrorKey: 'getContactsError',
      idOf: identityOf,
    });
  }

  override onMount(): void {
    void this._onGetDeviceContactList();
  }

  _onGetDeviceContactList = (): Promise<boolean> => whileWaiting(this, () => this.list.read());

  _onEditContactsClick = (): void => this.change({ isEdit: !this.state.isEdit, chosen: [] });

  _onContactsItemClick = (contact: WatchContactRecord): void => {
    const { chosen } = this.state;
    const others = chosen.filter((other) => !isAmong([contact], other));
    this.change({ chosen: isAmong(chosen, contact) ? others : [...chosen, contact] });
  };

  _onSelectAllClick = (): void =>
    this.change({ chosen: this.isSelectAll ? [] : (this.state.contactsList ?? []) });

  get isSelectAll(): boolean {
    const { contactsList = [], chosen } = this.state;
    return contactsList.every((contact) => isAmong(chosen, contact));
  }

  askToDelete = (): void => this.setState({ isShowDelete: this.state.chosen.length > 0 });
  keepContacts = (): void => this.setState({ isShowDelete: false });

  _onDeleteContactsClick = (): void => {
    const { chosen: unwanted } = this.state;
    this.change({ isEdit: false, chosen: [], isShowDelete: false });
    const remove = (contacts: WatchContactRecord[]) => {
      const others = contacts.filter((contact) => !isAmong(unwanted, contact));
      return others.length < contacts.length ? others : Strings('entry_is_gone');
    };
    void whileWaiting(this, () => this.write(remove));
  };

  _onAddContactsClick = async (): Promise<void> => {
    const { mac, pid } = this.navigation.params;
    const isReady = this.list.value ? await checkWatchConnection(mac) : await this._onGetDeviceContactList();
    if (!isReady || this.isUnmounted) return;
    this.navigation.navigate('contactsListSearchScreen', {
      mac,
      pid,
      addContactsList: this.list.value ?? [],
      onUpdateContactsListFun: this._onUpdateContactsList,
    });
  };

  private readonly _onUpdateContactsList = (added: readonly WatchContactRecord[]): Promise<boolean> =>
    this.write((contacts) => {
      const limit = contactLimit(this.navigation.params.pid);
      const all = [...contacts, ...added.filter((contact) => !isAmong(contacts, contact))];
      return all.length > Math.max(limit, contacts.length)
        ? StringsWithParams('ten_contacts', { s: limit })
        : all;
    });

  /** Afterwards the watch is asked how it has kept them: it may have shortened a name. */
  private async write(edit: (contacts: WatchContactRecord[]) => WatchContactRecord[] | string) {
    const isTaken = await this.list.change(edit);
    if (isTaken) void this.list.read();
    return isTaken;
  }

  /** The header shows the same as the page. */
  private change(change: Partial<ContactsListState>): void {
    this.setState(change);
    const { contactsList = [], isEdit, chosen } = this.state;
    const editing = { isEdit, hasChosen: chosen.length > 0, toggle: this._onEditContactsClick };
    if (!this.isUnmounted)
      this.navigation.setParams({ editing: contactsList.length > 0 ? editing : undefined });
  }
}
