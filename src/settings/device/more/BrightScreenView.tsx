/*
 * Shows one switch whose position comes from the model, so a change reported by the watch moves it
 * too.
 */
import { useScreenModel } from '../../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { ListCard } from '../../../app/widgets/ListCard';
import { SwitchRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import { type BrightParams, BrightScreen } from './BrightScreen';

export function BrightScreenView({ navigation, screenProps }: ScreenInput<BrightParams>) {
  // The opener's `toggle` param gives the first position. `_onToggleChange` is an arrow field, so
  // it can be passed on without losing `this`.
  const [model, { brightToggle }] = useScreenModel(() => new BrightScreen(navigation.params));
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={screenProps.language.strings('brightScreenOpen')}
          isOn={brightToggle}
          onChange={model._onToggleChange}
        />
      </ListCard>
    </Page>
  );
}

BrightScreenView.navigationOptions = ({ screenProps }: ScreenInput<BrightParams>): ScreenOptions => ({
  title: screenProps.language.strings('brightScreen'),
});
