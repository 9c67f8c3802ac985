/*
 * Lays out the tab with the user's picture and name, the button for the daily goals and two cards
 * of rows. It holds no data of its own: a MineScreen model supplies the state to draw, and touches
 * go back to that model's methods, whose state changes draw the page again. Texts and pictures
 * come from screenProps, so they follow the current language and theme. The whole page lies inside
 * one Pressable, which makes taps on empty places count as well. LogFileSheet comes last, beside
 * the page's content, and gets its file names from the same state.
 */
import { Image, Pressable, StatusBar, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { phone } from '../../platform/phone';
import { Avatar } from '../person/Avatar';
import { LogFileSheet } from './LogFileSheet';
import { MineScreen } from './MineScreen';

/**
 * The outer Pressable is kept out of the focus order and isn't an accessibility element, because
 * otherwise a screen reader could treat the whole page as one button and hide the rows. The
 * buttons inside handle their own touches, so pressing one doesn't also run onBackgroundTap. On
 * the picture, a touch released before 3000 ms still opens the user's info; a longer one shows the
 * log files instead.
 */
export function MineScreenView({ navigation, screenProps }: ScreenComponentProps) {
  // Many handlers are passed on without their object, such as model.openSettings, so these methods
  // must keep working when they are called without the model in front.
  const [model, state] = useScreenModel(() => new MineScreen(navigation));
  const { strings } = screenProps.language;
  const { colorTheme, imageTheme, textTheme, statusBarTheme } = screenProps.theme.theme;
  // Without a value, the update row says that the installed version is the latest. With '9.0.1',
  // its subtitle ends in 'V9.0.1', while the installed version stays visible as the row's value.
  const { newVersion } = state;
  return (
    <Pressable tabIndex={-1} accessible={false} onPress={model.onBackgroundTap} style={styles.page}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarTheme} />
      <Page isTab hasHeader={false}>
        <View style={styles.header}>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={strings('mine_info')}
            delayLongPress={3000}
            onPress={model.openUserInfo}
            onLongPress={() => void model.showLogFiles()}
          >
            <Avatar url={state.headImage} size={72} />
          </Pressable>
          <Text numberOfLines={1} style={[textTheme.userNameTitle, styles.name]}>
            {state.nickName || state.email}
          </Text>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={strings('settings')}
            hitSlop={10}
            onPress={model.openSettings}
          >
            <Image source={imageTheme.flatListItemRightSettingIcon} style={styles.icon} />
          </Pressable>
        </View>

        <Pressable
          accessibilityRole="button"
          onPress={() => void model.openDailyTargets()}
          style={({ pressed }) => [
            styles.target,
            { backgroundColor: colorTheme.accentColor },
            pressed && styles.pressed,
          ]}
        >
          <Image source={imageTheme.mineTargetIcon} style={styles.icon} />
          <Text style={textTheme.buttonTitle}>{strings('daily_target')}</Text>
        </Pressable>
        <ListCard>
          {!state.isHiddenLog && (
            <ListRow
              title={strings('upload_log')}
              icon={imageTheme.mineLogUploadIcon}
              onPress={model.openLogUpload}
            />
          )}
          <ListRow
            title={strings('common_problem')}
            icon={imageTheme.mineFAQIcon}
            onPress={model.openArticles}
          />
          {phone.os === 'android' && (
            <ListRow
              title={strings('permissionMagement')}
              icon={imageTheme.minePermissionIcon}
              onPress={model.openPermissions}
            />
          )}
          <ListRow
            title={strings('check_updates')}
            subtitle={
              newVersion ? `${strings('new_version_update')}: V${newVersion}` : strings('islatest_version')
            }
            value={`V${state.version}`}
            rightElement={null}
            onPress={model.openAppStore}
          />
          <ListRow
            title={strings('feedback_and_suggestions')}
            icon={imageTheme.mineFeedbackIcon}
            onPress={model.openFeedback}
          />
        </ListCard>
        <ListCard>
          <ListRow
            title={strings('contact_us')}
            icon={imageTheme.mineContactUsIcon}
            onPress={model.openContactPage}
          />
        </ListCard>
      </Page>
      <LogFileSheet
        fileNames={state.logFileNames}
        onSelect={model.exportLogFile}
        onClose={model.closeLogFiles}
      />
    </Pressable>
  );
}

// The title depends on the language, so it is computed from screenProps instead of being a
// constant. The header is switched off here and in Page alike; the two settings belong together.
MineScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('mine_tab'),
  header: false,
});

/**
 * The name takes the width that the picture and the settings icon leave, so a long one is cut off
 * after one line instead of pushing the icon out. That icon is 24 wide, and its hitSlop of 10 on
 * each side makes 44 that can be touched. The page's cursor setting matters on the web, where a
 * Pressable would show a hand everywhere.
 */
const styles = StyleSheet.create({
  page: { flex: 1, cursor: 'auto' },
  header: { marginHorizontal: 20, flexDirection: 'row', alignItems: 'center', gap: 16 },
  name: { flex: 1 },
  target: {
    minHeight: 64,
    marginHorizontal: 20,
    paddingHorizontal: 20,
    borderRadius: 20,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  icon: { width: 24, height: 24 },
  pressed: { opacity: 0.6 },
});
