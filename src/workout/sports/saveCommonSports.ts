/*
 * Uploads the common sports to the cloud and then sends their codes to the watch, both through the
 * task queue of the current session. A disconnected watch or a failed upload ends the save before
 * the watch is changed. If only the watch fails, the cloud already has the new list, and saving
 * again repeats both steps.
 */
import { toastShort } from '../../app/widgets/toast';
import { COMMON_SPORTS_TASK, uploadCommonSports } from '../../cloud/commonSportsRequests';
import { getCurrentSession } from '../../cloud/UserSession';
import { isWatchConnected } from '../../device/checkWatchConnection';
import type { SportListItem } from '../../device/sportCatalogue';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { logCommandFailure } from '../../platform/native/commandFailures';
import { Iot } from '../../platform/native/Iot';
import { isNativeFailure } from '../../platform/native/nativeResults';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

/**
 * Saves the sports in the cloud, and then on the watch. Shows a message with the result, and returns whether both have
 * accepted the sports. If not, the user can save them again.
 */
export async function saveCommonSports(mac: string, sports: readonly SportListItem[]): Promise<boolean> {
  // Taken once at the start, so that a later change of user doesn't move the save to another
  // session or show its result to the next user.
  const session = getCurrentSession();
  const showMessage = (messageKey: TranslationKey) => {
    if (!session.hasEnded) toastShort(Strings(messageKey));
  };
  try {
    const isUploaded = await session.taskQueue.run(COMMON_SPORTS_TASK, async () => {
      // Checked before the upload, so that a missing watch leaves the cloud unchanged too.
      if (!(await isWatchConnected(mac))) return false;
      await uploadCommonSports(
        session,
        sports.map(({ key, sectionIndex, itemIndex, selectStyle }) => ({
          sportType: key,
          sectionIndex,
          listIndex: itemIndex,
          selectStyle,
        })),
      );
      return true;
    });
    if (!isUploaded) {
      showMessage('connect_device_tip');
      return false;
    }
    const sportTypeUtil = new WatchSportTypeUtil();
    // Sports without a code are left out for the watch, although the cloud has received them.
    const sportCodes = sports
      .map(({ key }) => sportTypeUtil._getSportBleType(key))
      .filter((code) => code !== undefined);
    // The timeout turns a watch that never responds into a failure.
    await session.taskQueue.run('common sports for the watch', () =>
      withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.setCommonSportsType(mac, sportCodes)),
    );
    showMessage('set_success');
    return true;
  } catch (error) {
    // If the command itself has failed, `Iot.devicesManager` has logged it.
    if (!isNativeFailure(error)) logCommandFailure('saveCommonSports', error);
    showMessage('set_fail');
    return false;
  }
}
