/*
 * Wraps the list's empty state in a container with the network error text and hands the tap on to
 * the caller.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { EmptyList } from '../app/widgets/EmptyList';

interface RetryMessageProps {
  onRetry: () => void;
  /**
   * Applied after the container's own style, so it can override the growth and the minimum height.
   */
  style?: StyleProp<ViewStyle>;
}

/** Replaces workouts that could not be loaded. A tap on it tries again. */
export function RetryMessage({ onRetry, style }: RetryMessageProps) {
  const { theme, language } = useDynamicsContext();
  return (
    <View style={[styles.container, style]}>
      <EmptyList
        image={theme.theme.imageTheme.flatListSearchEmptyIcon}
        title={language.strings('network_error')}
        onRetry={onRetry}
      />
    </View>
  );
}

const styles = StyleSheet.create({ container: { flexGrow: 1, minHeight: 240 } });
