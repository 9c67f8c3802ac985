/*
 * Connects `SleepSettingScreen` to its widgets. A row shows the goal and opens a sheet with two
 * wheels, whose selection goes back to the model. The model's state decides whether the sheet and
 * the loading view are visible.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { NO_VALUE } from '../Headline';
import { getSleepGoalWheels } from './getSleepGoalWheels';
import { type SleepSettingParams, SleepSettingScreen } from './SleepSettingScreen';

/**
 * Sets the wheels while the watch's goal is unknown. The row doesn't show it as the goal, but
 * `NO_VALUE`.
 */
const defaultGoalMinutes = 8 * 60;

export function SleepSettingScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<SleepSettingParams>) {
  const [model, state] = useScreenModel(() => new SleepSettingScreen(navigation));
  const { strings } = screenProps.language;
  const { goalMinutes, isShowDialog, showLoading } = state;
  const [hourUnit, minuteUnit] = [strings('unit_hour'), strings('minute')];
  // The wheels' initial values also form the row's text, so 465 minutes appear as 7 and 45 in both
  // places.
  const { hours, minutes } = getSleepGoalWheels(goalMinutes ?? defaultGoalMinutes);
  // `_onConfirmClick` expects the hours before the minutes, and the wheels stand in the same
  // order.
  return (
    <Page>
      <ListCard heading={strings('total_sleep_duration')}>
        <ListRow
          title={strings('target')}
          value={
            goalMinutes === undefined
              ? NO_VALUE
              : `${hours.initialValue} ${hourUnit} ${minutes.initialValue} ${minuteUnit}`
          }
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
      <CommonLoadingView show={showLoading} />
    </Page>
  );
}

SleepSettingScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('settings'),
});
