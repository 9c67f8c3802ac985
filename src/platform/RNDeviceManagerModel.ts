import { BaseModel, log, type ModelCallback, RNType } from './BaseModel';
import { Iot } from './native/Iot';
import type { NativeFailure } from './native/nativeResults';
import type { WatchContactRecord } from './native/watchLists';

type Callback = ModelCallback<RNType>;

/** Requests contacts and widget cards from the phone and the watch. */
export class RNDeviceManagerModel extends BaseModel {
  /** Requests whether a watch is connected. */
  _onIsDeviceConnect(callback: Callback): void {
    this.reportResult(RNType.BleIsConnect, Iot.devicesManager.isDeviceConnecting(), callback);
  }

  /** Requests the contacts of the phone. */
  _onGetPhoneContactList(mac: string, callback: Callback): void {
    this.reportResult(RNType.GetContactsList, Iot.devicesManager.getPhoneContactList(mac), callback);
  }

  /** Requests the contact's name as the watch will store it. */
  _onCheckContactName(contact: WatchContactRecord, callback: Callback): void {
    this.reportResult(
      RNType.CheckContact,
      Iot.devicesManager.checkContactName(contact.contactName),
      callback,
    );
  }

  /** Sends all contacts to the watch. */
  _onSetContacts(mac: string, contacts: WatchContactRecord[], callback: Callback): void {
    this.reportResult(RNType.SetContact, Iot.devicesManager.setContacts(mac, contacts), callback);
  }

  /** Requests the widget cards of the watch. */
  _onGetCardInfo(mac: string, callback: Callback): void {
    this.reportResult(RNType.CardGet, Iot.devicesManager.getCardInfo(mac), callback);
  }

  /** Sends the widget cards to the watch. */
  _onSetCardInfo(mac: string, info: string, flag = true, count = 10, callback: Callback): void {
    this.reportResult(RNType.CardSet, Iot.devicesManager.setCardInfo(mac, info, flag, count), callback);
  }

  /**
   * Reports the result to the presenter. The log only contains whether the request succeeded, because results can
   * contain the user's contacts.
   */
  private reportResult(type: RNType, resultPromise: Promise<unknown>, callback: Callback): void {
    resultPromise.then(
      (result) => {
        log('RNDeviceManagerModel', `${RNType[type]} succeeded`);
        callback.onSuccess(this.currentScreen, type, result);
      },
      ({ message }: NativeFailure) => {
        log('RNDeviceManagerModel', `${RNType[type]} failed: ${message}`);
        callback.onFailed(this.currentScreen, type, message);
      },
    );
  }
}
