import type { ScreenNavigation } from '../app/navigation/types';
import { toastShort } from '../app/widgets/toast';
import { encryptValue } from '../cloud/access/requestHelpers';
import { reply } from '../cloud/requestLogin';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { Strings } from '../i18n/lookup';
import type { Clock } from '../platform/clock';
import { AccountForm, type AccountFormState, isEmail, type LegalPages } from './AccountForm';

/** Has a mail sent, behind which the new password is chosen. */
export class ForgotPsdScreen extends AccountForm<AccountFormState> {
  protected readonly tag = 'ForgotPsdScreen';

  constructor(navigation: ScreenNavigation<LegalPages>, clock?: Clock) {
    super(navigation, {}, clock);
  }

  _onResetPsdClick = async (): Promise<void> => {
    const { account, isCheckProtocol } = this.state;
    const isFine = this.passes([
      [!isCheckProtocol, 'checkAgreement'],
      [!account, 'phoneMail'],
      [!isEmail(account), 'enterCorrectMail'],
    ]);
    if (!isFine) return;
    await this.waitFor('sendingEmail', async () => {
      const user = await encryptValue(account);
      const { clientId } = this.state;
      await reply((ok, err) => new VmWatchFetchAccess()._onGetResetPsdUrl({ user, clientId }, ok, err));
      if (this.isUnmounted) return;
      toastShort(Strings('emailSendSuccess'));
      this.navigation.pop();
    });
  };

  override _onPrivacyStatementClick = (): void => this.openPage(1, this.privacyUrl);
  override _onUserAgreementClick = (): void => this.openPage(2, this.serviceUrl);
}
