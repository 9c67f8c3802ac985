/*
 * Draws a row of equally wide tabs and reports a press by the index of the tab. It keeps no state
 * of its own: the parent passes `selectedIndex` and has to change it in response to `onSelect`,
 * otherwise the highlight stays where it is.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { Text } from '../app/widgets/Text';

interface TabsProps {
  /**
   * Each title is also the React key of its tab, so the titles have to differ from each other.
   */
  titles: readonly string[];
  selectedIndex: number;
  onSelect: (index: number) => void;
}

export function Tabs({ titles, selectedIndex, onSelect }: TabsProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <View accessibilityRole="tablist" style={styles.tabs}>
      {titles.map((title, index) => {
        // An index outside the list, such as -1, leaves all tabs unselected.
        const isSelected = index === selectedIndex;
        const backgroundColor = isSelected
          ? colorTheme.faqSelectedBackgroundColor
          : colorTheme.faqUnSelectedBackgroundColor;
        return (
          <Pressable
            key={title}
            accessibilityRole="tab"
            aria-selected={isSelected}
            onPress={() => onSelect(index)}
            style={[styles.tab, { backgroundColor }]}
          >
            <Text style={isSelected ? textTheme.faqSelectedTitle : textTheme.faqUnSelectedTitle}>
              {title}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', marginHorizontal: 20, gap: 8 },
  tab: {
    flex: 1,
    minHeight: 44,
    paddingHorizontal: 12,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
