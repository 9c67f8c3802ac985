import type { ScreenNavigation } from '../../app/navigation/types';
import { runWithLoading } from '../../app/widgets/runWithLoading';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { WatchList } from '../../device/WatchList';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import type { WatchContactRecord } from '../../platform/native/watchLists';
import { ScreenModel } from '../../platform/ScreenModel';
import { getContactKey, getContactLimit, includesContact, parseContacts } from './contacts';

export interface ContactsListParams {
  mac: string;
  pid: string;
  userId: string;
  /** For the header, as long as there is something to edit. */
  editing?: { isEdit: boolean; hasSelection: boolean; toggle: () => void };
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
  selectedContacts: readonly WatchContactRecord[];
  isShowDelete: boolean;
}

/** Whom the wearer can call from the watch. */
export class ContactsListScreen extends ScreenModel<ContactsListState> {
  private readonly list: WatchList<WatchContactRecord>;

  constructor(private readonly navigation: ScreenNavigation<ContactsListParams>) {
    super({ loading: true, isEdit: false, selectedContacts: [], isShowDelete: false });
    const { mac } = navigation.params;
    this.list = new WatchList({
      mac,
      readValue: async () => parseContacts(await Iot.devicesManager.getContacts(mac)),
      writeValue: (contacts) => Iot.devicesManager.setContacts(mac, contacts),
      showValue: (contactsList) => this.updateState({ contactsList }),
      readErrorKey: 'getContactsError',
      getId: getContactKey,
    });
  }

  override onMount(): void {
    void this._onGetDeviceContactList();
  }

  _onGetDeviceContactList = (): Promise<boolean> => runWithLoading(this, () => this.list.read());

  _onEditContactsClick = (): void => this.updateState({ isEdit: !this.state.isEdit, selectedContacts: [] });

  _onContactsItemClick = (contact: WatchContactRecord): void => {
    const { selectedContacts } = this.state;
    const otherContacts = selectedContacts.filter((other) => !includesContact([contact], other));
    this.updateState({
      selectedContacts: includesContact(selectedContacts, contact)
        ? otherContacts
        : [...selectedContacts, contact],
    });
  };

  _onSelectAllClick = (): void =>
    this.updateState({ selectedContacts: this.isSelectAll ? [] : (this.state.contactsList ?? []) });

  get isSelectAll(): boolean {
    const { contactsList = [], selectedContacts } = this.state;
    return contactsList.every((contact) => includesContact(selectedContacts, contact));
  }

  openDeleteDialog = (): void => this.setState({ isShowDelete: this.state.selectedContacts.length > 0 });
  closeDeleteDialog = (): void => this.setState({ isShowDelete: false });

  _onDeleteContactsClick = (): void => {
    const { selectedContacts: deletedContacts } = this.state;
    this.updateState({ isEdit: false, selectedContacts: [], isShowDelete: false });
    const remove = (contacts: WatchContactRecord[]) => {
      const remainingContacts = contacts.filter((contact) => !includesContact(deletedContacts, contact));
      return remainingContacts.length < contacts.length ? remainingContacts : Strings('entry_is_gone');
    };
    void runWithLoading(this, () => this.changeContacts(remove));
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

  private readonly _onUpdateContactsList = (addedContacts: readonly WatchContactRecord[]): Promise<boolean> =>
    this.changeContacts((contacts) => {
      const limit = getContactLimit(this.navigation.params.pid);
      const newContacts = [
        ...contacts,
        ...addedContacts.filter((contact) => !includesContact(contacts, contact)),
      ];
      return newContacts.length > Math.max(limit, contacts.length)
        ? StringsWithParams('ten_contacts', { s: limit })
        : newContacts;
    });

  /** Afterwards the watch is asked how it has kept them: it may have shortened a name. */
  private async changeContacts(edit: (contacts: WatchContactRecord[]) => WatchContactRecord[] | string) {
    const isSaved = await this.list.change(edit);
    if (isSaved) void this.list.read();
    return isSaved;
  }

  /** The header shows the same as the page. */
  private updateState(changes: Partial<ContactsListState>): void {
    this.setState(changes);
    const { contactsList = [], isEdit, selectedContacts } = this.state;
    const editing = { isEdit, hasSelection: selectedContacts.length > 0, toggle: this._onEditContactsClick };
    if (!this.isUnmounted)
      this.navigation.setParams({ editing: contactsList.length > 0 ? editing : undefined });
  }
}
