import type { ReactNode } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { CommonLoadingView } from '../app/widgets/CommonLoadingView';
import { Page } from '../app/widgets/Page';
import { Text } from '../app/widgets/Text';
import { WINDOW_HEIGHT } from '../platform/windowSize';
import type { AccountForm, AccountFormState } from './AccountForm';
import { AgreementLine } from './AgreementLine';

interface AccountScreenLayoutProps<State extends AccountFormState> {
  model: AccountForm<State>;
  state: State;
  hasHeader?: boolean;
  children: ReactNode;
}

/** Layout of the account screens: the app's name at the top, then the form, and the agreement at the bottom. */
export function AccountScreenLayout<State extends AccountFormState>(props: AccountScreenLayoutProps<State>) {
  const { model, state, hasHeader = true, children } = props;
  const { textTheme, imageTheme } = useDynamicsContext().theme.theme;
  const agreement = (
    <AgreementLine
      isChecked={state.isCheckProtocol}
      onToggle={model._onCheckProtocol}
      onPrivacyPress={model._onPrivacyStatementClick}
      onAgreementPress={model._onUserAgreementClick}
    />
  );
  return (
    <Page hasHeader={hasHeader} footer={agreement} style={styles.content}>
      <View style={[styles.header, !hasHeader && styles.logoTopMargin]}>
        <Image source={imageTheme.navLogoIcon} style={styles.logo} />
        <Text style={[textTheme.dialogTextTitle3, styles.title]}>QIV WATCH</Text>
      </View>
      {children}
      <CommonLoadingView
        show={state.loading}
        loadindText={state.loadingContent}
        textColor={textTheme.textTitle1.color}
        mustFinish
      />
    </Page>
  );
}

const styles = StyleSheet.create({
  content: {
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    gap: 0,
    paddingHorizontal: 24,
    paddingVertical: 8,
  },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 0.05 * WINDOW_HEIGHT },
  // On the smallest phones, the buttons need this space.
  logoTopMargin: { marginTop: 0.2 * Math.max(0, WINDOW_HEIGHT - 540) },
  logo: { width: 32, height: 32 },
  // Moves the title down a little, because the font's letters sit above the middle of the line.
  title: { paddingTop: 5 },
});
