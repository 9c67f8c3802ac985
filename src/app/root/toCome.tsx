import { StyleSheet, View } from 'react-native';
import type { ScreenComponent } from '../navigation/types';
import { Text } from '../widgets/Text';

/** Stands in the route table for a screen that is not built yet: a plain page with a way back. */
export function toCome(name: string): () => ScreenComponent {
  const screen = Object.assign(() => <ToComePage name={name} />, {
    navigationOptions: () => ({ title: name }),
  });
  return () => screen;
}

function ToComePage({ name }: { name: string }) {
  return (
    <View style={styles.page}>
      <Text style={styles.name}>{name}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  name: { color: '#919094' },
});
