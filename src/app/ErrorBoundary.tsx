import { Component, type ReactNode } from 'react';
import { ErrorPage } from './ErrorPage';

type Props = {
  fallbackTitle?: string;
  fallbackMessage?: string;
  /** Offers to draw the children again, unless it is false. */
  canReset?: boolean;
  children: ReactNode;
};

/** Draws an error page in the place of children that can't be drawn. */
export class ErrorBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override render() {
    const { fallbackTitle, fallbackMessage, canReset = true, children } = this.props;
    if (!this.state.hasFailed) return children;
    return (
      <ErrorPage
        title={fallbackTitle}
        message={fallbackMessage}
        onRetry={canReset ? () => this.setState({ hasFailed: false }) : undefined}
      />
    );
  }
}
