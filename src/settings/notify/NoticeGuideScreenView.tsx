/*
 * Lets the user pick features on three cards and then asks for access with the button in the
 * footer. The selection lives in the model, so a tap on a card goes through `toggleItem` and comes
 * back in `state`. With nothing selected, the button just closes the screen; otherwise it leads to
 * the system settings. If access is still not given on return, the dialog appears: its left button
 * closes the screen, its right one opens the settings again.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import type { ThemeImageKey } from '../../app/theme/imageTheme';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { FooterButton } from '../../app/widgets/FooterButton';
import { ListCard } from '../../app/widgets/ListCard';
import { OptionRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import type { TranslationKey } from '../../i18n/registers';
import { type GuideItem, type NoticeGuideParams, NoticeGuideScreen } from './NoticeGuideScreen';

/**
 * The cards appear in this order. The type doesn't force every `GuideItem` to be listed: the model
 * starts with all three selected, so one left out here would stay selected with no card to clear
 * it.
 */
const guideItems: readonly (readonly [
  GuideItem,
  ThemeImageKey,
  title: TranslationKey,
  content: TranslationKey,
])[] = [
  ['calls', 'devicePhoneCallIcon', 'incall_remind', 'callContent'],
  ['messages', 'devicePhoneMsgIcon', 'notice_remind', 'msgContent'],
  ['music', 'devicePhoneMusicIcon', 'musicControl', 'musicContent'],
];

/** Together with the button's margin, this leaves 48 below the button. */
const BUTTON_BOTTOM_PADDING = 36;

export function NoticeGuideScreenView({ navigation, screenProps }: ScreenComponentProps<NoticeGuideParams>) {
  const [model, state] = useScreenModel(() => new NoticeGuideScreen(navigation));
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  // The footer padding is what the inset leaves of `BUTTON_BOTTOM_PADDING`: an inset of 0 gives
  // 36, 20 gives 16, and 40 gives 0, because a negative result is cut off.
  const { bottom } = useSafeAreaInsets();
  return (
    <Page
      hasHeader={false}
      footer={
        <View style={{ paddingBottom: Math.max(0, BUTTON_BOTTOM_PADDING - bottom) }}>
          <FooterButton text={strings('getAccess')} onPress={() => void model.requestNotificationAccess()} />
        </View>
      }
    >
      <View style={styles.header}>
        <Text accessibilityRole="header" style={textTheme.guideAccessTitle}>
          {strings('getAccess')}
        </Text>
        <Text style={textTheme.guideAccessTipTitle}>{strings('getAccessTip')}</Text>
      </View>
      {guideItems.map(([item, icon, title, content]) => (
        <ListCard key={item}>
          <OptionRow
            isMultiSelect
            isRound
            icon={imageTheme[icon]}
            title={strings(title)}
            subtitle={strings(content)}
            isSelected={state.selectedItems.includes(item)}
            onPress={() => model.toggleItem(item)}
          />
        </ListCard>
      ))}
      <CommonDialog
        show={state.showNoticeModal}
        content={strings('noticeGuideTip')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeWithoutAccess}
        rightButFunc={model.retry}
      />
    </Page>
  );
}

// Goes with `hasHeader={false}` on the page, which draws its own title and marks it as a header
// for screen readers.
NoticeGuideScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

const styles = StyleSheet.create({ header: { marginHorizontal: 24, marginTop: 24, gap: 8 } });
