/*
 * Shows the daily goals as cards and opens a wheel to change one. The view keeps no state of its
 * own: it renders the rows, the selected row and the loading flags of `DailyTargetScreen`, and
 * passes taps back to it. A tap on a card selects its row, which makes the wheel visible, and
 * confirming hands the chosen text to `changeGoal`. That method finds the goal through the
 * selected row, so the row must still be selected at that moment.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { leftAligned } from '../../app/theme/digits';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { type DailyTargetParams, DailyTargetScreen } from './DailyTargetScreen';
import { type DailyTargetRow, getGoalOptions } from './goalRows';

type Props = ScreenComponentProps<DailyTargetParams>;

export function DailyTargetScreenView({ navigation, screenProps }: Props) {
  const [model, { rows, selectedRow, isLoading, hasFailed }] = useScreenModel(
    () => new DailyTargetScreen(navigation),
  );
  const { strings } = screenProps.language;
  const { imageTheme, textTheme } = screenProps.theme.theme;
  // `hasExistingValue` is false only for a selected goal with an empty text, which is one that
  // couldn't be decrypted. The wheel sheet stays rendered while no goal is selected, so its title
  // and wheels must cope with an undefined row.
  return (
    <Page>
      <Text style={[textTheme.flatListItemSectionTitle, styles.heading, leftAligned]}>
        {strings('daily_goal')}
      </Text>
      {hasFailed && (
        <EmptyList
          image={imageTheme.mineTargetIcon}
          title=""
          onRetry={() => void model._onQueryUserInfoData()}
        />
      )}
      {rows.map((row) => (
        <GoalCard key={row.goalKey} row={row} onPress={() => model._onItemClick(row)} />
      ))}
      <WheelSheet
        visible={selectedRow !== undefined}
        hasExistingValue={selectedRow?.value !== ''}
        title={selectedRow?.title}
        wheels={selectedRow ? [createWheel(selectedRow, model)] : []}
        hasRuler
        onConfirm={model.changeGoal}
        onCancel={model.closeWheel}
      />
      <CommonLoadingView show={isLoading} loadindText={strings('loading')} />
    </Page>
  );
}

DailyTargetScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('daily_target'),
});

/**
 * Builds the wheel in the user's current length unit. A distance of '6.4' km, which the cloud may
 * contain, starts the wheel at 6, and '3.0' starts it at 3. Other goals pass their text on as it
 * is, such as '5,000'.
 */
function createWheel({ goalKey, value, unit }: DailyTargetRow, { lengthUnit }: DailyTargetScreen) {
  // The wheel only has whole numbers for the distance.
  const initialValue = goalKey === 'distance' ? Math.trunc(Number(value)) : value;
  return { rows: getGoalOptions(goalKey, lengthUnit), initialValue, unit };
}

/**
 * An empty value means that the goal couldn't be decrypted, and appears as '--'. The card can
 * still be tapped, so the user can replace such a goal.
 */
function GoalCard({ row, onPress }: { row: DailyTargetRow; onPress: () => void }) {
  const { colorTheme, textTheme, imageTheme } = useDynamicsContext().theme.theme;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: colorTheme.flatListItemBackGroundColor },
        pressed && styles.pressed,
      ]}
    >
      <Text style={[textTheme.flatListItemTitle, leftAligned]}>{row.title}</Text>
      <View style={[styles.divider, { backgroundColor: colorTheme.flatListItemDividerColor }]} />
      <View style={styles.goal}>
        <Text style={textTheme.flatListItemSubTargetTitle}>{row.value || '--'}</Text>
        <Text style={[textTheme.flatListItemSubUnitTitle, styles.unit, leftAligned]}>{row.unit}</Text>
        <Image source={imageTheme.flatListItemRightSettingIcon} style={styles.icon} />
      </View>
    </Pressable>
  );
}

/**
 * `unit` takes the remaining width and so pushes the icon to the end of the row. The icon centres
 * itself, because the row aligns its texts by their baseline.
 */
const styles = StyleSheet.create({
  heading: { marginHorizontal: 40 },
  card: { marginHorizontal: 20, padding: 20, borderRadius: 20, gap: 12 },
  divider: { height: 1 },
  goal: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  unit: { flex: 1 },
  icon: { width: 24, height: 24, alignSelf: 'center' },
  pressed: { opacity: 0.6 },
});
