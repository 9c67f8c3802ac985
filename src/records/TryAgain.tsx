/*
 * Shows the network error in the current language and leaves the actual retry to its caller.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { EmptyList } from '../app/widgets/EmptyList';

interface TryAgainProps {
  onRetry: () => void;
  /**
   * Applied after the component's own style, so a caller can override it, as the page with the map
   * does with a minHeight of 0.
   */
  style?: StyleProp<ViewStyle>;
}

/** Stands where the workouts, or the rest of one, would be. */
export function TryAgain({ onRetry, style }: TryAgainProps) {
  const { theme, language } = useDynamicsContext();
  return (
    <View style={[styles.place, style]}>
      <EmptyList
        picture={theme.theme.imageTheme.flatListSearchEmptyIcon}
        title={language.strings('network_error')}
        onRetry={onRetry}
      />
    </View>
  );
}

const styles = StyleSheet.create({ place: { flexGrow: 1, minHeight: 240 } });
