import { useState } from 'react';
import { FlatList, type NativeScrollEvent, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { FootButton } from '../../app/widgets/FootButton';
import { Page } from '../../app/widgets/Page';
import { translated } from '../../i18n/lookup';
import type { ExerciseHistoryItem, ExerciseHistorySection } from '../workoutRecords';
import { CommonSportListSelectView } from './CommonSportListSelectView';
import { type HistoryParams, HomeExerciseHistoryScreen } from './HomeExerciseHistoryScreen';
import { foldedHeight, MonthCard } from './MonthCard';
import { WorkoutRow } from './WorkoutRow';

interface ListItem {
  key: string;
  section: ExerciseHistorySection;
  /** None for the head of the month. */
  row?: ExerciseHistoryItem;
  isFirst?: boolean;
  isLast?: boolean;
}

function itemsOf({ sections, unfolded }: HomeExerciseHistoryScreen['tab']): ListItem[] {
  return sections.flatMap((section): ListItem[] => {
    const rows = unfolded[section.key] ?? [];
    return [
      { key: section.key, section },
      ...rows.map((row, index) => ({
        key: `${section.key} ${row.identifier}`,
        section,
        row,
        isFirst: index === 0,
        isLast: index === rows.length - 1,
      })),
    ];
  });
}

const isNearEnd = ({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent) =>
  contentSize.height - contentOffset.y - layoutMeasurement.height < 0.1 * layoutMeasurement.height;

/** So far a list of folded months can be scrolled, to ask for more of them. */
const SLACK = 30;

export function HomeExerciseHistoryScreenView({ navigation, screenProps }: ScreenInput<HistoryParams>) {
  const [model, state] = useScreenModel(() => new HomeExerciseHistoryScreen(navigation));
  const [height, setHeight] = useState(0);
  const { strings } = screenProps.language;
  const { imageTheme, colorTheme } = screenProps.theme.theme;
  const { tab } = model;
  const monthsHeight = tab.sections.length * foldedHeight;
  return (
    <Page
      isScrolled={false}
      foot={
        <FootButton
          icon={imageTheme.homeStatisticsIcon}
          text={strings('statistics')}
          onPress={model._toStatisScreen}
        />
      }
    >
      <FlatList
        data={itemsOf(tab)}
        // A month may have hundreds: no more than the next screen is drawn ahead.
        initialNumToRender={10}
        windowSize={3}
        showsVerticalScrollIndicator={false}
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => isNearEnd(nativeEvent) && model.loadMore()}
        renderItem={({ item }) =>
          item.row ? (
            <WorkoutRow {...item} row={item.row} onPress={model.openWorkout} />
          ) : (
            <MonthCard
              month={item.section}
              isUnfolded={tab.unfolded[item.key] !== undefined}
              onPress={model.fold}
            />
          )
        }
        contentContainerStyle={tab.isEmpty && styles.empty}
        ListEmptyComponent={
          tab.isEmpty ? (
            <EmptyList picture={imageTheme.flatListSearchEmptyIcon} title={strings('no_data_for_now')} />
          ) : null
        }
        ListFooterComponent={
          monthsHeight > 0 && monthsHeight <= height ? (
            <View style={{ height: height - monthsHeight + SLACK }} />
          ) : null
        }
      />
      <CommonSportListSelectView
        visible={state.showMoreListData}
        sportListData={state.sportKeys}
        onConfirmClick={model.chooseSport}
        onCancelClick={model.closeSports}
      />
      <CommonLoadingView
        show={state.showDownLoading}
        loadindText={strings('loading')}
        indicatorColor={colorTheme.accentColor}
      />
    </Page>
  );
}

HomeExerciseHistoryScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenInput<HistoryParams>): ScreenOptions => ({
  title: translated(navigation.getParam('sportKey', 'all')),
  right: (
    <HeaderButton
      image={screenProps.theme.theme.imageTheme.navMoreIcon}
      label={screenProps.language.strings('common_sports_title')}
      onPress={() => navigation.getParam('editSport')?.()}
    />
  ),
});

const styles = StyleSheet.create({ empty: { flexGrow: 1 } });
