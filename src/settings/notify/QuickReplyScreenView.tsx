import { Image, StyleSheet } from 'react-native';
import { useReadingDirection } from '../../app/context/useReadingDirection';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { FootButton } from '../../app/widgets/FootButton';
import { Page } from '../../app/widgets/Page';
import { SwipeRow } from '../../app/widgets/SwipeRow';
import { Text } from '../../app/widgets/Text';
import { type QuickReplyParams, QuickReplyScreen } from './QuickReplyScreen';

type Input = ScreenInput<QuickReplyParams>;

export function QuickReplyScreenView({ navigation, screenProps }: Input) {
  const [model, { replyDataList, loading }] = useScreenModel(() => new QuickReplyScreen(navigation));
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings, languageId } = screenProps.language;
  const { lineStyle } = useReadingDirection();
  const isPlain = languageId === 'ar';
  const isEmpty = !replyDataList?.length;
  return (
    <Page
      isScrolled={!isEmpty}
      onScroll={model.rows.close}
      foot={<FootButton icon={imageTheme.butAddIcon} text={strings('add_quick_reply')} onPress={model.add} />}
    >
      {isEmpty && !loading && (
        <EmptyList
          picture={imageTheme.quickReplyEmptyIcon}
          title={strings('quick_reply_empty').toUpperCase()}
          onRetry={replyDataList ? undefined : model.read}
        />
      )}
      {replyDataList?.map((reply) => (
        <SwipeRow
          key={reply.id}
          name={reply.replyMsg}
          rows={model.rows}
          isPlain={isPlain}
          onPress={() => model.edit(reply)}
          onDelete={() => model.onDelete(reply)}
        >
          <Text
            numberOfLines={isPlain ? undefined : 2}
            style={[textTheme.flatListItemTitle, styles.text, lineStyle]}
          >
            {reply.replyMsg}
          </Text>
          {!isPlain && <Image source={imageTheme.flatListItemRightExpandIcon} style={styles.arrow} />}
        </SwipeRow>
      ))}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

QuickReplyScreenView.navigationOptions = ({ screenProps }: Input): ScreenOptions => ({
  title: screenProps.language.strings('quick_reply').toUpperCase(),
});

const styles = StyleSheet.create({ text: { flex: 1 }, arrow: { width: 24, height: 24 } });
