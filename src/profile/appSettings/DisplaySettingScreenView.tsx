/*
 * Lists the themes as radio options and marks the one in the model's state. A tap goes to the
 * model, which updates the selection and emits the event for the change.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ThemeType } from '../../app/theme/enumerations';
import { ListCard } from '../../app/widgets/ListCard';
import { OptionRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { DisplaySettingScreen } from './DisplaySettingScreen';

/**
 * Translation keys and their themes, in the order on the screen. `ThemeType.custom` stands for
 * following the system, which the model also selects if nothing has been saved.
 */
const themeOptions = [
  ['dark_mode', ThemeType.dark],
  ['light_mode', ThemeType.light],
  ['auto_mode', ThemeType.custom],
] as const;

export function DisplaySettingScreenView({ screenProps }: ScreenComponentProps) {
  // `theme` is undefined until the saved theme has been read. The list stays hidden until then.
  const [model, { theme }] = useScreenModel(() => new DisplaySettingScreen());
  const { strings } = screenProps.language;
  return (
    <Page>
      {theme && (
        <ListCard accessibilityRole="radiogroup">
          {themeOptions.map(([titleKey, themeType]) => (
            <OptionRow
              key={titleKey}
              title={strings(titleKey)}
              isSelected={theme === themeType}
              onPress={() => model._onDisplayItemClick(themeType)}
            />
          ))}
        </ListCard>
      )}
    </Page>
  );
}

DisplaySettingScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('color_setting'),
});
