import type { ReactNode } from 'react';
import { LoadFailure, type LoadFailureProps } from './LoadFailure';
import { LoadingPlaceholder } from './LoadingPlaceholder';

/** Result of the last load; undefined before the first one has ended. */
export type Outcome = 'loaded' | 'failed' | undefined;

interface EmptyListProps extends LoadFailureProps {
  outcome: Outcome;
  loading?: ReactNode;
  /** Shown if there is nothing to list. */
  children: ReactNode;
}

/** Shown in place of a list without rows: it is loading, could not be loaded or is empty. */
export function EmptyList({ outcome, load, style, loading = <LoadingPlaceholder style={style} />, children }: EmptyListProps) {
  if (outcome === 'failed') return <LoadFailure load={load} style={style} />;
  return outcome ? children : loading;
}
