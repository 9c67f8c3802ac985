import { type ComponentType, memo } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ErrorBoundary } from '../../app/widgets/ErrorBoundary';
import { Text } from '../../app/widgets/Text';
import { cardPadding, cardWidth } from './cardSizes';

/**
 * Wraps a card, so that it renders again only when its own props change. If it fails to render, only this card shows an
 * error. It tries again when its props change or the user taps it.
 */
export function withErrorBoundary<Props extends object>(
  Card: ComponentType<Props>,
  errorCardWidth = cardWidth,
) {
  return memo(function CardWithErrorBoundary(props: Props) {
    return (
      <ErrorBoundary
        resetKey={props}
        errorPage={(retry) => <ErrorCard width={errorCardWidth} onRetry={retry} />}
      >
        <Card {...props} />
      </ErrorBoundary>
    );
  });
}

function ErrorCard({ width, onRetry }: { width: number; onRetry: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onRetry}
      style={[styles.card, { width, backgroundColor: colorTheme.viewBackgroundColor1 }]}
    >
      <Text style={[textTheme.textTitle3, styles.text]}>{language.strings('health_connect_init_error')}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { height: cardWidth, borderRadius: 20, padding: cardPadding, justifyContent: 'center' },
  text: { textAlign: 'center' },
});
