import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ThemeType } from '../../app/theme/enumerations';
import { ListCard } from '../../app/widgets/ListCard';
import { ChoiceRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { DisplaySettingScreen } from './DisplaySettingScreen';

const choices = [
  ['dark_mode', ThemeType.dark],
  ['light_mode', ThemeType.light],
  ['auto_mode', ThemeType.custom],
] as const;

export function DisplaySettingScreenView({ screenProps }: ScreenInput) {
  const [model, { theme }] = useScreenModel(() => new DisplaySettingScreen());
  const { strings } = screenProps.language;
  return (
    <Page>
      {theme && (
        <ListCard accessibilityRole="radiogroup">
          {choices.map(([name, choice]) => (
            <ChoiceRow
              key={name}
              title={strings(name)}
              isChosen={theme === choice}
              onPress={() => model._onDisplayItemClick(choice)}
            />
          ))}
        </ListCard>
      )}
    </Page>
  );
}

DisplaySettingScreenView.navigationOptions = ({ screenProps }: ScreenInput): ScreenOptions => ({
  title: screenProps.language.strings('color_setting'),
});
