import type { ReactNode } from 'react';
import { Image, ScrollView, StatusBar, StyleSheet, View } from 'react-native';
import { type Edge, SafeAreaView } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../app/context/dynamics';
import { CommonLoadingView } from '../app/widgets/CommonLoadingView';
import { Text } from '../app/widgets/Text';
import { height } from '../platform/windowSize';
import type { AccountForm, AccountFormState } from './AccountForm';
import { AgreementLine } from './AgreementLine';

interface AccountPageProps<State extends AccountFormState> {
  model: AccountForm<State>;
  state: State;
  hasHeader?: boolean;
  /** See `AgreementLine`. */
  verbLast?: readonly string[];
  children: ReactNode;
}

/** The sheet of paper for the account forms: the app's name above, the agreement at the foot. */
export function AccountPage<State extends AccountFormState>(props: AccountPageProps<State>) {
  const { model, state, hasHeader = true, verbLast = ['hi'], children } = props;
  const { colorTheme, textTheme, imageTheme, statusBarTheme } = useDynamicsContext().theme.theme;
  const edges: Edge[] = ['left', 'right', 'bottom'];
  return (
    <SafeAreaView
      edges={hasHeader ? edges : ['top', ...edges]}
      style={[styles.page, { backgroundColor: colorTheme.backGroundColor }]}
    >
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarTheme} />
      <ScrollView
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.content}
      >
        <View style={[styles.name, !hasHeader && styles.withoutHeader]}>
          <Image source={imageTheme.navLogoIcon} style={styles.logo} />
          <Text style={[textTheme.dialogTextTitle3, styles.title]}>QIV WATCH</Text>
        </View>
        {children}
      </ScrollView>
      <AgreementLine
        isChecked={state.isCheckProtocol}
        onCheck={model._onCheckProtocol}
        onPrivacy={model._onPrivacyStatementClick}
        onAgreement={model._onUserAgreementClick}
        verbLast={verbLast}
      />
      <CommonLoadingView
        show={state.loading}
        loadindText={state.loadingContent}
        indicatorColor={colorTheme.accentColor}
        textColor={textTheme.textTitle1.color}
      />
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { width: '100%', maxWidth: 480, alignSelf: 'center', paddingHorizontal: 24, paddingVertical: 8 },
  name: { flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 0.05 * height },
  withoutHeader: { marginTop: 0.07 * height },
  logo: { width: 32, height: 32 },
  // The letters stand high in their line.
  title: { paddingTop: 5 },
});
