import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { TabActions } from '@react-navigation/native';
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { tabBarGeometry } from '../app/theme/measures';
import { phone } from '../platform/phone';
import type { Tab } from './tabRoutes';

const geometry = tabBarGeometry(phone);

interface TabBarProps extends BottomTabBarProps {
  tabs: readonly Tab[];
}

/** Floats above the tab screens and takes no room from them. */
export function TabBar({ tabs, state, navigation }: TabBarProps) {
  const { strings } = useDynamicsContext().language;
  return (
    <View style={[styles.bar, geometry]} accessibilityRole="tablist">
      {tabs.map(({ name, label, icon: Icon }, index) => {
        const focused = state.index === index;
        const choose = () => {
          if (!focused) navigation.dispatch({ ...TabActions.jumpTo(name), target: state.key });
        };
        return (
          <Pressable
            key={name}
            accessibilityRole="tab"
            aria-selected={focused}
            accessibilityLabel={strings(label)}
            onPress={choose}
            style={styles.tab}
          >
            <Icon size={30} focused={focused} />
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
