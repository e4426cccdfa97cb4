import { Component, type ReactNode } from 'react';

interface FailureBoundaryProps {
  /** The record that is drawn: with another one the drawing is tried again. */
  of: unknown;
  fallback: ReactNode;
  children: ReactNode;
}

interface Attempt {
  of: unknown;
  hasFailed: boolean;
}

/** Keeps one of many that can't be drawn from taking the others with it. */
export class FailureBoundary extends Component<FailureBoundaryProps, Attempt> {
  override state: Attempt = { of: this.props.of, hasFailed: false };

  static getDerivedStateFromError(): Partial<Attempt> {
    return { hasFailed: true };
  }

  static getDerivedStateFromProps({ of }: FailureBoundaryProps, attempt: Attempt): Attempt | null {
    return of === attempt.of ? null : { of, hasFailed: false };
  }

  override render() {
    return this.state.hasFailed ? this.props.fallback : this.props.children;
  }
}
