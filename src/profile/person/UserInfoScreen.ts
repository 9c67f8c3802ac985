import type { ScreenNavigation } from '../../app/navigation/types';
import { deleteImageFile, pickImage } from '../../app/widgets/pictures/pickImage';
import { showError } from '../../app/widgets/showError';
import { toastShort } from '../../app/widgets/toast';
import { encryptFields, encryptValue } from '../../cloud/access/requestHelpers';
import { callCloudAs, requireValue } from '../../cloud/callCloud';
import { needsNewTokens } from '../../cloud/endSession';
import { getErrorCode, isRejected } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { readStableProfile, updateProfile } from '../../cloud/profileQueue';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { WatchSettings } from '../../device/enumerations';
import { showModalToConfirmPermission } from '../../device/permissions/permissionDialogs';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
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
  userBasicInfo: UserBasicInfo;
  loadingState: 'loading' | 'done' | 'failed';
  /** The field whose dialog is open. */
  editedField: 'avatar' | 'name' | 'gender' | 'birth' | 'height' | 'weight' | undefined;
}

const AVATAR_SIZE = { width: 400, height: 400 };

/** The user's profile. Each change is uploaded at once, and sent to the watch when the screen is closed. */
export class UserInfoScreen extends ScreenModel<UserInfoState> {
  /** The user's data that the cloud has saved, as far as this screen knows. */
  private savedInfo: UserBasicInfo;
  /** Changes that the cloud hasn't accepted yet, from the oldest to the newest. Only these fields are uploaded. */
  private pendingChanges: readonly PersonalProfile[] = [];
  /** Whether changes that get no response are given up. Until then, they are sent again. */
  private isLastAttempt = false;
  private readonly session = getCurrentSession();
  private readonly userId: string;

  constructor(private readonly navigation: ScreenNavigation<UserInfoParams>) {
    const { userId, headUrl, nickName } = navigation.params.loginInfo.userVO;
    const userBasicInfo = { headUrl, name: nickName, account: '' };
    super({ userBasicInfo, loadingState: 'loading', editedField: undefined });
    this.savedInfo = userBasicInfo;
    this.userId = String(userId);
  }

  override onMount(): void {
    void this._onQueryUserInfoData();
  }

  override onUnmount(): void {
    this.notifyProfileTab();
    super.onUnmount();
    if (this.pendingChanges.length > 0) void this.sendPendingChangesAgain();
  }

  /** Passes the user's data to the profile tab, which also sends it to the watch. */
  private notifyProfileTab(): void {
    if (this.session.hasEnded) return;
    this.navigation.params.onChangeUserInfoCallback?.(this.getLatestInfo());
  }

  /**
   * Makes a last attempt to save changes that got no response. If it fails, too, the profile tab and the watch get the
   * saved values again.
   */
  private async sendPendingChangesAgain(): Promise<void> {
    await updateProfile(this.session, () => {
      this.isLastAttempt = true;
      return this._onUpdateUserInfoData(this.pendingChanges);
    });
    if (this.pendingChanges.length === 0) return;
    this.pendingChanges = [];
    // The cloud may have saved the changes, although its responses were lost.
    await this._onQueryUserInfoData();
    this.notifyProfileTab();
  }

  /** Loads the profile from the cloud and shows it. */
  readonly _onQueryUserInfoData = async (): Promise<void> => {
    const { email } = this.navigation.params.loginInfo.userVO;
    this.setState({ loadingState: 'loading' });
    // Don't wait for the email address, because some phones never finish decrypting it. If it can't be decrypted, keep
    // the address that an earlier attempt has loaded.
    void decryptValue(email).then(
      (decryptedEmail) =>
        decryptedEmail && this.updateSavedInfo({ account: _onSettingEmail(decryptedEmail) }),
    );
    try {
      const { _onQueryUserInfoData } = new VmWatchFetchAccess();
      const profile = await readStableProfile(this.session, async () =>
        decryptProfile(
          await callCloudAs(this.session, _onQueryUserInfoData, { userId: this.userId }, requireValue),
        ),
      );
      this.updateSavedInfo(profile);
      this.setState({ loadingState: 'done' });
    } catch (failure) {
      this.log(`loading the profile failed: ${failure}`);
      this.setState({ loadingState: 'failed' });
    }
  };

  private getLatestInfo(): UserBasicInfo {
    return { ...this.savedInfo, ...mergeChanges(this.pendingChanges) };
  }

  private updateSavedInfo(changedFields: Partial<UserBasicInfo>): void {
    this.savedInfo = { ...this.savedInfo, ...changedFields };
    this.setState({ userBasicInfo: this.getLatestInfo() });
  }

  private updatePendingChanges(pendingChanges: readonly PersonalProfile[]): void {
    this.pendingChanges = pendingChanges;
    this.setState({ userBasicInfo: this.getLatestInfo() });
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('UserInfoScreen', message);
  }

  // Changes

  readonly startEditing = (editedField: UserInfoState['editedField']): void => this.setState({ editedField });
  readonly stopEditing = (): void => this.setState({ editedField: undefined });

  readonly saveChange = (changedFields: PersonalProfile): void => {
    // A new value replaces a pending one of the same field.
    const isReplaced = (change: PersonalProfile) =>
      Object.keys(change).every((field) => field in changedFields);
    this.updatePendingChanges([
      ...this.pendingChanges.filter((change) => !isReplaced(change)),
      changedFields,
    ]);
    void updateProfile(this.session, () => this._onUpdateUserInfoData(this.pendingChanges));
  };

  readonly changeHeight = (height: number): void =>
    this.saveChange(toCloudHeight(DataCache.getInstance().unitProps.lengthUnitType, height));

  readonly changeWeight = (weight: number): void =>
    this.saveChange(toCloudWeight(DataCache.getInstance().unitProps.weightUnitType, weight));

  /** Saves the name. If it contains characters that aren't allowed, the dialog stays open. */
  readonly changeName = (name: string): void => {
    if (userNameRegex.test(name)) {
      this.stopEditing();
      this.saveChange({ name });
    } else {
      toastShort(Strings('illegal_input_user'), { position: 'top' });
    }
  };

  /**
   * Uploads changes in a single request. If the cloud doesn't accept them, it gets one after the other, so that an
   * invalid value doesn't block the others.
   */
  private async _onUpdateUserInfoData(changes: readonly PersonalProfile[]): Promise<void> {
    if (changes.length === 0) return;
    const changedFields = mergeChanges(changes);
    const { gender, ...fieldsToEncrypt } = changedFields;
    try {
      const { _onUpdateUserInfoData } = new VmWatchFetchAccess();
      const params = { userId: this.userId, gender, ...(await encryptFields(fieldsToEncrypt)) };
      await callCloudAs(this.session, _onUpdateUserInfoData, params);
      this.updateSavedInfo(changedFields);
      this.removePendingChanges(changes);
      if (fieldsToEncrypt.name) await this.updateLocalUser({ nickName: fieldsToEncrypt.name });
    } catch (failure) {
      const code = getErrorCode(failure);
      const mayBeInvalid = code !== undefined && !needsNewTokens(code);
      if (mayBeInvalid && changes.length > 1) {
        for (const change of changes) await this._onUpdateUserInfoData([change]);
        return;
      }
      // After a timeout or a temporary error, the change is sent again with the next one.
      if (mayBeInvalid && isRejected(failure)) {
        this.removePendingChanges(changes);
        // If the user has closed this screen, the profile tab already shows the rejected change.
        if (this.isUnmounted) this.notifyProfileTab();
      } else if (this.isUnmounted && !this.isLastAttempt) {
        // The user only sees a message if the last attempt fails, too.
        return;
      }
      showError(failure);
    }
  }

  private removePendingChanges(changes: readonly PersonalProfile[]): void {
    this.updatePendingChanges(this.pendingChanges.filter((change) => !changes.includes(change)));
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
    await updateProfile(this.session, () => this._onUpdateUserInfoAvatar(imageUrl));
    deleteImageFile(imageUrl);
  };

  /** Uploads the new profile picture. */
  private async _onUpdateUserInfoAvatar(imageUrl: string): Promise<void> {
    try {
      const { _onUpdateUserInfoAvatar } = new VmWatchFetchAccess();
      const params = { imageUrl, name: await encryptValue(this.savedInfo.name) };
      const headUrl = await callCloudAs(this.session, _onUpdateUserInfoAvatar, params, (data) =>
        requireValue(data.headUrl),
      );
      this.updateSavedInfo({ headUrl });
      // Notify the profile tab again, because the user may have closed this screen during the upload.
      this.notifyProfileTab();
      await this.updateLocalUser({ headUrl });
    } catch (failure) {
      showError(failure);
    }
  }
}

const mergeChanges = (changes: readonly PersonalProfile[]): PersonalProfile => Object.assign({}, ...changes);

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
