import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { ListCard } from '../../app/widgets/ListCard';
import { OptionRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import type { TranslationKey } from '../../i18n/registers';
import type { UnitProps } from '../../platform/DataCache';
import { LengthUnit, TempUnit, WeightUnit } from '../../platform/units';
import { type UnitsSettingParams, UnitsSettingScreen } from './UnitsSettingScreen';

type Input = ScreenComponentProps<UnitsSettingParams>;

interface Section {
  title: TranslationKey;
  options: readonly (readonly [TranslationKey, Partial<UnitProps>])[];
}

const sections: readonly Section[] = [
  {
    title: 'unitCm',
    options: [
      ['cnLength', { lengthUnitType: LengthUnit.CM_KM }],
      ['unitFoot', { lengthUnitType: LengthUnit.IN_MI }],
    ],
  },
  {
    title: 'weight',
    options: [
      ['unitKilogram', { weightUnitType: WeightUnit.Kg }],
      ['unitLb', { weightUnitType: WeightUnit.Ib }],
    ],
  },
  {
    title: 'temperature',
    options: [
      ['centigrade', { tempUnitType: TempUnit.Celsius }],
      ['fehrenheit', { tempUnitType: TempUnit.Fehrenheit }],
    ],
  },
];

const hasUnits = (units: UnitProps, option: Partial<UnitProps>) =>
  Object.entries(option).every(([unit, value]) => units[unit as keyof UnitProps] === value);

export function UnitsSettingScreenView({ navigation, screenProps }: Input) {
  const [model, { units, showLoadingDialog }] = useScreenModel(() => new UnitsSettingScreen(navigation));
  const { strings } = screenProps.language;
  return (
    <Page>
      {sections.map(({ title, options }) => (
        <ListCard key={title} heading={strings(title)} accessibilityRole="radiogroup">
          {options.map(([name, option]) => (
            <OptionRow
              key={name}
              title={strings(name)}
              isSelected={hasUnits(units, option)}
              onPress={() => void model.changeUnits(option)}
            />
          ))}
        </ListCard>
      ))}
      <CommonLoadingView
        show={showLoadingDialog}
        loadindText={strings('loading')}
        indicatorColor={screenProps.theme.theme.colorTheme.accentColor}
      />
    </Page>
  );
}

UnitsSettingScreenView.navigationOptions = ({ screenProps }: Input): ScreenOptions => ({
  title: screenProps.language.strings('unitSettings'),
});
