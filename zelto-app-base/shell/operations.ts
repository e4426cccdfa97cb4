import type { ThunkAction } from 'zelto-app-base/store/types';
import type { LifecycleState } from './state';

export function acceptTerm(): ThunkAction<void> {
  return () => undefined;
}

export function onAppStart(): ThunkAction<Promise<void>> {
  return async () => undefined;
}

export function changeAppState(_nextState: LifecycleState): ThunkAction<void> {
  return () => undefined;
}
