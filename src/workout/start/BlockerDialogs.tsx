/*
 * Shows at most one dialog for the reason that keeps a workout from starting, since a single
 * blocker value is compared with the reason of each dialog. Every dialog offers the same two ways
 * out: close it, or close it and open the settings that belong to the blocker.
 */
import { useDynamicsContext } from '../../app/context/dynamics';
import { CommonAlertModal } from '../../app/widgets/CommonAlertModal';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { Text } from '../../app/widgets/Text';
import { WatchSettings } from '../../device/enumerations';
import { StringsWithParams } from '../../i18n/lookup';
import { openSystemSettings, type WorkoutBlocker } from './workoutBlockers';

interface BlockerDialogsProps {
  blocker: WorkoutBlocker | undefined;
  onClose: () => void;
}

/** Explains why no workout can be started, and offers to open the settings in which the user can change that. */
export function BlockerDialogs({ blocker, onClose }: BlockerDialogsProps) {
  const { theme, language } = useDynamicsContext();
  const { strings } = language;
  const appName = { s: WatchSettings.app_name };
  // The blocker comes from the props of this render, so it still names the reason after onClose
  // has cleared it in the owner's state.
  const openSettings = () => {
    onClose();
    openSystemSettings(blocker);
  };
  // The first item of each pair must equal a WorkoutBlocker value, as it is both the React key and
  // the condition for showing.
  const alerts = [
    ['location disabled', strings('gpsTips')],
    ['location not always allowed', StringsWithParams('gps_ios_always_open', appName)],
  ] as const;
  return (
    <>
      {alerts.map(([reason, text]) => (
        <CommonAlertModal
          key={reason}
          isShow={blocker === reason}
          onFailBlock={onClose}
          onSuccessBlock={openSettings}
        >
          <Text style={theme.theme.textTheme.dialogTextTitle2}>{text}</Text>
        </CommonAlertModal>
      ))}
      <CommonDialog
        show={blocker === 'missing permissions'}
        content={StringsWithParams('needs_location_bg_permission', appName)}
        leftTitle={strings('know_desc')}
        leftButFunc={onClose}
        rightTitle={strings('go_set_desc')}
        rightButFunc={openSettings}
      />
    </>
  );
}
