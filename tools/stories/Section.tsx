/*
 * Draws a rounded box that shows a title above its children, and takes the background colour and
 * the title's style from the theme in the dynamics context.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { Text } from '../../src/app/widgets/Text';

/** A card with a title. */
export function Section({ title, children }: { title: string; children: ReactNode }) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={{ backgroundColor: colorTheme.viewBackgroundColor, borderRadius: 20, padding: 16, gap: 12 }}>
      <Text style={textTheme.flatListItemSectionTitle}>{title}</Text>
      {children}
    </View>
  );
}
