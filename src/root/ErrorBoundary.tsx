/*
 * Catches errors that the components below throw while drawing. React first calls
 * getDerivedStateFromError, so that render swaps the children for the error page, and then
 * componentDidCatch, which logs and reports the error. Nothing sets hasError back to false, so the
 * children stay away as long as this boundary is mounted.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from '../app/widgets/Text';
import { reportError, reportUncaughtErrors } from '../platform/errorReports';
import { Iot } from '../platform/native/Iot';

interface ErrorBoundaryProps {
  children?: ReactNode;
  /** Shown in place of the plain message. */
  errorPage?: ReactNode;
}

/** Keeps a drawing error from leaving the user with an empty window. The message stays until the next start. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasError: boolean }> {
  override state = { hasError: false };

  constructor(props: ErrorBoundaryProps) {
    super(props);
    // Runs for each boundary, besides the call in App.tsx, so it must bear being called
    // repeatedly.
    reportUncaughtErrors();
  }

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch({ name, message, stack }: Error, { componentStack }: ErrorInfo) {
    Iot.appManager.reactLog(
      'ErrorBoundary',
      'drawing failed ===================error start======================\n' +
        `name:${name}\nmessage:${message}\n===================error end======================\n`,
    );
    // Not awaited, as React doesn't wait for this method. The component stack adds which
    // components were being drawn.
    void reportError(name, message, `${stack}\n${componentStack}`);
  }

  override render() {
    if (!this.state.hasError) return this.props.children;
    return (
      this.props.errorPage ?? (
        <View style={styles.page}>
          <Text style={styles.message}>Something went wrong.</Text>
        </View>
      )
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  message: { fontSize: 20, color: '#c73f0e' },
});
