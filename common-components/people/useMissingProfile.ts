import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { isBlank } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** People who block one another stay nameless. */
function isNameless(state: RootState, id: string): boolean {
  const contact = selectContacts(state)?.get(id);
  return isBlank(contact?.name) && !contact?.blocking && !contact?.blocked;
}

/**
 * Asks the service for somebody without a name: once, or every `interval` ms until there is one. The phone forgets people
 * after a while, also such as are on the screen.
 */
export function useMissingProfile(id: string | null | undefined, interval?: number): void {
  const getUserProfiles = useOperation('getUserProfiles');
  const isMissing = useSelector((state: RootState) => Boolean(id && selectToken(state) && isNameless(state, id)));
  useEffect(() => {
    if (!id || !isMissing) return undefined;
    const ask = () => void getUserProfiles({ ids: [id] });
    ask();
    const timer = interval ? setInterval(ask, interval) : undefined;
    return () => clearInterval(timer);
  }, [id, isMissing, interval, getUserProfiles]);
}
