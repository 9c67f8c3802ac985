/*
 * Draws a button for each tab, and turns a tap into a jump action for the navigator that owns the
 * bar. A tab counts as open if its position in the list equals the navigator's index, so the list
 * must have the same order as the navigator's screens.
 */
import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { TabActions } from '@react-navigation/native';
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { getTabBarLayout } from '../app/theme/layoutSizes';
import { phone } from '../platform/phone';
import type { Tab } from './tabRoutes';

/**
 * Calculated once when the module loads. Later changes to the display size don't reach it.
 */
const barLayout = getTabBarLayout(phone);

interface TabBarProps extends BottomTabBarProps {
  tabs: readonly Tab[];
}

/** Floats above the tab screens, which use the full height of the display. */
export function TabBar({ tabs, state, navigation }: TabBarProps) {
  const { strings } = useDynamicsContext().language;
  return (
    <View style={[styles.bar, barLayout]} accessibilityRole="tablist">
      {tabs.map(({ name, labelKey, icon: Icon }, index) => {
        const isFocused = state.index === index;
        const openTab = () => {
          // The target limits the action to this tab navigator, as other navigators are nested
          // around and inside it. Tapping the open tab sends nothing.
          if (!isFocused) navigation.dispatch({ ...TabActions.jumpTo(name), target: state.key });
        };
        return (
          <Pressable
            key={name}
            accessibilityRole="tab"
            aria-selected={isFocused}
            accessibilityLabel={strings(labelKey)}
            onPress={openTab}
            style={styles.tab}
          >
            <Icon size={30} focused={isFocused} />
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    alignSelf: 'center',
    flexDirection: 'row',
    borderRadius: 20,
    backgroundColor: '#2C2F34',
  },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
