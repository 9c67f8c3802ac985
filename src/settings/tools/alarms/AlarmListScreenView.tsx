import { StyleSheet, View } from 'react-native';
import { useReadingDirection } from '../../../app/context/useReadingDirection';
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../../app/widgets/EmptyList';
import { FootButton } from '../../../app/widgets/FootButton';
import { Page } from '../../../app/widgets/Page';
import { SwipeRow } from '../../../app/widgets/SwipeRow';
import { Switch } from '../../../app/widgets/Switch';
import { Text } from '../../../app/widgets/Text';
import { ClockTime } from '../ClockTime';
import { type AlarmListParams, AlarmListScreen } from './AlarmListScreen';

type Input = ScreenInput<AlarmListParams>;

export function AlarmListScreenView({ navigation, screenProps }: Input) {
  const [model, { alarmDataList, loading }] = useScreenModel(() => new AlarmListScreen(navigation));
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings, languageId } = screenProps.language;
  const { lineStyle } = useReadingDirection();
  const isEmpty = !alarmDataList?.length;
  const heading = (
    <Text style={[textTheme.flatListItemSectionTitle, styles.heading]}>{strings('alarm_clock_set')}</Text>
  );
  return (
    <Page
      isScrolled={!isEmpty}
      style={isEmpty && styles.empty}
      onScroll={model.rows.close}
      foot={
        <FootButton
          icon={imageTheme.deviceAlarmAddIcon}
          text={strings('New_alarm_clock')}
          onPress={model.add}
        />
      }
    >
      {heading}
      {isEmpty && !loading && (
        <EmptyList
          picture={imageTheme.deviceAlarmEmptyIcon}
          title={strings(alarmDataList ? 'noClock' : 'sync_alarm_fail')}
        />
      )}
      {alarmDataList?.map((alarm, index) => (
        <SwipeRow
          // biome-ignore lint/suspicious/noArrayIndexKey: the watch tells its alarms apart by their places, too
          key={index}
          name={`${alarm.title} ${alarm.detailTitle.trim()}`}
          rows={model.rows}
          isPlain={languageId === 'ar'}
          onPress={() => model.edit(alarm)}
          onDelete={() => model.onDelete(alarm)}
          right={
            <Switch
              accessibilityLabel={`${alarm.title} ${alarm.detailTitle.trim()}`}
              value={alarm.isOpen}
              onValueChange={(isOpen) => model._onChangeItemValue(alarm, isOpen)}
            />
          }
        >
          <View style={styles.texts}>
            <ClockTime time={alarm.title} />
            <Text style={[textTheme.flatListItemSectionTitle, lineStyle]}>{alarm.detailTitle.trim()}</Text>
          </View>
        </SwipeRow>
      ))}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

AlarmListScreenView.navigationOptions = ({ screenProps }: Input): ScreenOptions => ({
  title: screenProps.language.strings('alarm_clock'),
});

const styles = StyleSheet.create({
  /** The heading stays where it is when the first alarm comes. */
  empty: { paddingTop: 16 },
  heading: { marginHorizontal: 40 },
  texts: { flex: 1, gap: 4 },
});
