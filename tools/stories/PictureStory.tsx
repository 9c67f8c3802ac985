/*
 * Lists the pictures of the current theme with their names in a grid that wraps, so a missing or
 * wrong picture is easy to find.
 */
import { Image, type ImageSourcePropType, View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { Text } from '../../src/app/widgets/Text';
import { Section } from './Section';

export function PictureStory() {
  const { imageTheme, textTheme } = useDynamicsContext().theme.theme;
  // The pale grey background shows the box of 48 × 48, which a picture with another aspect ratio
  // doesn't fill.
  return (
    <Section title="Pictures">
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
        {Object.entries(imageTheme).map(([name, source]) => (
          <View key={name} style={{ width: 74, alignItems: 'center' }}>
            <Image
              source={source as ImageSourcePropType}
              resizeMode="contain"
              style={{ width: 48, height: 48, backgroundColor: '#91909430' }}
            />
            <Text style={[textTheme.textTitle25, { maxWidth: '100%' }]}>{name}</Text>
          </View>
        ))}
      </View>
    </Section>
  );
}
