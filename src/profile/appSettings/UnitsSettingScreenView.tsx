/*
 * Shows a group of radio options each for length, weight and temperature. The groups are built
 * from a table, whose entries serve both to find the selected option and as the change to save.
 * The selection combines the app's stored units with the change that the model is still saving.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import { useUnits } from '../../app/context/useUnits';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { ListCard } from '../../app/widgets/ListCard';
import { OptionRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import type { TranslationKey } from '../../i18n/registers';
import type { UnitProps } from '../../platform/DataCache';
import { LengthUnit, TempUnit, WeightUnit } from '../../platform/units';
import { type UnitsSettingParams, UnitsSettingScreen } from './UnitsSettingScreen';

type Props = ScreenComponentProps<UnitsSettingParams>;

interface Section {
  titleKey: TranslationKey;
  /**
   * Each option is a label and the units it sets. It should set at least one, because `hasUnits`
   * is true for an empty object.
   */
  options: readonly (readonly [TranslationKey, Partial<UnitProps>])[];
}

const sections: readonly Section[] = [
  {
    titleKey: 'unitCm',
    options: [
      ['cnLength', { lengthUnitType: LengthUnit.CM_KM }],
      ['unitFoot', { lengthUnitType: LengthUnit.IN_MI }],
    ],
  },
  {
    titleKey: 'weight',
    options: [
      ['unitKilogram', { weightUnitType: WeightUnit.Kg }],
      ['unitLb', { weightUnitType: WeightUnit.Ib }],
    ],
  },
  {
    titleKey: 'temperature',
    options: [
      ['centigrade', { tempUnitType: TempUnit.Celsius }],
      ['fehrenheit', { tempUnitType: TempUnit.Fehrenheit }],
    ],
  },
];

/**
 * Compares only the units that the option names. The option for kilograms is selected if
 * `weightUnitType` is `Kg`, whatever the length and temperature are. The cast is needed because
 * `Object.entries` returns its keys as plain strings.
 */
const hasUnits = (units: UnitProps, optionUnits: Partial<UnitProps>) =>
  Object.entries(optionUnits).every(([unit, value]) => units[unit as keyof UnitProps] === value);

export function UnitsSettingScreenView({ navigation, screenProps }: Props) {
  const [model, { pendingUnits }] = useScreenModel(() => new UnitsSettingScreen(navigation));
  // The order matters: pending units override the stored ones. With `Kg` stored and `Ib` pending,
  // pounds are selected at once, while length and temperature stay the same. Spreading undefined
  // adds nothing.
  const units = { ...useUnits(), ...pendingUnits };
  const { strings } = screenProps.language;
  return (
    <Page>
      {sections.map(({ titleKey, options }) => (
        <ListCard key={titleKey} heading={strings(titleKey)} accessibilityRole="radiogroup">
          {options.map(([unitKey, optionUnits]) => (
            <OptionRow
              key={unitKey}
              title={strings(unitKey)}
              isSelected={hasUnits(units, optionUnits)}
              onPress={() => void model.changeUnits(optionUnits)}
            />
          ))}
        </ListCard>
      ))}
      <CommonLoadingView show={pendingUnits !== undefined} loadindText={strings('loading')} />
    </Page>
  );
}

UnitsSettingScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('unitSettings'),
});
