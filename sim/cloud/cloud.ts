import { Gate } from './gate';
import { LocalTime } from './localTime';
import type { Push } from './push';
import { Sessions } from './sessions';
import { type Account, Accounts } from './store/accounts';
import { Database } from './store/database';
import { Documents } from './store/documents';
import { Files } from './store/files';
import { Mails } from './store/mails';
import { Records } from './store/records';
import { Watches } from './store/watches';

/** What the endpoints share: the stores, the sessions, the time. */
export class Cloud {
  readonly database: Database;
  readonly accounts: Accounts;
  readonly documents: Documents;
  readonly files: Files;
  readonly mails: Mails;
  readonly records: Records;
  readonly watches: Watches;
  readonly sessions: Sessions;
  readonly gate: Gate;

  constructor(
    dataFolder: string,
    readonly now: () => number,
    readonly push: Push,
  ) {
    this.database = new Database(dataFolder);
    this.accounts = new Accounts(this.database);
    this.documents = new Documents(this.database);
    this.files = new Files(this.database);
    this.mails = new Mails(this.database);
    this.records = new Records(this.database);
    this.watches = new Watches(this.database);
    this.sessions = new Sessions(this.database, now);
    this.gate = new Gate(this.sessions, this.accounts);
  }

  localTime(account: Account): LocalTime {
    return new LocalTime(account.timeZone);
  }

  /** Whether the phone is the one that has the account now is the account's to say, not the token's. */
  signIn(account: Account, clientId: string) {
    if (account.clientId && account.clientId !== clientId) {
      this.push.send(account.id, account.clientId, { intent: 'REPEAT_LOGIN' });
    }
    this.accounts.change(account.id, { clientId, failures: 0, lockedUntil: 0 });
    return this.sessions.open(account.id, clientId);
  }
}
