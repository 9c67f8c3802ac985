import type { ScreenNavigation } from '../../app/navigation/types';
import { deleteImageFile, pickImage } from '../../app/widgets/pictures/pickImage';
import { showError } from '../../app/widgets/showError';
import { toastShort } from '../../app/widgets/toast';
import { encryptFields, encryptValue } from '../../cloud/access/requestHelpers';
import { callCloudAs, requireValue } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { loadLoginInfo } from '../../cloud/storedLoginInfo';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { WatchSettings } from '../../device/enumerations';
import { showModalToConfirmPermission } from '../../device/permissions/permissionDialogs';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { EditedValues } from '../../platform/EditedValues';
import { decryptValue } from '../../platform/fieldCipher';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { userNameRegex } from '../../platform/texts';
import { toCloudHeight, toCloudWeight } from './bodyMeasurements';
import { _onSettingEmail } from './maskEmail';
import { decryptProfile, type PersonalProfile, type UserBasicInfo } from './personalProfile';
import { updateStoredUser } from './updateStoredUser';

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
  /** The user's data, with changes that are still being uploaded. */
  userBasicInfo: UserBasicInfo;
  loadingState: 'loading' | 'done' | 'failed';
  /** The field whose dialog is open. */
  editedField: 'avatar' | 'name' | 'gender' | 'birth' | 'height' | 'weight' | undefined;
}

const AVATAR_SIZE = { width: 400, height: 400 };

/** The user's profile. Each change is uploaded at once, and sent to the watch when the screen is closed. */
export class UserInfoScreen extends ScreenModel<UserInfoState> {
  private readonly userInfo: EditedValues<UserBasicInfo>;
  private readonly session = getCurrentSession();
  private readonly userId: string;

  constructor(private readonly navigation: ScreenNavigation<UserInfoParams>) {
    const { userId, headUrl, nickName } = navigation.params.loginInfo.userVO;
    const userBasicInfo: UserBasicInfo = { headUrl, name: nickName, account: '' };
    super({ userBasicInfo, loadingState: 'loading', editedField: undefined });
    this.userInfo = new EditedValues(userBasicInfo, (info) => this.setState({ userBasicInfo: info }));
    this.userId = String(userId);
  }

  override onMount(): void {
    void this.loadEmail();
    void this.loadStoredUser();
    void this._onQueryUserInfoData();
  }

  override onUnmount(): void {
    this.notifyProfileTab(this.userInfo.current);
    super.onUnmount();
  }

  /** Passes the user's data to the profile tab, which also sends it to the watch. */
  private notifyProfileTab(userBasicInfo: UserBasicInfo): void {
    if (!this.session.hasEnded) this.navigation.params.onChangeUserInfoCallback?.(userBasicInfo);
  }

  private async loadEmail(): Promise<void> {
    const email = await decryptValue(this.navigation.params.loginInfo.userVO.email);
    this.userInfo.updateSaved({ account: _onSettingEmail(email ?? '') });
  }

  /** Loads the saved name and picture, because those of the profile tab may include a change that failed later. */
  private async loadStoredUser(): Promise<void> {
    try {
      const { userVO } = await this.session.taskQueue.read('profile', loadLoginInfo);
      this.userInfo.updateSaved({ name: userVO.nickName, headUrl: userVO.headUrl });
    } catch {
      this.log('loading the stored login failed');
    }
  }

  /** Loads the profile from the cloud and shows it. */
  readonly _onQueryUserInfoData = async (): Promise<void> => {
    this.setState({ loadingState: 'loading' });
    try {
      const { _onQueryUserInfoData } = new VmWatchFetchAccess();
      const profile = await this.session.taskQueue.read('profile', () =>
        callCloudAs(this.session, _onQueryUserInfoData, { userId: this.userId }, requireValue),
      );
      this.userInfo.updateSaved(await decryptProfile(profile));
      this.setState({ loadingState: 'done' });
    } catch (failure) {
      this.log(`loading the profile failed: ${failure}`);
      this.setState({ loadingState: 'failed' });
    }
  };

  private log(message: string): void {
    ConsoleLog._onConsoleLog('UserInfoScreen', message);
  }

  // Changes

  readonly startEditing = (editedField: UserInfoState['editedField']): void => this.setState({ editedField });
  readonly stopEditing = (): void => this.setState({ editedField: undefined });

  readonly saveChange = (changedFields: PersonalProfile): Promise<void> =>
    this.uploadChange(changedFields, () => this._onUpdateUserInfoData(changedFields));

  /** Shows changed values at once, and uploads them. If that fails, shows the saved values again. */
  private async uploadChange(
    changedFields: Partial<UserBasicInfo>,
    upload: () => Promise<void>,
  ): Promise<void> {
    const saveInOrder = () => this.session.taskQueue.run('profile', upload);
    await this.userInfo.change(changedFields, saveInOrder).catch(showError);
    if (!this.isUnmounted) return;
    // The user has closed this screen in the meantime, and may have changed the name or the picture on a new one.
    await this.loadStoredUser();
    this.notifyProfileTab(this.userInfo.current);
  }

  readonly changeHeight = (height: number): Promise<void> =>
    this.saveChange(toCloudHeight(DataCache.getInstance().unitProps.lengthUnitType, height));

  readonly changeWeight = (weight: number): Promise<void> =>
    this.saveChange(toCloudWeight(DataCache.getInstance().unitProps.weightUnitType, weight));

  /** Saves the name. If it contains characters that aren't allowed, the dialog stays open. */
  readonly changeName = (name: string): void => {
    if (userNameRegex.test(name)) {
      this.stopEditing();
      void this.saveChange({ name });
    } else {
      toastShort(Strings('illegal_input_user'), { position: 'top' });
    }
  };

  /** Uploads the changed fields. The others stay unchanged in the cloud. */
  private async _onUpdateUserInfoData(changedFields: PersonalProfile): Promise<void> {
    const { gender, ...fieldsToEncrypt } = changedFields;
    const { _onUpdateUserInfoData } = new VmWatchFetchAccess();
    const params = { userId: this.userId, gender, ...(await encryptFields(fieldsToEncrypt)) };
    await callCloudAs(this.session, _onUpdateUserInfoData, params);
    this.userInfo.updateSaved(changedFields);
    if (changedFields.name) await this.updateLocalUser({ nickName: changedFields.name });
  }

  private updateLocalUser(changedFields: Parameters<typeof updateStoredUser>[1]): Promise<void> {
    return updateStoredUser(this.session, changedFields).catch(() =>
      this.log('updating the stored login failed'),
    );
  }

  // Profile picture

  /** Lets the user take or select a picture, and uploads it. */
  readonly _onSelectType = async (usesCamera: boolean): Promise<void> => {
    this.stopEditing();
    if (!(await explainPermission(usesCamera))) return;
    const imageUrl = await pickImage({ usesCamera, size: AVATAR_SIZE, isRound: true });
    if (!imageUrl) return;
    await this.uploadChange({ headUrl: imageUrl }, () => this._onUpdateUserInfoAvatar(imageUrl));
    deleteImageFile(imageUrl);
  };

  /** Uploads the new profile picture. */
  private async _onUpdateUserInfoAvatar(imageUrl: string): Promise<void> {
    const { _onUpdateUserInfoAvatar } = new VmWatchFetchAccess();
    const params = { imageUrl, name: await encryptValue(this.userInfo.saved.name) };
    const headUrl = await callCloudAs(this.session, _onUpdateUserInfoAvatar, params, (data) =>
      requireValue(data.headUrl),
    );
    this.userInfo.updateSaved({ headUrl });
    this.notifyProfileTab(this.userInfo.saved);
    await this.updateLocalUser({ headUrl });
  }
}

/**
 * Explains why the app needs the permission, and returns whether the user agreed. An iPhone shows this explanation
 * itself.
 */
async function explainPermission(usesCamera: boolean): Promise<boolean> {
  if (phone.os === 'ios') return true;
  const reason = StringsWithParams(usesCamera ? 'needs_camera_permission' : 'permission_photo', {
    s: WatchSettings.app_name,
  });
  const result = await showModalToConfirmPermission([usesCamera ? 'camera' : 'pic'], reason).catch(
    () => 'declined',
  );
  return result !== 'declined';
}
