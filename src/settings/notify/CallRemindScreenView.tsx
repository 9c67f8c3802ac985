/*
 * Draws the single switch and hands its changes to the model. The kind of setting picks the
 * question beside it, and the position comes from the model's state, so a change heard from the
 * watch shows here too.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { type CallRemindParams, CallRemindScreen } from './CallRemindScreen';

type Input = ScreenInput<CallRemindParams>;

export function CallRemindScreenView({ navigation, screenProps }: Input) {
  const [model, { callToggle }] = useScreenModel(() => new CallRemindScreen(navigation));
  const question = model.isForCalls ? 'turnonCallRemind' : 'disturbModeTip';
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={screenProps.language.strings(question)}
          isOn={callToggle}
          onChange={model._onToggleChangeCallRemind}
        />
      </ListCard>
    </Page>
  );
}

// The title is taken from the params as it stands, because the same screen serves two settings.
CallRemindScreenView.navigationOptions = ({ navigation }: Input): ScreenOptions => ({
  title: navigation.params.title,
});
