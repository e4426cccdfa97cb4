import { Component, type ReactNode } from 'react';

interface FailureBoundaryProps {
  /** The record to draw. A new value tries again after a failure. */
  of: unknown;
  fallback: ReactNode;
  children: ReactNode;
}

interface Attempt {
  of: unknown;
  hasFailed: boolean;
}

/** Catches errors when drawing one item of a list, so that the others stay visible. */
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
