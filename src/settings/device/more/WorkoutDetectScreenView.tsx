/*
 * Draws a single switch for workout detection on top of a WorkoutDetectScreen model. The route's
 * params create the model, its state sets the switch, and a flip goes back to the model, whose new
 * state is then drawn.
 */
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { ListCard } from '../../../app/widgets/ListCard';
import { SwitchRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import { type WorkoutDetectParams, WorkoutDetectScreen } from './WorkoutDetectScreen';

export function WorkoutDetectScreenView({ navigation, screenProps }: ScreenInput<WorkoutDetectParams>) {
  const { strings } = screenProps.language;
  // Passing a function instead of a model means that a render doesn't construct a new model just
  // to fill the argument.
  const [model, { isSelected }] = useScreenModel(() => new WorkoutDetectScreen(navigation.params));
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings('workoutDetect')}
          subtitle={strings('workoutDetect_detail')}
          isOn={isSelected}
          onChange={model._changeSwitchValue}
        />
      </ListCard>
    </Page>
  );
}

WorkoutDetectScreenView.navigationOptions = ({
  screenProps,
}: ScreenInput<WorkoutDetectParams>): ScreenOptions => ({
  title: screenProps.language.strings('workoutDetect'),
});
