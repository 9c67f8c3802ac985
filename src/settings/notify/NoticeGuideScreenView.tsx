import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import type { PictureSlot } from '../../app/theme/imageTheme';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { FootButton } from '../../app/widgets/FootButton';
import { ListCard } from '../../app/widgets/ListCard';
import { ChoiceRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import type { TranslationKey } from '../../i18n/registers';
import { type GuideItem, type NoticeGuideParams, NoticeGuideScreen } from './NoticeGuideScreen';

const items: readonly (readonly [GuideItem, PictureSlot, title: TranslationKey, content: TranslationKey])[] =
  [
    ['calls', 'devicePhoneCallIcon', 'incall_remind', 'callContent'],
    ['messages', 'devicePhoneMsgIcon', 'notice_remind', 'msgContent'],
    ['music', 'devicePhoneMusicIcon', 'musicControl', 'musicContent'],
  ];

/** With the button's own margin it stands 48 above the phone's edge. */
const BELOW_BUTTON = 36;

export function NoticeGuideScreenView({ navigation, screenProps }: ScreenInput<NoticeGuideParams>) {
  const [model, state] = useScreenModel(() => new NoticeGuideScreen(navigation));
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  const { bottom } = useSafeAreaInsets();
  return (
    <Page
      hasHeader={false}
      foot={
        <View style={{ paddingBottom: Math.max(0, BELOW_BUTTON - bottom) }}>
          <FootButton text={strings('getAccess')} onPress={() => void model.getAccess()} />
        </View>
      }
    >
      <View style={styles.head}>
        <Text accessibilityRole="header" style={textTheme.guideAccessTitle}>
          {strings('getAccess')}
        </Text>
        <Text style={textTheme.guideAccessTipTitle}>{strings('getAccessTip')}</Text>
      </View>
      {items.map(([item, icon, title, content]) => (
        <ListCard key={item}>
          <ChoiceRow
            isOneOfSeveral
            isRound
            icon={imageTheme[icon]}
            title={strings(title)}
            subtitle={strings(content)}
            isChosen={state.wanted.includes(item)}
            onPress={() => model.toggleItem(item)}
          />
        </ListCard>
      ))}
      <CommonDialog
        show={state.showNoticeModal}
        content={strings('noticeGuideTip')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.goWithout}
        rightButFunc={model.tryAgain}
      />
    </Page>
  );
}

NoticeGuideScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

const styles = StyleSheet.create({ head: { marginHorizontal: 24, marginTop: 24, gap: 8 } });
