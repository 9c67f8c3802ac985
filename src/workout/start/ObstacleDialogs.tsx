/*
 * Shows at most one dialog for what prevents a workout, since each dialog compares the same
 * `obstacle` with its own reason, and undefined matches none. The parent owns that value:
 * declining only calls `onClose`, while accepting also opens a system page chosen by the obstacle.
 */
import { useDynamicsContext } from '../../app/context/dynamics';
import { CommonAlertModal } from '../../app/widgets/CommonAlertModal';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { Text } from '../../app/widgets/Text';
import { WatchSettings } from '../../device/enumerations';
import { StringsWithParams } from '../../i18n/lookup';
import { type Obstacle, openSystemPage } from './obstacles';

interface ObstacleDialogsProps {
  obstacle: Obstacle | undefined;
  onClose: () => void;
}

/** Says why no workout can begin, and leads to where that can be changed. */
export function ObstacleDialogs({ obstacle, onClose }: ObstacleDialogsProps) {
  const { theme, language } = useDynamicsContext();
  const { strings } = language;
  const appName = { s: WatchSettings.app_name };
  // Asks the parent to close the dialog before the system page opens. The obstacle passed on is
  // the one from this render, so `onClose` can clear the parent's state without changing which
  // page opens.
  const change = () => {
    onClose();
    openSystemPage(obstacle);
  };
  const alerts = [
    ['positioning off', strings('gpsTips')],
    ['not always allowed', StringsWithParams('gps_ios_always_open', appName)],
  ] as const;
  return (
    <>
      {alerts.map(([reason, text]) => (
        <CommonAlertModal
          key={reason}
          isShow={obstacle === reason}
          onFailBlock={onClose}
          onSuccessBlock={change}
        >
          <Text style={theme.theme.textTheme.dialogTextTitle2}>{text}</Text>
        </CommonAlertModal>
      ))}
      <CommonDialog
        show={obstacle === 'not allowed'}
        content={StringsWithParams('needs_location_bg_permission', appName)}
        leftTitle={strings('know_desc')}
        leftButFunc={onClose}
        rightTitle={strings('go_set_desc')}
        rightButFunc={change}
      />
    </>
  );
}
