import { useState } from 'react';
import { useSelector } from 'react-redux';
import { FORM_LOADING, getForm } from 'zelto-app-base/forms/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/**
 * Whether friends are being found in the phone book for the first time since the component came: a list of them is best
 * loaded afterwards. What is found later must not disturb whoever reads the list by then.
 */
export function useFirstSync(): boolean {
  const isSyncing = useSelector((state: RootState) => Boolean(getForm(FORM_LOADING, null, state).syncContactLoading));
  const [sync, setSync] = useState<'awaited' | 'running' | 'done'>('awaited');
  if (sync === 'awaited' && isSyncing) setSync('running');
  if (sync === 'running' && !isSyncing) setSync('done');
  return sync === 'running';
}
