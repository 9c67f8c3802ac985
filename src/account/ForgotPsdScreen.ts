/*
 * Checks the form, encrypts the email address and asks the cloud for the reset mail. After a
 * success it shows a message and returns to the previous screen; after a failure the user stays on
 * the form and sees the error.
 */
import type { ScreenNavigation } from '../app/navigation/types';
import { toastShort } from '../app/widgets/toast';
import { encryptValue } from '../cloud/access/requestHelpers';
import { promisifyRequest } from '../cloud/requestLogin';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { Strings } from '../i18n/lookup';
import { AccountForm, type AccountFormState, isEmail, type LegalUrls } from './AccountForm';

/** Requests a mail with a link to reset the password. */
export class ForgotPsdScreen extends AccountForm<AccountFormState> {
  protected readonly logTag = 'ForgotPsdScreen';

  constructor(navigation: ScreenNavigation<LegalUrls>) {
    super(navigation, {});
  }

  /** Called when the user taps the button that requests the mail. */
  _onResetPsdClick = async (): Promise<void> => {
    const { account, isCheckProtocol } = this.state;
    // An empty address also fails `isEmail`, so the check for it has to come first to show its own
    // message.
    const isValid = this.validate([
      [!isCheckProtocol, 'checkAgreement'],
      [!account, 'phoneMail'],
      [!isEmail(account), 'enterCorrectMail'],
    ]);
    if (!isValid) return;
    await this.runWithLoading('sendingEmail', async () => {
      const user = await encryptValue(account);
      // Read only now, because `runWithLoading` may have just loaded a missing ID.
      const { clientId } = this.state;
      await promisifyRequest((onSuccess, onFailure) =>
        new VmWatchFetchAccess()._onGetResetPsdUrl({ user, clientId }, onSuccess, onFailure),
      );
      // If the user has already left, `pop` could close a different screen.
      if (this.isUnmounted) return;
      toastShort(Strings('emailSendSuccess'));
      this.navigation.pop();
    });
  };

  override _onPrivacyStatementClick = (): void => this.openWebPage(1, this.privacyUrl);
  override _onUserAgreementClick = (): void => this.openWebPage(2, this.serviceUrl);
}
