/*
 * Shows one switch for each permission group, and a dialog for changes that only the phone's
 * settings allow. Taps go to the screen model, which requests the permission or sets
 * currentClickPermission, and the view renders again from the new state. A switch doesn't flip by
 * itself: it follows isGranted, which changes only when the model has read the permissions again.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { ListCard } from '../../app/widgets/ListCard';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WatchSettings } from '../../device/enumerations';
import { StringsWithParams } from '../../i18n/lookup';
import { type PermissionListParams, PermissionListScreen } from './PermissionListScreen';

type Props = ScreenComponentProps<PermissionListParams>;

export function PermissionListScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new PermissionListScreen(navigation));
  const { strings } = screenProps.language;
  const { permissions, currentClickPermission: item } = state;
  // Undefined while no dialog is open. The dialog's texts are still built then, so they must cope
  // with a missing item.
  const name = item && strings(item.name);
  // The dialog stays in the tree and is controlled by `show`. A granted item gets the texts for
  // turning the permission off, any other item those for turning it on. Both buttons close it, and
  // the right one also opens the settings.
  return (
    <Page>
      <ListCard>
        {permissions.map((permission) => (
          <SwitchRow
            key={permission.name}
            title={strings(permission.name)}
            subtitle={strings(permission.describe)}
            isOn={permission.isGranted}
            isRowTappable
            onChange={() => void model._onPermissionItemClick(permission)}
          />
        ))}
      </ListCard>
      <CommonDialog
        show={item !== undefined}
        title={StringsWithParams(item?.isGranted ? 'close_permission_tip' : 'permission_tip', { s: name })}
        content={StringsWithParams(item?.isGranted ? 'close_permission_desc' : 'permission_desc', {
          s1: WatchSettings.app_name,
          s2: name,
        })}
        leftTitle={strings('know_desc')}
        leftButFunc={model.closeDialog}
        rightTitle={strings('go_set_desc')}
        rightButFunc={model.openPhoneSettings}
      />
    </Page>
  );
}

// The key has to match the spelling in the translations, so it can't be corrected here alone.
PermissionListScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('permissionMagement').toUpperCase(),
});
