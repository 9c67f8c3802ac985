import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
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
import { isDeepEqual } from '../../../platform/isDeepEqual';
import { ClockTime } from '../ClockTime';
import { type AlarmListParams, AlarmListScreen } from './AlarmListScreen';
import type { AlarmListItem } from './alarms';

type Input = ScreenInput<AlarmListParams>;

export function AlarmListScreenView({ navigation, screenProps }: Input) {
  const [model, { alarmDataList, loading }] = useScreenModel(() => new AlarmListScreen(navigation));
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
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
          title={strings('noClock')}
          onRetry={alarmDataList ? undefined : model.read}
        />
      )}
      {alarmDataList?.map((alarm, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the watch tells its alarms apart by their places, too
        <AlarmRow key={index} alarm={alarm} place={index} model={model} />
      ))}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

interface AlarmRowProps {
  alarm: AlarmListItem;
  place: number;
  model: AlarmListScreen;
}

/** Of a list that comes anew with each change, only the rows that differ are drawn. */
const AlarmRow = memo(function AlarmRow({ alarm, place, model }: AlarmRowProps) {
  const { theme, language } = useDynamicsContext();
  const { lineStyle } = useReadingDirection();
  const detail = alarm.detailTitle.trim();
  /** As the newest list has it: another alarm may say the same. */
  const newest = () => model.state.alarmDataList?.[place] ?? alarm;
  return (
    <SwipeRow
      name={`${alarm.title} ${detail}`}
      rows={model.rows}
      isPlain={language.languageId === 'ar'}
      onPress={() => model.edit(newest())}
      onDelete={() => model.onDelete(newest())}
      right={
        <Switch
          accessibilityLabel={`${alarm.title} ${detail}`}
          value={alarm.isOpen}
          onValueChange={(isOpen) => model._onChangeItemValue(newest(), isOpen)}
        />
      }
    >
      <View style={styles.texts}>
        <ClockTime time={alarm.title} />
        <Text style={[theme.theme.textTheme.flatListItemSectionTitle, lineStyle]}>{detail}</Text>
      </View>
    </SwipeRow>
  );
}, isDeepEqual);

AlarmListScreenView.navigationOptions = ({ screenProps }: Input): ScreenOptions => ({
  title: screenProps.language.strings('alarm_clock'),
});

const styles = StyleSheet.create({
  /** The heading stays where it is when the first alarm comes. */
  empty: { paddingTop: 16 },
  heading: { marginHorizontal: 40 },
  texts: { flex: 1, gap: 4 },
});
