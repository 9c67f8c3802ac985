/*
 * Renders the quick replies as rows that can be swiped, with a button for adding one in the
 * footer. The QuickReplyScreen model is created from the navigation object and supplies the state;
 * taps, deletions and retries go straight to its methods. The rows share the model's swipe group,
 * which scrolling and adding use to close the open row.
 */
import { Image, StyleSheet } from 'react-native';
import { useReadingDirection } from '../../app/context/useReadingDirection';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { FooterButton } from '../../app/widgets/FooterButton';
import { Page } from '../../app/widgets/Page';
import { SwipeRow } from '../../app/widgets/SwipeRow';
import { Text } from '../../app/widgets/Text';
import { type QuickReplyParams, QuickReplyScreen } from './QuickReplyScreen';

type Props = ScreenComponentProps<QuickReplyParams>;

export function QuickReplyScreenView({ navigation, screenProps }: Props) {
  const [model, { replyDataList, loading }] = useScreenModel(() => new QuickReplyScreen(navigation));
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings, languageId } = screenProps.language;
  const { rowTextStyle } = useReadingDirection();
  // In Arabic, the rows get a visible delete button. They then have no arrow, and their text isn't
  // limited to two lines.
  const isDeleteButtonVisible = languageId === 'ar';
  // True for an empty list as well as for one that hasn't been read. The two differ below: a retry
  // is offered only while `replyDataList` is undefined, as an empty list is a valid response.
  const isEmpty = !replyDataList?.length;
  return (
    <Page
      isScrollable={!isEmpty}
      onScroll={model.swipeGroup.closeOpenRow}
      footer={
        <FooterButton
          icon={imageTheme.butAddIcon}
          text={strings('add_quick_reply')}
          onPress={model.addReply}
        />
      }
    >
      {isEmpty && !loading && (
        <EmptyList
          image={imageTheme.quickReplyEmptyIcon}
          title={strings('quick_reply_empty').toUpperCase()}
          onRetry={replyDataList ? undefined : model.readReplies}
        />
      )}
      {replyDataList?.map((reply) => (
        <SwipeRow
          key={reply.id}
          itemName={reply.replyMsg}
          swipeGroup={model.swipeGroup}
          isDeleteButtonVisible={isDeleteButtonVisible}
          onPress={() => model.editReply(reply)}
          onDelete={() => model.onDelete(reply)}
        >
          <Text
            numberOfLines={isDeleteButtonVisible ? undefined : 2}
            style={[textTheme.flatListItemTitle, styles.text, rowTextStyle]}
          >
            {reply.replyMsg}
          </Text>
          {!isDeleteButtonVisible && (
            <Image source={imageTheme.flatListItemRightExpandIcon} style={styles.arrow} />
          )}
        </SwipeRow>
      ))}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

// The title depends on `screenProps` alone, so it is available without the model.
QuickReplyScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('quick_reply').toUpperCase(),
});

/**
 * The text takes the width that the arrow leaves, which keeps the arrows aligned at the end of the
 * rows.
 */
const styles = StyleSheet.create({ text: { flex: 1 }, arrow: { width: 24, height: 24 } });
