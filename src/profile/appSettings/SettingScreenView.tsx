/*
 * Renders the settings list, the buttons for logging out and deleting the account, and the logout
 * dialog. Rows that need no logic navigate directly, while the others call the model. The time
 * format comes from the app's units, overlaid by the model's pending value during saving.
 */
import { StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { useUnits } from '../../app/context/useUnits';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { PillButton } from '../../app/widgets/PillButton';
import { phone } from '../../platform/phone';
import { HourTimeUnit } from '../../platform/units';
import { type SettingParams, SettingScreen } from './SettingScreen';

type Props = ScreenComponentProps<SettingParams>;

/**
 * Methods such as `model.openAgreement` are passed on without a wrapper. This works because the
 * model defines them as arrow functions, which keep their `this`.
 */
export function SettingScreenView({ navigation, screenProps }: Props) {
  // While `pendingTimeFormat` is set, it takes precedence over the stored format, and the loading
  // view is open. If 12 hours are stored and 24 are pending, the switch is already on. Both places
  // test for undefined rather than for a falsy value, so they work whatever values the enum has.
  const [model, { pendingTimeFormat, showExistModal }] = useScreenModel(() => new SettingScreen(navigation));
  const { hourTimeUnit } = useUnits();
  const { strings } = screenProps.language;
  const { colorTheme, textTheme } = screenProps.theme.theme;
  // The units screen saves through `saveUnits` too, so it needs the same `loginInfo`. It may be
  // undefined if this screen was opened without it.
  const { loginInfo } = navigation.params;
  // The row for the background protection exists only on Android. In the dialog, the left button
  // just closes it, while the right one calls `logOut`, which closes the dialog itself.
  return (
    <Page>
      <ListCard>
        <ListRow
          title={strings('sync_with_third_party')}
          onPress={() => navigation.navigate('syncWithThirdPartyScreen')}
        />
        {phone.os === 'android' && (
          <ListRow
            title={strings('background_protection')}
            onPress={() => navigation.navigate('backgroundProtectionScreen')}
          />
        )}
        <SwitchRow
          title={strings('timeFormat')}
          isOn={(pendingTimeFormat ?? hourTimeUnit) === HourTimeUnit.HourTime24}
          onChange={(isOn) => void model.changeTimeFormat(isOn)}
        />
        <ListRow title={strings('userAgreement')} onPress={model.openAgreement} />
        <ListRow title={strings('privacyStatement')} onPress={model.openPrivacyStatement} />
        <ListRow title={strings('open_source_licenses')} onPress={model.openLicences} />
        <ListRow
          title={strings('unitSettings')}
          onPress={() => navigation.navigate('unitsSettingScreen', { loginInfo })}
        />
        <ListRow
          title={strings('color_setting')}
          onPress={() => navigation.navigate('displaySettingScreen')}
        />
        <ListRow title={strings('about')} onPress={() => navigation.navigate('about')} />
      </ListCard>
      <View style={styles.button}>
        <PillButton
          text={strings('exit_login').toUpperCase()}
          textStyle={textTheme.buttonTitle}
          color={colorTheme.accentColor}
          onPress={model.openLogoutDialog}
        />
      </View>
      <View style={styles.button}>
        <PillButton
          text={strings('delete_account').toUpperCase()}
          textStyle={textTheme.buttonExitTitle}
          color={colorTheme.flatListItemBackGroundColor}
          onPress={model.openAccountDeletion}
        />
      </View>
      <CommonDialog
        show={showExistModal}
        content={strings('login_out')}
        leftTitle={strings('no')}
        leftButFunc={model.closeLogoutDialog}
        rightTitle={strings('yes')}
        rightButFunc={model.logOut}
      />
      <CommonLoadingView show={pendingTimeFormat !== undefined} loadindText={strings('loading')} />
    </Page>
  );
}

// This is a function so that the title is looked up in the language passed with `screenProps`.
SettingScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('settings'),
});

const styles = StyleSheet.create({ button: { marginHorizontal: 20, flexDirection: 'row' } });
