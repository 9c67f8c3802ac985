import { Children, Fragment, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { Text } from './Text';

interface ListCardProps {
  /** Title above the card. */
  heading?: string;
  /** Set this if the card contains `OptionRow`s of which one can be selected. */
  accessibilityRole?: 'radiogroup';
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Shows rows in a rounded card, with thin dividers between them. */
export function ListCard({ heading, accessibilityRole, style, children }: ListCardProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const divider = <View style={[styles.divider, { backgroundColor: colorTheme.flatListItemDividerColor }]} />;
  return (
    <View accessibilityRole={accessibilityRole} accessibilityLabel={heading} style={style}>
      {heading ? (
        <Text accessibilityRole="header" style={[textTheme.flatListItemSectionTitle, styles.heading]}>
          {heading}
        </Text>
      ) : null}
      <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
        {Children.toArray(children).map((row, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows themselves have keys
          <Fragment key={index}>
            {index > 0 && divider}
            {row}
          </Fragment>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { marginHorizontal: 40, marginBottom: 8 },
  card: { marginHorizontal: 20, borderRadius: 20, overflow: 'hidden' },
  divider: { height: 1, marginHorizontal: 20 },
});
