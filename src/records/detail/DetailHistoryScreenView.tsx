/*
 * Shows one workout without a map. The card with the figures is filled at once from the row that
 * the list passed on, while the heart rate views get no detail until the cloud has answered. After
 * a failure, TryAgain replaces both of them; its retry runs the model's load, which clears
 * hasFailed and so brings them back while the request runs.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { TryAgain } from '../TryAgain';
import type { WorkoutDetailParams } from '../workoutRecords';
import { DetailHistoryScreen } from './DetailHistoryScreen';
import { detailHeader } from './detailHeader';
import { HeartRateCard } from './HeartRateCard';
import { SportDetailCardView } from './SportDetailCardView';
import { SportDetailHeartRateIntervalView } from './SportDetailHeartRateIntervalView';

export function DetailHistoryScreenView({ navigation }: ScreenInput<WorkoutDetailParams>) {
  const [model, { workout, detail, hasFailed }] = useScreenModel(() => new DetailHistoryScreen(navigation));
  const user = navigation.params.loginInfo?.userVO;
  return (
    <Page>
      <SportDetailCardView
        headUrl={user?.headUrl}
        nickName={user?.nickName}
        exerciseHistoryData={[workout]}
      />
      {hasFailed ? (
        <TryAgain onRetry={model.load} />
      ) : (
        <>
          <HeartRateCard detail={detail} />
          <SportDetailHeartRateIntervalView detail={detail} pid={ConnectDevicePresence.getInstance().pid} />
        </>
      )}
    </Page>
  );
}

// The spread comes first, so that animated stays false whatever detailHeader returns.
DetailHistoryScreenView.navigationOptions = (input: ScreenInput<WorkoutDetailParams>) => ({
  ...detailHeader(input),
  animated: false,
});
