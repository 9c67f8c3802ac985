import { StyleSheet, View } from 'react-native';
import type { ScreenComponent } from '../app/navigation/types';
import { Text } from '../app/widgets/Text';

/** Stands in the route table for a screen that is not built yet: a plain page with its title and a way back. */
export function toCome(name: string): () => ScreenComponent {
  const title = readable(name);
  const screen = Object.assign(() => <ToComePage title={title} />, {
    navigationOptions: () => ({ title }),
  });
  return () => screen;
}

/** "HomeExerciseHistoryScreen" is the page "Home Exercise History". */
const readable = (name: string) =>
  name.replace(/(Main)?Screen.*/, '').replace(/([a-z])(?=[A-Z])|([A-Z])(?=[A-Z][a-z])/g, '$& ');

function ToComePage({ title }: { title: string }) {
  return (
    <View style={styles.page}>
      <Text style={styles.title}>{title}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  title: { color: '#919094' },
});
