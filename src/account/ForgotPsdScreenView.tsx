/*
 * Shows the form that requests the reset mail: one email field, one button and a hint below. All
 * input goes to the `ForgotPsdScreen` model, whose state is rendered here.
 */
import { StyleSheet } from 'react-native';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenComponentProps } from '../app/navigation/types';
import { Text } from '../app/widgets/Text';
import { AccountButton } from './AccountButton';
import { EmailField } from './AccountField';
import { AccountScreenLayout } from './AccountScreenLayout';
import { ForgotPsdScreen } from './ForgotPsdScreen';

export function ForgotPsdScreenView({ navigation, screenProps }: ScreenComponentProps) {
  const [model, state] = useScreenModel(() => new ForgotPsdScreen(navigation));
  const { strings } = screenProps.language;
  // The keyboard's submit key and the button call the same handler, so both go through the same
  // checks. `runWithLoading` ignores another request while one is loading.
  return (
    <AccountScreenLayout model={model} state={state}>
      <EmailField
        placeholder={strings('phoneMail')}
        value={state.account}
        onChangeText={model._onAccountChanged}
        onSubmitEditing={model._onResetPsdClick}
      />
      <AccountButton isPrimary title={strings('resetPsd')} onPress={model._onResetPsdClick} />
      <Text style={[screenProps.theme.theme.textTheme.textTitle3, styles.tip]}>{strings('resetTips')}</Text>
    </AccountScreenLayout>
  );
}

const styles = StyleSheet.create({
  tip: { paddingTop: 16, paddingHorizontal: 24, lineHeight: 18, textAlign: 'center' },
});
