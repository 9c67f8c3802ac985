import { FontFamily, FontWeight } from './enumerations';
import { type ThemeText, textSlots } from './textSlots';

export type TextTheme = Readonly<Record<keyof typeof textSlots, ThemeText>>;

export const LightTextTheme = (): TextTheme => textsIn('light');

export function DarkTextTheme(): TextTheme {
  const texts = textsIn('dark');
  const { letterSpacing: _, ...textTitle19 } = texts.textTitle19;
  return {
    ...texts,
    textTitle4: { ...texts.textTitle4, fontFamily: FontFamily.Roboto_Light },
    textTitle19,
    buttonStartSportTitle: {
      ...texts.buttonStartSportTitle,
      fontFamily: FontFamily.DotMatrixText_Bold,
      fontWeight: FontWeight.FontWeight_400,
      letterSpacing: 0.5,
    },
  };
}

function textsIn(side: 'light' | 'dark'): TextTheme {
  const styles = Object.entries(textSlots).map(([name, slot]) => [
    name,
    { ...slot.shape, color: slot[side] },
  ]);
  return Object.fromEntries(styles) as TextTheme;
}
