import type { CloudClock } from './clock';
import { LocalTimeConverter } from './localTime';
import type { PushBroker, PushMessage } from './push';
import { RequestAuthenticator } from './RequestAuthenticator';
import { RequestFailure, ResponseCode } from './responses';
import { Sessions } from './sessions';
import { type Account, Accounts } from './store/accounts';
import { Database } from './store/database';
import { Documents } from './store/documents';
import { WatchFaces } from './store/faces';
import { Files } from './store/files';
import { Mails } from './store/mails';
import { Records } from './store/records';
import { Reports } from './store/reports';
import { Watches } from './store/watches';
import { createDefaultSupplies } from './supplies';

/** The objects that all endpoints use, such as the database, the sessions and the clock. */
export class Cloud {
  readonly database: Database;
  readonly accounts: Accounts;
  readonly documents: Documents;
  readonly faces: WatchFaces;
  readonly files: Files;
  readonly mails: Mails;
  readonly records: Records;
  readonly reports: Reports;
  readonly watches: Watches;
  readonly sessions: Sessions;
  readonly authenticator: RequestAuthenticator;
  readonly supplies = createDefaultSupplies();

  constructor(
    dataFolder: string,
    readonly clock: CloudClock,
    readonly push: PushBroker,
  ) {
    this.database = new Database(dataFolder);
    this.accounts = new Accounts(this.database);
    this.documents = new Documents(this.database);
    this.faces = new WatchFaces(this.database);
    this.files = new Files(this.database);
    this.mails = new Mails(this.database);
    this.records = new Records(this.database);
    this.reports = new Reports(this.database);
    this.watches = new Watches(this.database);
    this.sessions = new Sessions(this.database, clock.now);
    this.authenticator = new RequestAuthenticator(this.sessions, this.accounts);
  }

  now(): number {
    return this.clock.now();
  }

  getTimeConverter(account: Account): LocalTimeConverter {
    return new LocalTimeConverter(account.timeZone);
  }

  /** Fails if the watch has never belonged to the account. After a watch was removed, its data is still accepted. */
  checkWatchAccess(accountId: number, mac: string): void {
    if (!this.watches.hasEverOwned(accountId, mac)) {
      throw new RequestFailure(ResponseCode.notPermitted, 'the watch has never belonged to this account');
    }
  }

  /** Assigns the account to this phone, and notifies the phone that had it before. */
  logIn(account: Account, clientId: string) {
    if (account.clientId && account.clientId !== clientId) {
      this.push.send(account.id, account.clientId, { intent: 'REPEAT_LOGIN' });
    }
    this.accounts.update(account.id, { clientId, failures: 0, lockedUntil: 0 });
    return this.sessions.createTokens(account.id, clientId);
  }

  /** Returns the message that a phone missed because it wasn't connected, if there is one. */
  getMissedMessage(accountId: number, clientId: string): PushMessage | undefined {
    const currentClientId = this.accounts.findById(accountId)?.clientId;
    if (!currentClientId) return undefined;
    if (currentClientId !== clientId) return { intent: 'REPEAT_LOGIN' };
    return this.sessions.areTokensRevoked(accountId, clientId) ? { tag: 'change_password' } : undefined;
  }
}
