import { Component, type ErrorInfo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { reportError } from '../../platform/errorReports';
import { Iot } from '../../platform/native/Iot';
import { Text } from './Text';

interface ErrorBoundaryProps {
  children?: ReactNode;
  /** Replaces the default message. Call `retry` to render the children again. */
  errorPage?: (retry: () => void) => ReactNode;
  /** Data that the children show. They are rendered again when it changes. Without it, the error message stays. */
  resetKey?: unknown;
}

/** Shows an error message if its children can't be rendered, and keeps the rest of the app working. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasError: boolean }> {
  override state = { hasError: false };
  private reportedMessage: string | undefined;

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch({ name, message, stack }: Error, { componentStack }: ErrorInfo) {
    // Report each error once: a broken card is rendered again, and fails again, whenever its data changes.
    if (message === this.reportedMessage) return;
    this.reportedMessage = message;
    Iot.appManager.reactLog(
      'ErrorBoundary',
      'rendering failed ===================error start======================\n' +
        `name:${name}\nmessage:${message}\n===================error end======================\n`,
    );
    void reportError(name, message, `${stack}\n${componentStack}`);
  }

  override componentDidUpdate({ resetKey }: ErrorBoundaryProps) {
    if (this.state.hasError && resetKey !== this.props.resetKey) this.retry();
  }

  private readonly retry = () => this.setState({ hasError: false });

  override render() {
    const { children, errorPage } = this.props;
    if (!this.state.hasError) return children;
    if (errorPage) return errorPage(this.retry);
    return (
      <View style={styles.page}>
        <Text style={styles.message}>Something went wrong.</Text>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  message: { fontSize: 20, color: '#c73f0e' },
});
