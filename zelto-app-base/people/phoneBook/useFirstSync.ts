import { useState } from 'react';
import { useSelector } from 'react-redux';
import { FORM_LOADING, getForm } from 'zelto-app-base/forms/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/**
 * Whether the first search for friends in the phone book is running since the component was mounted. A list of friends
 * should load after it. Later searches are ignored, because they would disturb a user who is reading the list.
 */
export function useFirstSync(): boolean {
  const isSyncing = useSelector((state: RootState) => Boolean(getForm(FORM_LOADING, null, state).syncContactLoading));
  const [sync, setSync] = useState<'awaited' | 'running' | 'done'>('awaited');
  if (sync === 'awaited' && isSyncing) setSync('running');
  if (sync === 'running' && !isSyncing) setSync('done');
  return sync === 'running';
}
