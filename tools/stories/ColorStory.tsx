/*
 * Lists the entries of the current colour theme as rows with a swatch, the name and the value.
 */
import { View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { Text } from '../../src/app/widgets/Text';
import { Section } from './Section';

export function ColorStory() {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // The swatch has a fixed grey border, so that a colour equal to the background can still be
  // found.
  return (
    <Section title="Colours">
      {Object.entries(colorTheme).map(([name, color]) => (
        <View key={name} style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
          <View
            style={{ width: 48, height: 24, borderWidth: 1, borderColor: '#919094', backgroundColor: color }}
          />
          <Text style={textTheme.textTitle1}>{`${name} ${color}`}</Text>
        </View>
      ))}
    </Section>
  );
}
