/*
 * Renders one row with a switch for whichever setting the navigation params name. Texts come from
 * that setting's entry in `getWatchSwitch`, the state from a `SwitchScreen` model, and a tap goes
 * back to the model.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { type SwitchParams, SwitchScreen } from './SwitchScreen';
import { getWatchSwitch } from './watchSwitches';

export function SwitchScreenView({ navigation, screenProps }: ScreenComponentProps<SwitchParams>) {
  // The params give the model its initial value, and later changes arrive through its state.
  const [model, { isOn }] = useScreenModel(() => new SwitchScreen(navigation.params));
  const { label, detail } = getWatchSwitch(navigation.params.type);
  const { strings } = screenProps.language;
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings(label)}
          subtitle={detail && strings(detail)}
          isOn={isOn}
          onChange={(value) => void model.changeSwitch(value)}
        />
      </ListCard>
    </Page>
  );
}

// The title depends on the params because several routes share this view.
SwitchScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenComponentProps<SwitchParams>): ScreenOptions => ({
  title: screenProps.language.strings(getWatchSwitch(navigation.params.type).title),
});
