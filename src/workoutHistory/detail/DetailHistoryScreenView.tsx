/*
 * Draws one workout from the state of its `DetailHistoryScreen` model. The summary card has the
 * list's values from the first render, while the two cards below get an undefined `detail` until
 * the cloud has responded. After a failure, a retry message replaces those two cards; a tap clears
 * the failure, which brings them back while the request runs again.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { RetryMessage } from '../RetryMessage';
import type { WorkoutDetailParams } from '../workoutRecords';
import { DetailHistoryScreen } from './DetailHistoryScreen';
import { getDetailHeader } from './detailHeader';
import { HeartRateCard } from './HeartRateCard';
import { SportDetailCardView } from './SportDetailCardView';
import { SportDetailHeartRateIntervalView } from './SportDetailHeartRateIntervalView';

export function DetailHistoryScreenView({ navigation }: ScreenComponentProps<WorkoutDetailParams>) {
  const [model, { workout, detail, hasFailed }] = useScreenModel(() => new DetailHistoryScreen(navigation));
  // Without login data, the summary card gets neither picture nor name.
  const user = navigation.params.loginInfo?.userVO;
  return (
    <Page>
      <SportDetailCardView
        headUrl={user?.headUrl}
        nickName={user?.nickName}
        exerciseHistoryData={[workout]}
      />
      {hasFailed ? (
        <RetryMessage onRetry={model.loadDetails} />
      ) : (
        <>
          <HeartRateCard detail={detail} />
          <SportDetailHeartRateIntervalView detail={detail} pid={ConnectDevicePresence.getInstance().pid} />
        </>
      )}
    </Page>
  );
}

// `animated` comes after the spread so that it wins over a value from the shared header.
DetailHistoryScreenView.navigationOptions = (input: ScreenComponentProps<WorkoutDetailParams>) => ({
  ...getDetailHeader(input),
  animated: false,
});
