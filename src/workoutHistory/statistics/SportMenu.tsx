/*
 * Draws a list of sports in a modal layer near the top of the screen and reports the tapped one by
 * its index. The parent controls `visible`, and must clear it after a selection as well as after a
 * dismissal.
 */
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ModalLayer } from '../../app/widgets/overlay/ModalLayer';
import { Text } from '../../app/widgets/Text';
import { translateIfKey } from '../../i18n/lookup';
import { WINDOW_HEIGHT } from '../../platform/windowSize';

interface SportMenuProps {
  visible: boolean;
  sports: readonly string[];
  /**
   * Gets the position in `sports`, so the caller must keep that list in the same order while the
   * menu is open.
   */
  onSelect: (index: number) => void;
  onDismiss: () => void;
}

/** Shows the sports in a menu below the title that opened it. */
export function SportMenu({ visible, sports, onSelect, onDismiss }: SportMenuProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // Added to the menu's margin so that it starts below the status bar or notch: an inset of 47
  // puts it at 91.
  const { top } = useSafeAreaInsets();
  return (
    <ModalLayer visible={visible} onDismiss={onDismiss} duration={220} style={styles.layer}>
      {() => (
        <View style={[styles.menu, { marginTop: top + 44, backgroundColor: colorTheme.viewBackgroundColor }]}>
          <ScrollView>
            {sports.map((sport, index) => (
              <Pressable
                key={sport}
                accessibilityRole="menuitem"
                onPress={() => onSelect(index)}
                style={[
                  styles.sport,
                  index > 0 && { borderTopWidth: 1, borderColor: colorTheme.flatListItemDividerColor },
                ]}
              >
                <Text numberOfLines={1} style={textTheme.flatListItemTitle}>
                  {translateIfKey(sport)}
                </Text>
              </Pressable>
            ))}
          </ScrollView>
        </View>
      )}
    </ModalLayer>
  );
}

/**
 * A long list scrolls inside the menu. In a window 800 high the menu is at most 480, which fits
 * ten sports of 45. The hidden overflow clips the rows at the rounded corners.
 */
const styles = StyleSheet.create({
  layer: { justifyContent: 'flex-start' },
  menu: { width: 200, maxHeight: WINDOW_HEIGHT * 0.6, borderRadius: 20, overflow: 'hidden' },
  sport: { height: 45, paddingHorizontal: 16, alignItems: 'center', justifyContent: 'center' },
});
