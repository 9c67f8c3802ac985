/*
 * Renders a sample for each entry of the current theme's text styles, then one multilingual text
 * in three styles. A sample picks its background from the brightness of its own text colour, so it
 * stays readable in light and dark themes.
 */
import { View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import type { ThemeTextStyle } from '../../src/app/theme/themeTextStyles';
import { Text } from '../../src/app/widgets/Text';
import { Section } from './Section';

/**
 * Judges by the red part alone, which is enough for greyish colours, and expects the form #RRGGBB.
 * For "#FDFBFF", "FD" is 253, which is above 144, so the colour is light.
 */
const isLight = (color: string) => Number.parseInt(color.slice(1, 3), 16) > 0x90;

const multilingualText =
  'Update log：≥95% … 心率 心率監測 心拍数モニター 심박수 हृदय गति นาฬิกา ساعة שעון Часы Ρολόι Náramek';

/** Shows every text style with its name, on a background that fits its colour. */
export function TextStory() {
  const { textTheme } = useDynamicsContext().theme.theme;
  // The third style under "Scripts" passes nothing but a colour, so the font and size are left to
  // the Text widget.
  return (
    <>
      <Section title="Text styles">
        {Object.entries(textTheme).map(([name, style]) => (
          <TextStyleSample key={name} name={name} style={style} />
        ))}
      </Section>
      <Section title="Scripts">
        {[textTheme.flatListEmptyTitle, textTheme.textTitle15, { color: textTheme.textTitle15.color }].map(
          (style, index) => (
            <Text key={String(index)} style={style}>
              {multilingualText}
            </Text>
          ),
        )}
      </Section>
    </>
  );
}

function TextStyleSample({ name, style }: { name: string; style: ThemeTextStyle }) {
  // From a font size of 42 on, the sample has only digits and punctuation instead of the style's
  // name.
  const text = style.fontSize >= 42 ? '8,12:45' : `${name} 12:45`;
  return (
    <View style={{ backgroundColor: isLight(style.color) ? '#1B1B1D' : '#FDFBFF', padding: 4 }}>
      <Text numberOfLines={1} style={style}>
        {text}
      </Text>
    </View>
  );
}
