import type { ScreenNavigation } from '../../app/navigation/types';
import { runWithLoading } from '../../app/widgets/runWithLoading';
import { saveAndClose } from '../../app/widgets/saveAndClose';
import { toastShort } from '../../app/widgets/toast';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import type { WatchContactRecord } from '../../platform/native/watchLists';
import { ScreenModel } from '../../platform/ScreenModel';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { getContactLimit, includesContact, parseContacts, removeWhitespace } from './contacts';

export interface ContactsListSearchParams {
  mac: string;
  pid: string;
  /** Contacts that are already on the watch. */
  addContactsList: readonly WatchContactRecord[];
  /** Adds the selected contacts to the watch. Returns whether the watch accepted them. */
  onUpdateContactsListFun: (added: readonly WatchContactRecord[]) => Promise<boolean>;
  /** Set by this screen, and called by the button in its header. Undefined until a contact is selected. */
  setContacts?: () => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    contactsListSearchScreen: ContactsListSearchParams;
  }
}

export interface ContactsListSearchState {
  searchText: string;
  searchRecords: readonly WatchContactRecord[];
  selectedContacts: readonly WatchContactRecord[];
  hasLoadingFailed: boolean;
  loading: boolean;
}

/** Lets the user select contacts of the phone for the watch. */
export class ContactsListSearchScreen extends ScreenModel<ContactsListSearchState> {
  /** Contacts of the phone that aren't on the watch yet, in the phone's order. */
  private allContacts: readonly WatchContactRecord[] = [];

  constructor(private readonly navigation: ScreenNavigation<ContactsListSearchParams>) {
    super({
      searchText: '',
      searchRecords: [],
      selectedContacts: [],
      hasLoadingFailed: false,
      loading: true,
    });
  }

  override onMount(): void {
    this.loadContacts();
  }

  loadContacts = (): void => void runWithLoading(this, () => this._onGetPhoneContactList());

  /**
   * Shows only the contacts whose name or number contains the text. Ignores case, spaces around the text, and spaces in
   * numbers, because the list shows numbers without them.
   */
  _onStartSearch = (searchText: string): void => {
    const searchTerm = searchText.trim().toLowerCase();
    const searchedNumber = removeWhitespace(searchTerm);
    const searchRecords = this.allContacts.filter(
      ({ contactName, contactNumber }) =>
        contactName.toLowerCase().includes(searchTerm) ||
        removeWhitespace(contactNumber).toLowerCase().includes(searchedNumber),
    );
    this.setState({ searchText, searchRecords });
  };

  /** Selects a contact, or removes it from the selection. Shows a message if the watch has no space for it. */
  _onContactsItemClick = (contact: WatchContactRecord): void => {
    const { selectedContacts } = this.state;
    const { pid, addContactsList } = this.navigation.params;
    const limit = getContactLimit(pid);
    if (selectedContacts.includes(contact))
      this.setSelectedContacts(selectedContacts.filter((other) => other !== contact));
    else if (selectedContacts.length + addContactsList.length < limit)
      this.setSelectedContacts([...selectedContacts, contact]);
    else toastShort(StringsWithParams('ten_contacts', { s: limit }));
  };

  /** Adds the selected contacts to the watch and closes the screen. */
  private readonly _onSetContactsClick = (): void => {
    const { onUpdateContactsListFun } = this.navigation.params;
    const save = async () =>
      onUpdateContactsListFun(await this._onCheckContactName(this.state.selectedContacts));
    void saveAndClose(this, this.navigation, save);
  };

  private setSelectedContacts(selectedContacts: readonly WatchContactRecord[]): void {
    this.setState({ selectedContacts });
    this.navigation.setParams({
      setContacts: selectedContacts.length > 0 ? this._onSetContactsClick : undefined,
    });
  }

  /** Loads the contacts of the phone. */
  private async _onGetPhoneContactList(): Promise<void> {
    const { mac, addContactsList } = this.navigation.params;
    this.setState({ hasLoadingFailed: false });
    try {
      const contacts = parseContacts(
        await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.getPhoneContactList(mac)),
      );
      this.allContacts = contacts.filter((contact) => !includesContact(addContactsList, contact));
      this._onStartSearch(this.state.searchText);
    } catch {
      log("the phone's contacts could not be read");
      this.setState({ hasLoadingFailed: true });
      if (!this.isUnmounted) toastShort(Strings('getContactsError'));
    }
  }

  /**
   * Returns the contacts with the names that the watch will store. If a name can't be checked, it stays unchanged, as
   * do all that follow.
   */
  private async _onCheckContactName(contacts: readonly WatchContactRecord[]): Promise<WatchContactRecord[]> {
    const checkedContacts: WatchContactRecord[] = [];
    try {
      for (const { contactName, contactNumber } of contacts) {
        checkedContacts.push({
          contactName: await withTimeout(
            DEFAULT_TIMEOUT_MS,
            Iot.devicesManager.checkContactName(contactName),
          ),
          contactNumber: removeWhitespace(contactNumber),
        });
      }
    } catch {
      log('a name could not be checked');
    }
    return [...checkedContacts, ...contacts.slice(checkedContacts.length)];
  }
}

const log = (message: string) => ConsoleLog._onConsoleLog('SearchContactsPresenter', message);
