import type { ReactElement } from 'react';

export interface FeatureHighlightProps {
  visible: boolean;
  /** The current value of a reference to the view that is pointed at; none for a message alone. */
  target?: unknown;
  title: string;
  message: string;
  confirmLabel: string;
  onConfirm(): void;
  onBackgroundPress?(): void;
  color?: string;
}

export function FeatureHighlight({ visible }: FeatureHighlightProps): ReactElement | null {
  return visible ? <></> : null;
}
