import type { ScreenNavigation } from '../../app/navigation/types';
import { deleteImageFile, pickImage } from '../../app/widgets/pictures/pickImage';
import { showError } from '../../app/widgets/showError';
import { toastShort } from '../../app/widgets/toast';
import { encryptFields } from '../../cloud/access/requestHelpers';
import { callCloudAs, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { readProfile, updateProfile } from '../../cloud/profileQueue';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { WatchSettings } from '../../device/enumerations';
import { showModalToConfirmPermission } from '../../device/permissions/explanations';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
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
  reading: 'under way' | 'done' | 'failed';
  /** What the user is just changing. */
  edited: 'picture' | 'name' | 'gender' | 'birth' | 'height' | 'weight' | undefined;
}

const PICTURE_SIZE = { width: 400, height: 400 };

/** Who the user is. Each change goes to the cloud at once, and to the watch when the screen is left. */
export class UserInfoScreen extends ScreenModel<UserInfoState> {
  /** What the user has set, and the cloud has still to take. Nothing else is ever written. */
  private unsent: PersonalProfile = {};
  private readonly signIn = getCurrentSession();
  private readonly userId: string;

  constructor(private readonly navigation: ScreenNavigation<UserInfoParams>) {
    const { userId, headUrl, nickName } = navigation.params.loginInfo.userVO;
    const userBasicInfo = { headUrl, name: nickName, account: '' };
    super({ userBasicInfo, reading: 'under way', edited: undefined });
    this.userId = String(userId);
  }

  override onMount(): void {
    void this._onQueryUserInfoData();
  }

  override onUnmount(): void {
    this.tellTab();
    super.onUnmount();
  }

  private tellTab(): void {
    this.navigation.params.onChangeUserInfoCallback?.(this.state.userBasicInfo);
  }

  readonly _onQueryUserInfoData = async (): Promise<void> => {
    const { email } = this.navigation.params.loginInfo.userVO;
    this.setState({ reading: 'under way' });
    // A phone that never deciphers must not be waited for twice, nor take away what another try has brought.
    void decryptValue(email).then((address) => address && this.show({ account: _onSettingEmail(address) }));
    try {
      const { _onQueryUserInfoData } = new VmWatchFetchAccess();
      const profile = await readProfile(this.signIn, async () =>
        inPlain(await callCloudAs(this.signIn, _onQueryUserInfoData, { userId: this.userId }, requireValue)),
      );
      this.show({ ...profile, ...this.unsent });
      this.setState({ reading: 'done' });
    } catch (failure) {
      this.log(`the profile was not read: ${failure}`);
      this.setState({ reading: 'failed' });
    }
  };

  private show(change: Partial<UserBasicInfo>): void {
    this.setState({ userBasicInfo: { ...this.state.userBasicInfo, ...change } });
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('UserInfoScreen', message);
  }

  // Changes

  readonly edit = (edited: UserInfoState['edited']): void => this.setState({ edited });
  readonly endEdit = (): void => this.setState({ edited: undefined });

  readonly change = (change: PersonalProfile): void => {
    this.unsent = { ...this.unsent, ...change };
    this.show(change);
    void updateProfile(this.signIn, () => this._onUpdateUserInfoData());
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
    const { unsent } = this;
    if (Object.keys(unsent).length === 0) return;
    this.unsent = {};
    const { gender, ...texts } = unsent;
    try {
      const { _onUpdateUserInfoData } = new VmWatchFetchAccess();
      const change = { userId: this.userId, gender, ...(await encryptFields(texts)) };
      await callCloudAs(this.signIn, _onUpdateUserInfoData, change);
      if (texts.name) await this.remember({ nickName: texts.name });
    } catch (failure) {
      // They go along with the next change.
      this.unsent = { ...unsent, ...this.unsent };
      showError(failure);
    }
  }

  private remember(change: Parameters<typeof rememberUser>[1]): Promise<void> {
    return rememberUser(this.signIn, change).catch(() => this.log('the login record was not changed'));
  }

  // The picture

  readonly _onSelectType = async (isCamera: boolean): Promise<void> => {
    this.endEdit();
    if (!(await isExplained(isCamera))) return;
    const imageUrl = await pickImage({ isCamera, size: PICTURE_SIZE, isRound: true });
    if (!imageUrl) return;
    await updateProfile(this.signIn, () => this._onUpdateUserInfoAvatar(imageUrl));
    deleteImageFile(imageUrl);
  };

  private async _onUpdateUserInfoAvatar(imageUrl: string): Promise<void> {
    try {
      const { _onUpdateUserInfoAvatar } = new VmWatchFetchAccess();
      const headUrl = await callCloudAs(this.signIn, _onUpdateUserInfoAvatar, { imageUrl }, (data) =>
        requireValue(data.headUrl),
      );
      this.show({ headUrl });
      // The tab shows it, too, when the user has gone back meanwhile.
      this.navigation.params.onChangeUserInfoCallback?.({ ...this.state.userBasicInfo, headUrl });
      await this.remember({ headUrl });
    } catch (failure) {
      showError(failure);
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
