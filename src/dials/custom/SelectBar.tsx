/*
 * Renders one tab per title and highlights the one at `index`. A tap only reports the tab's index,
 * so the caller must pass it back as `index` for the highlight to move.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Text } from '../../app/widgets/Text';
import { WINDOW_WIDTH } from '../../platform/windowSize';

interface SelectBarProps {
  /**
   * The titles also serve as keys, so they must differ from each other.
   */
  titleList: readonly string[];
  index: number;
  onSuccessBlock: (index: number) => void;
}

/** Shows tabs within a rounded bar. */
export function SelectBar({ titleList, index, onSuccessBlock }: SelectBarProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  return (
    <View
      accessibilityRole="tablist"
      style={[styles.bar, { backgroundColor: colorTheme.customDialSelectBgColor }]}
    >
      {titleList.map((title, tabIndex) => {
        // Decides the background, the text style and what screen readers announce, which keeps the
        // three in step.
        const isSelected = tabIndex === index;
        return (
          <Pressable
            key={title}
            accessibilityRole="tab"
            aria-selected={isSelected}
            onPress={() => onSuccessBlock(tabIndex)}
            style={[styles.tab, isSelected && { backgroundColor: colorTheme.customDialBarBgColor }]}
          >
            <Text
              numberOfLines={1}
              style={isSelected ? textTheme.tabNavChooseTitle1 : textTheme.tabNavCommonTitle1}
            >
              {title}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * Each radius is half the height, which gives fully rounded ends. A tab of 34 in a bar of 42
 * leaves 4 above and below. Tabs grow with their title from a minimum of 104 at a window width of
 * 400.
 */
const styles = StyleSheet.create({
  bar: {
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 6,
    height: 42,
    borderRadius: 21,
  },
  tab: {
    minWidth: 0.26 * WINDOW_WIDTH,
    height: 34,
    borderRadius: 17,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
