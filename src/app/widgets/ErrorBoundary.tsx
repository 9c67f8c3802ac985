import { Component, type ErrorInfo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { reportError } from '../../platform/errorReports';
import { Iot } from '../../platform/native/Iot';
import { Text } from './Text';

interface ErrorBoundaryProps {
  children?: ReactNode;
  /** Shown in place of the plain message. Who calls `retry` has the children drawn anew. */
  errorPage?: (retry: () => void) => ReactNode;
  /** What the children draw: another one is another try. Without it the message stays. */
  content?: unknown;
}

/** What can't be drawn costs only what stands in here. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasError: boolean }> {
  override state = { hasError: false };
  private reportedMessage: string | undefined;

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch({ name, message, stack }: Error, { componentStack }: ErrorInfo) {
    // A card that stays broken is tried again with each of its news.
    if (message === this.reportedMessage) return;
    this.reportedMessage = message;
    Iot.appManager.reactLog(
      'ErrorBoundary',
      'drawing failed ===================error start======================\n' +
        `name:${name}\nmessage:${message}\n===================error end======================\n`,
    );
    void reportError(name, message, `${stack}\n${componentStack}`);
  }

  override componentDidUpdate({ content }: ErrorBoundaryProps) {
    if (this.state.hasError && content !== this.props.content) this.retry();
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
