/*
 * Lets the user choose the units of length, weight and temperature with three rows of buttons. One
 * generic selector draws each row and reports the tapped unit, and the model stores it. The
 * selected unit then returns through the props, so the rows hold no state themselves.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import type { TranslationKey } from '../../i18n/registers';
import { LengthUnit, TempUnit, WeightUnit } from '../../platform/units';
import type { GuidePageProps } from './guidePageProps';

/**
 * Length and weight go through methods of the model, because the height and weight already held
 * must change with their units. The guide asks for no temperature, so that unit is simply stored.
 */
export function UnitPage({ values, model }: GuidePageProps) {
  return (
    <View style={styles.page}>
      <UnitSelector
        labelKey="unitCm"
        options={{ cnLength: LengthUnit.CM_KM, unitFoot: LengthUnit.IN_MI }}
        selectedUnit={values.lengthUnit}
        onSelect={model.selectLengthUnit}
      />
      <UnitSelector
        labelKey="weight"
        options={{ unitKilogram: WeightUnit.Kg, unitLb: WeightUnit.Ib }}
        selectedUnit={values.weightUnit}
        onSelect={model.selectWeightUnit}
      />
      <UnitSelector
        labelKey="temperature"
        options={{ centigrade: TempUnit.Celsius, fehrenheit: TempUnit.Fehrenheit }}
        selectedUnit={values.tempUnit}
        onSelect={(tempUnit) => model.updateValues({ tempUnit })}
      />
    </View>
  );
}

interface UnitSelectorProps<Unit> {
  labelKey: TranslationKey;
  /** The units, by the translation keys of their names. */
  options: Partial<Record<TranslationKey, Unit>>;
  /**
   * Compared by identity with the values in options. If none is equal, no button is highlighted.
   */
  selectedUnit: Unit;
  onSelect: (unit: Unit) => void;
}

/**
 * The type parameter ties the options, the selected unit and the callback together, so a row can't
 * report a unit of another kind.
 */
function UnitSelector<Unit>({ labelKey, options, selectedUnit, onSelect }: UnitSelectorProps<Unit>) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  return (
    <View style={styles.selector}>
      <Text style={textTheme.textTitle15}>{strings(labelKey)}</Text>
      <View accessibilityRole="radiogroup" style={styles.options}>
        {(Object.keys(options) as TranslationKey[]).map((unitKey) => {
          // The cast is needed because options is partial. The key comes from the object itself,
          // so it has an entry. Don't test the unit for truthiness, since 0 is a valid unit.
          const unit = options[unitKey] as Unit;
          const isSelected = unit === selectedUnit;
          // An option that isn't selected has no fill, only the border, which uses the same colour
          // as the fill of the selected one.
          const backgroundColor = isSelected ? colorTheme.viewBackgroundColor1 : undefined;
          const color = isSelected ? colorTheme.accentColor : textTheme.textTitle3.color;
          return (
            <Pressable
              key={unitKey}
              accessibilityRole="radio"
              aria-checked={isSelected}
              onPress={() => onSelect(unit)}
              style={[styles.option, { borderColor: colorTheme.viewBackgroundColor1, backgroundColor }]}
            >
              <Text numberOfLines={1} style={[textTheme.textTitle15, { color }]}>
                {strings(unitKey)}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

/**
 * Options share the width of their row equally, and a radius of half the height gives them round
 * ends.
 */
const styles = StyleSheet.create({
  page: { gap: 28 },
  selector: { gap: 12 },
  options: { flexDirection: 'row', gap: 12 },
  option: {
    flex: 1,
    height: 52,
    borderRadius: 26,
    borderWidth: 1,
    paddingHorizontal: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
