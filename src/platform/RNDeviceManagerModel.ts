import { BaseModel, log, type ModelCallback, RNType } from './BaseModel';
import { Iot } from './native/Iot';
import type { NativeFailure } from './native/nativeResults';
import type { WatchContactRecord } from './native/watchLists';

type Callback = ModelCallback<RNType>;

/** Contacts and widget cards of the watch. */
export class RNDeviceManagerModel extends BaseModel {
  _onIsDeviceConnect(callback: Callback): void {
    this.reportResult(RNType.BleIsConnect, Iot.devicesManager.isDeviceConnecting(), callback);
  }

  _onGetPhoneContactList(mac: string, callback: Callback): void {
    this.reportResult(RNType.GetContactsList, Iot.devicesManager.getPhoneContactList(mac), callback);
  }

  _onCheckContactName(contact: WatchContactRecord, callback: Callback): void {
    this.reportResult(
      RNType.CheckContact,
      Iot.devicesManager.checkContactName(contact.contactName),
      callback,
    );
  }

  _onSetContacts(mac: string, contacts: WatchContactRecord[], callback: Callback): void {
    this.reportResult(RNType.SetContact, Iot.devicesManager.setContacts(mac, contacts), callback);
  }

  _onGetCardInfo(mac: string, callback: Callback): void {
    this.reportResult(RNType.CardGet, Iot.devicesManager.getCardInfo(mac), callback);
  }

  _onSetCardInfo(mac: string, info: string, flag = true, count = 10, callback: Callback): void {
    this.reportResult(RNType.CardSet, Iot.devicesManager.setCardInfo(mac, info, flag, count), callback);
  }

  /** The log says how it ended, and nothing of the phone book. */
  private reportResult(type: RNType, request: Promise<unknown>, callback: Callback): void {
    request.then(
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
