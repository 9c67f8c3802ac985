import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { NO_VALUE } from '../Headline';
import { type SleepSettingParams, SleepSettingScreen } from './SleepSettingScreen';
import { sleepGoalRows } from './sleepGoal';

const usualGoal = 8 * 60;

export function SleepSettingScreenView({ navigation, screenProps }: ScreenInput<SleepSettingParams>) {
  const [model, state] = useScreenModel(() => new SleepSettingScreen(navigation));
  const { strings } = screenProps.language;
  const { goal, isShowDialog, showLoading } = state;
  const [hourUnit, minuteUnit] = [strings('unit_hour'), strings('minute')];
  const { hours, minutes } = sleepGoalRows(goal ?? usualGoal);
  return (
    <Page>
      <ListCard heading={strings('total_sleep_duration')}>
        <ListRow
          title={strings('target')}
          value={goal === undefined ? NO_VALUE : `${hours.start} ${hourUnit} ${minutes.start} ${minuteUnit}`}
          onPress={model._onSettingButtonClick}
        />
      </ListCard>
      <WheelSheet
        visible={isShowDialog}
        title={strings('target')}
        wheels={[
          { ...hours, unit: hourUnit },
          { ...minutes, unit: minuteUnit },
        ]}
        onConfirm={model._onConfirmClick}
        onCancel={model.closeDialog}
      />
      <CommonLoadingView show={showLoading} indicatorColor={screenProps.theme.theme.colorTheme.accentColor} />
    </Page>
  );
}

SleepSettingScreenView.navigationOptions = ({ screenProps }: ScreenInput): ScreenOptions => ({
  title: screenProps.language.strings('settings'),
});
