/*
 * Shows whether the app may keep running in the background, together with the steps that the user
 * has to take in the phone's settings. The model reads the state and handles the taps, while the
 * view only renders `protectToggle` and `iosTip`. The dialog opens only on an iPhone, because the
 * model sets `iosTip` nowhere else.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WatchSettings } from '../../device/enumerations';
import { StringsWithParams } from '../../i18n/lookup';
import { BackgroundProtectionScreen } from './BackgroundProtectionScreen';

const appNameParam = { s: WatchSettings.app_name };

/** Steps that only the user can take, in the phone's settings. */
const manualSteps = ['lock', 'auto_start', 'whitelist'] as const;

export function BackgroundProtectionScreenView({ screenProps }: ScreenComponentProps) {
  // The switch shows `protectToggle`, not the user's last tap. On an iPhone, a tap only opens the
  // dialog. Its text depends on the same value: `ios_backGround_close_des` if the switch is on,
  // otherwise `ios_backGround_desc`.
  const [model, { protectToggle, iosTip }] = useScreenModel(() => new BackgroundProtectionScreen());
  // The keys for the manual steps are put together from their names: `lock` becomes
  // `background_protection_lock_title` and `background_protection_lock_content`. A new step needs
  // both translations.
  const { strings } = screenProps.language;
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings('background_protection_unrestricted_battery_title')}
          subtitle={StringsWithParams('background_protection_unrestricted_battery_content', appNameParam)}
          isOn={protectToggle}
          onChange={(isOn) => void model._onToggleChange(isOn)}
        />
        {manualSteps.map((step) => (
          <ListRow
            key={step}
            title={strings(`background_protection_${step}_title`)}
            subtitle={StringsWithParams(`background_protection_${step}_content`, appNameParam)}
          />
        ))}
      </ListCard>
      <CommonDialog
        show={iosTip}
        title={strings('ios_backGround_tip')}
        content={StringsWithParams(
          protectToggle ? 'ios_backGround_close_des' : 'ios_backGround_desc',
          appNameParam,
        )}
        leftTitle={strings('know_desc')}
        leftButFunc={model.closeTip}
        rightTitle={strings('go_set_desc')}
        rightButFunc={model.openPhoneSettings}
      />
    </Page>
  );
}

BackgroundProtectionScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('background_protection').toUpperCase(),
});
