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
  /** Set by this screen for its header. Undefined if there are no contacts to edit. */
  editing?: { isEdit: boolean; hasSelection: boolean; toggle: () => void };
}

declare module '../../app/navigation/types' {
  interface Routes {
    contactsListScreen: ContactsListParams;
  }
}

export interface ContactsListState {
  /** Undefined until the watch has responded. */
  contactsList?: readonly WatchContactRecord[];
  loading: boolean;
  /** Whether the user is selecting contacts to delete. */
  isEdit: boolean;
  selectedContacts: readonly WatchContactRecord[];
  /** Whether the dialog that confirms the deletion is open. */
  isShowDelete: boolean;
}

/** Shows the contacts that the user can call from the watch. */
export class ContactsListScreen extends ScreenModel<ContactsListState> {
  private readonly watchList: WatchList<WatchContactRecord>;

  constructor(private readonly navigation: ScreenNavigation<ContactsListParams>) {
    super({ loading: true, isEdit: false, selectedContacts: [], isShowDelete: false });
    const { mac } = navigation.params;
    this.watchList = new WatchList({
      mac,
      readValue: async () => parseContacts(await Iot.devicesManager.getContacts(mac)),
      writeValue: (contacts) => Iot.devicesManager.setContacts(mac, contacts),
      showValue: (contactsList) => this.updateStateAndHeader({ contactsList }),
      readErrorKey: 'getContactsError',
      getKey: getContactKey,
    });
  }

  override onMount(): void {
    void this._onGetDeviceContactList();
  }

  /** Reads the contacts from the watch. Returns whether it responded. */
  _onGetDeviceContactList = (): Promise<boolean> => runWithLoading(this, () => this.watchList.read());

  /** Starts or ends the selection of contacts to delete. */
  _onEditContactsClick = (): void =>
    this.updateStateAndHeader({ isEdit: !this.state.isEdit, selectedContacts: [] });

  /** Selects a contact, or removes it from the selection. */
  _onContactsItemClick = (contact: WatchContactRecord): void => {
    const { selectedContacts } = this.state;
    const otherContacts = selectedContacts.filter((other) => !includesContact([contact], other));
    this.updateStateAndHeader({
      selectedContacts: includesContact(selectedContacts, contact)
        ? otherContacts
        : [...selectedContacts, contact],
    });
  };

  /** Selects all contacts, or none if all are selected already. */
  _onSelectAllClick = (): void =>
    this.updateStateAndHeader({ selectedContacts: this.isSelectAll ? [] : (this.state.contactsList ?? []) });

  get isSelectAll(): boolean {
    const { contactsList = [], selectedContacts } = this.state;
    return contactsList.every((contact) => includesContact(selectedContacts, contact));
  }

  openDeleteDialog = (): void => this.setState({ isShowDelete: this.state.selectedContacts.length > 0 });
  closeDeleteDialog = (): void => this.setState({ isShowDelete: false });

  /** Deletes the selected contacts from the watch. */
  _onDeleteContactsClick = (): void => {
    const { selectedContacts: deletedContacts } = this.state;
    this.updateStateAndHeader({ isEdit: false, selectedContacts: [], isShowDelete: false });
    const removeContacts = (contacts: WatchContactRecord[]) => {
      const remainingContacts = contacts.filter((contact) => !includesContact(deletedContacts, contact));
      return remainingContacts.length < contacts.length ? remainingContacts : Strings('entry_is_gone');
    };
    void runWithLoading(this, () => this.changeContacts(removeContacts));
  };

  /** Opens the phone's contacts, so that the user can add some to the watch. */
  _onAddContactsClick = async (): Promise<void> => {
    const { mac, pid } = this.navigation.params;
    const isReady = this.watchList.value
      ? await checkWatchConnection(mac)
      : await this._onGetDeviceContactList();
    if (!isReady) return;
    this.navigation.navigate('contactsListSearchScreen', {
      mac,
      pid,
      addContactsList: this.watchList.value ?? [],
      onUpdateContactsListFun: this._onUpdateContactsList,
    });
  };

  /** Adds contacts to those on the watch. Returns whether the watch accepted them. */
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

  /** Changes the contacts on the watch. Then reads them again, because the watch may have shortened a name. */
  private async changeContacts(edit: (contacts: WatchContactRecord[]) => WatchContactRecord[] | string) {
    const isSaved = await this.watchList.change(edit);
    if (isSaved) void this.watchList.read();
    return isSaved;
  }

  /** Updates the state of the screen, and the params that the header uses. */
  private updateStateAndHeader(changes: Partial<ContactsListState>): void {
    this.setState(changes);
    const { contactsList = [], isEdit, selectedContacts } = this.state;
    const editing = { isEdit, hasSelection: selectedContacts.length > 0, toggle: this._onEditContactsClick };
    if (!this.isUnmounted)
      this.navigation.setParams({ editing: contactsList.length > 0 ? editing : undefined });
  }
}
