/*
 * Renders the alarm list from the state of an `AlarmListScreen` model and passes taps, swipes and
 * switch changes back to it. Each row shows one alarm and is identified by its position, both as
 * its React key and when a handler looks up the alarm to act on. Since rows skip rendering when
 * their props are equal in content, the handlers go back to the model for the current object.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { useReadingDirection } from '../../../app/context/useReadingDirection';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { FooterButton } from '../../../app/widgets/FooterButton';
import { Page } from '../../../app/widgets/Page';
import { SwipeRow } from '../../../app/widgets/SwipeRow';
import { Switch } from '../../../app/widgets/Switch';
import { Text } from '../../../app/widgets/Text';
import { isDeepEqual } from '../../../platform/isDeepEqual';
import { ClockTime } from '../ClockTime';
import { type AlarmListParams, AlarmListScreen } from './AlarmListScreen';
import type { AlarmListItem } from './alarms';

type Props = ScreenComponentProps<AlarmListParams>;

export function AlarmListScreenView({ navigation, screenProps }: Props) {
  const [model, { alarmDataList, loading }] = useScreenModel(() => new AlarmListScreen(navigation));
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  // This is true both before the watch has answered and when it has no alarms. Below, `onRetry`
  // tells the two apart: it is only offered while there is no list. During loading, the empty view
  // is left out, so that it doesn't claim there are no alarms too early.
  const isEmpty = !alarmDataList?.length;
  const heading = (
    <Text style={[textTheme.flatListItemSectionTitle, styles.heading]}>{strings('alarm_clock_set')}</Text>
  );
  // The page scrolls only when there are alarms. Scrolling also closes a row that was swiped open.
  return (
    <Page
      isScrollable={!isEmpty}
      style={isEmpty && styles.empty}
      onScroll={model.swipeGroup.closeOpenRow}
      footer={
        <FooterButton
          icon={imageTheme.deviceAlarmAddIcon}
          text={strings('New_alarm_clock')}
          onPress={model.addAlarm}
        />
      }
    >
      {heading}
      {isEmpty && !loading && (
        <EmptyList
          image={imageTheme.deviceAlarmEmptyIcon}
          title={strings('noClock')}
          onRetry={alarmDataList ? undefined : model.readAlarms}
        />
      )}
      {alarmDataList?.map((alarm, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the watch identifies its alarms by their position, too
        <AlarmRow key={index} alarm={alarm} index={index} model={model} />
      ))}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

interface AlarmRowProps {
  alarm: AlarmListItem;
  /**
   * Position in the list. The handlers need it to tell identical alarms apart.
   */
  index: number;
  model: AlarmListScreen;
}

/**
 * Shows one alarm. Memoized, because each change creates a new list, and only rows that differ have to be rendered
 * again.
 */
const AlarmRow = memo(function AlarmRow({ alarm, index, model }: AlarmRowProps) {
  // A change of this context renders the row again even if `memo` finds its props equal, so a new
  // theme or language still reaches each row.
  const { theme, language } = useDynamicsContext();
  const { rowTextStyle } = useReadingDirection();
  const detail = alarm.detailTitle.trim();
  /**
   * Returns the alarm at this position of the current list. `alarm` may be from an earlier list, and searching for its
   * content isn't enough, because alarms may be identical.
   */
  const getCurrentAlarm = () => model.state.alarmDataList?.[index] ?? alarm;
  // The handlers call `getCurrentAlarm` on the event, not during rendering. Suppose the second of
  // three alarms is switched: the first and third rows have equal props and aren't rendered again,
  // so their `alarm` still belongs to the earlier list. Looking up index 0 or 2 in the state gives
  // the object that the model has now.
  return (
    <SwipeRow
      itemName={`${alarm.title} ${detail}`}
      swipeGroup={model.swipeGroup}
      isDeleteButtonVisible={language.languageId === 'ar'}
      onPress={() => model.editAlarm(getCurrentAlarm())}
      onDelete={() => model.onDelete(getCurrentAlarm())}
      right={
        <Switch
          accessibilityLabel={`${alarm.title} ${detail}`}
          value={alarm.isOpen}
          onValueChange={(isOpen) => model._onChangeItemValue(getCurrentAlarm(), isOpen)}
        />
      }
    >
      <View style={styles.texts}>
        <ClockTime time={alarm.title} />
        <Text style={[theme.theme.textTheme.flatListItemSectionTitle, rowTextStyle]}>{detail}</Text>
      </View>
    </SwipeRow>
  );
}, isDeepEqual);

// The title is looked up in a function, not stored once, so it uses the language in the
// `screenProps` that are passed in.
AlarmListScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('alarm_clock'),
});

const styles = StyleSheet.create({
  /** Keeps the heading in place when the first alarm appears. */
  empty: { paddingTop: 16 },
  heading: { marginHorizontal: 40 },
  texts: { flex: 1, gap: 4 },
});
