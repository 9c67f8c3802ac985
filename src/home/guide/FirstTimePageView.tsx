/*
 * Draws the frame around one page of the guide: skip button, title, hint, page body, error text
 * and the bottom buttons. The caller owns the page number, while the entered values live in a
 * model created here, so they outlast the switch from one body to the next. Each body gets the
 * values and the model, and writes its changes back into that model. The button handlers then pass
 * the values on to the caller.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import { BottomDoubleButton } from '../../app/widgets/BottomDoubleButton';
import { Text } from '../../app/widgets/Text';
import { BirthdayPage } from './BirthdayPage';
import { FirstTimePage } from './FirstTimePage';
import { GenderPage } from './GenderPage';
import { HeightPage } from './HeightPage';
import type { SelectInfoData } from './selectInfoData';
import { UnitPage } from './UnitPage';
import { WeightPage } from './WeightPage';

interface FirstTimePageViewProps {
  /** Index of the page, 0 to 4. */
  page: number;
  /**
   * Gets the values as they stand on the current page, without validation.
   */
  onSkipClick: (values: SelectInfoData) => void;
  onLastClick: () => void;
  /** Called without values on the first page. */
  onNextClick: (values?: SelectInfoData) => void;
}

/**
 * The order is the order of the guide. An index here is the page number, so moving an entry also
 * affects the height check in FirstTimePage and the last page index in ProfileGuide.
 */
const pages = [
  { title: 'unitSettings', Body: UnitPage },
  { title: 'firstTime_page_birth', Body: BirthdayPage },
  { title: 'firstTime_page_gender', Body: GenderPage },
  { title: 'firstTime_page_height', Body: HeightPage },
  { title: 'firstTime_page_weight', Body: WeightPage },
] as const;

export function FirstTimePageView({ page, onSkipClick, onLastClick, onNextClick }: FirstTimePageViewProps) {
  // The model belongs to this frame and not to a page body, so going back shows what was entered
  // before.
  const [model, { selectInfoData, errorText }] = useScreenModel(() => new FirstTimePage());
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  const { top, bottom } = useSafeAreaInsets();
  // biome-ignore lint/correctness/useExhaustiveDependencies: clear the error when the page changes
  useEffect(() => model.clearError(), [model, page]);
  // An index outside 0 to 4 gives undefined, and nothing is drawn. This return has to stay below
  // the hooks, because React needs the same hooks in the same order on each render.
  const currentPage = pages[page];
  if (!currentPage) return null;

  const isFirst = page === 0;
  const isLast = page === pages.length - 1;
  const onConfirm = () => {
    // The unit page has nothing to validate and passes no values. On the other pages, a failed
    // validation sets the error text and the guide stays where it is.
    if (isFirst) onNextClick();
    else if (model.validatePage(page)) onNextClick(selectInfoData);
  };
  return (
    <View
      style={[
        styles.page,
        { backgroundColor: colorTheme.backGroundColor, paddingTop: top, paddingBottom: bottom + 24 },
      ]}
    >
      <Pressable accessibilityRole="button" onPress={() => onSkipClick(selectInfoData)} style={styles.skip}>
        <Text style={textTheme.textTitle15}>{strings('firstTime_page_skip')}</Text>
      </Pressable>
      <Text style={[textTheme.dialogTextTitle3, styles.title]}>{strings(currentPage.title)}</Text>
      {!isFirst && (
        <Text style={[textTheme.describeSubTitle, styles.hint]}>{strings('firstTime_page_checkData')}</Text>
      )}
      <View style={styles.body}>
        <currentPage.Body values={selectInfoData} model={model} />
      </View>
      <Text style={[textTheme.dialogTextTitle7, styles.error]}>{errorText}</Text>
      <BottomDoubleButton
        isSingle={isFirst}
        cancelText={strings('last')}
        confirmText={strings(isLast ? 'finish_done' : 'next')}
        onErrorBlock={onLastClick}
        onSuccessBlock={onConfirm}
      />
    </View>
  );
}

/**
 * The error text keeps a height of at least 36 even when empty, so a short message doesn't push
 * the page body up.
 */
const styles = StyleSheet.create({
  page: { flex: 1, width: '100%' },
  skip: { alignSelf: 'flex-end', padding: 16, marginRight: 8 },
  title: { marginHorizontal: 24, lineHeight: 38, textTransform: 'uppercase' },
  hint: { marginHorizontal: 24, marginTop: 8 },
  // On the smallest phones, the wheels are higher than the space for them, so their ends are hidden.
  body: { flex: 1, paddingHorizontal: 20, justifyContent: 'center', overflow: 'hidden' },
  error: { minHeight: 36, textAlign: 'center' },
});
