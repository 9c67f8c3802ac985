import type { ScreenNavigation } from '../../app/navigation/types';
import { pickPicture } from '../../app/widgets/pictures/pickPicture';
import { tellFailure } from '../../app/widgets/tellFailure';
import { toastShort } from '../../app/widgets/toast';
import { enciphered, encipheredFields } from '../../cloud/access/calling';
import { ask, askAs, present } from '../../cloud/ask';
import type { LoginInfo } from '../../cloud/loginInfo';
import { currentSignIn } from '../../cloud/SignIn';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { WatchSettings } from '../../device/enumerations';
import { showModalToConfirmPermission } from '../../device/permissions/explanations';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { decipher } from '../../platform/fieldCipher';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { userNameRegex } from '../../platform/texts';
import { chosenHeight, chosenWeight } from './bodyValues';
import { _onSettingEmail } from './maskedEmail';
import { inPlain, type PersonalProfile, type UserBasicInfo } from './personalProfile';
import { rememberUser } from './rememberUser';

export { userNameRegex } from '../../platform/texts';

export interface UserInfoParams {
  loginInfo: LoginInfo;
  onChangeUserInfoCallback?: (profile: UserBasicInfo) => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    userInfoScren: UserInfoParams;
  }
}

interface UserInfoState {
  userBasicInfo: UserBasicInfo;
  /** The cloud has answered, or won't. */
  isRead: boolean;
  /** What the user is just changing. */
  edited: 'picture' | 'name' | 'gender' | 'birth' | 'height' | 'weight' | undefined;
}

const PICTURE_SIZE = { width: 400, height: 400 };

/** Who the user is. Each change goes to the cloud at once, and to the watch when the screen is left. */
export class UserInfoScreen extends ScreenModel<UserInfoState> {
  /** What the cloud has told and what the user has set since. Nothing else is ever written. */
  private known: PersonalProfile = {};
  private readonly signIn = currentSignIn();
  private readonly userId: string;

  constructor(private readonly navigation: ScreenNavigation<UserInfoParams>) {
    const { userId, headUrl, nickName } = navigation.params.loginInfo.userVO;
    const userBasicInfo = { headUrl, name: nickName, account: '' };
    super({ userBasicInfo, isRead: false, edited: undefined });
    this.userId = String(userId);
  }

  override open(): void {
    void this._onQueryUserInfoData();
  }

  override close(): void {
    this.tellTab();
    super.close();
  }

  private tellTab(): void {
    this.navigation.params.onChangeUserInfoCallback?.(this.state.userBasicInfo);
  }

  private async _onQueryUserInfoData(): Promise<void> {
    const { email } = this.navigation.params.loginInfo.userVO;
    const account = _onSettingEmail((await decipher(email)) ?? '');
    try {
      const access = new VmWatchFetchAccess();
      this.known = await inPlain(await ask(access._onQueryUserInfoData, { userId: this.userId }, present));
    } catch (failure) {
      this.log(`the profile was not read: ${failure}`);
    }
    this.setState({ userBasicInfo: { ...this.state.userBasicInfo, account, ...this.known }, isRead: true });
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('UserInfoScreen', message);
  }

  // Changes

  readonly edit = (edited: UserInfoState['edited']): void => this.setState({ edited });
  readonly endEdit = (): void => this.setState({ edited: undefined });

  readonly change = (change: PersonalProfile): void => {
    this.known = { ...this.known, ...change };
    this.setState({ userBasicInfo: { ...this.state.userBasicInfo, ...change } });
    void this.signIn.turns.take('profile', () => this._onUpdateUserInfoData());
  };

  readonly changeHeight = (height: number): void =>
    this.change(chosenHeight(DataCache.getInstance().unitProps.lengthUnitType, height));

  readonly changeWeight = (weight: number): void =>
    this.change(chosenWeight(DataCache.getInstance().unitProps.weightUnitType, weight));

  /** A name that isn't allowed leaves the user at their text. */
  readonly changeName = (name: string): void => {
    if (userNameRegex.test(name)) {
      this.endEdit();
      this.change({ name });
    } else {
      toastShort(Strings('illegal_input_user'), { position: 'top' });
    }
  };

  private async _onUpdateUserInfoData(): Promise<void> {
    const { gender, ...texts } = this.known;
    try {
      const { _onUpdateUserInfoData } = new VmWatchFetchAccess();
      const change = { userId: this.userId, gender, ...(await encipheredFields(texts)), exercisePlan: {} };
      await askAs(this.signIn, _onUpdateUserInfoData, change);
      if (texts.name) await this.remember({ nickName: texts.name });
    } catch (failure) {
      tellFailure(failure);
    }
  }

  private remember(change: Parameters<typeof rememberUser>[1]): Promise<void> {
    return rememberUser(this.signIn, change).catch(() => this.log('the login record was not changed'));
  }

  // The picture

  readonly _onSelectType = async (isCamera: boolean): Promise<void> => {
    this.endEdit();
    if (!(await isExplained(isCamera))) return;
    const imageUrl = await pickPicture({ isCamera, size: PICTURE_SIZE, isRound: true });
    if (imageUrl) await this.signIn.turns.take('profile', () => this._onUpdateUserInfoAvatar(imageUrl));
  };

  private async _onUpdateUserInfoAvatar(imageUrl: string): Promise<void> {
    try {
      const { _onUpdateUserInfoAvatar } = new VmWatchFetchAccess();
      const name = await enciphered(this.state.userBasicInfo.name);
      const change = { name, imageUrl };
      const headUrl = await askAs(this.signIn, _onUpdateUserInfoAvatar, change, (data) =>
        present(data.headUrl),
      );
      const userBasicInfo = { ...this.state.userBasicInfo, headUrl };
      this.setState({ userBasicInfo });
      // The tab shows it, too, when the user has gone back meanwhile.
      this.navigation.params.onChangeUserInfoCallback?.(userBasicInfo);
      await this.remember({ headUrl });
    } catch (failure) {
      tellFailure(failure);
    }
  }
}

/** An iPhone explains by itself what the app wants to see. */
async function isExplained(isCamera: boolean): Promise<boolean> {
  if (phone.kind === 'ios') return true;
  const reason = StringsWithParams(isCamera ? 'needs_camera_permission' : 'permission_photo', {
    s: WatchSettings.app_name,
  });
  const answer = await showModalToConfirmPermission([isCamera ? 'camera' : 'pic'], reason).catch(
    () => 'declined',
  );
  return answer !== 'declined';
}
