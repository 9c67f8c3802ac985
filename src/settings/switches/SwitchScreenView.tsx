import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { type SwitchParams, SwitchScreen } from './SwitchScreen';
import { switchNamed } from './watchSwitches';

export function SwitchScreenView({ navigation, screenProps }: ScreenInput<SwitchParams>) {
  const [model, { isOn }] = useScreenModel(() => new SwitchScreen(navigation.params));
  const { question, detail } = switchNamed(navigation.params.type);
  const { strings } = screenProps.language;
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings(question)}
          subtitle={detail && strings(detail)}
          isOn={isOn}
          onChange={(value) => void model.turn(value)}
        />
      </ListCard>
    </Page>
  );
}

SwitchScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenInput<SwitchParams>): ScreenOptions => ({
  title: screenProps.language.strings(switchNamed(navigation.params.type).title),
});
