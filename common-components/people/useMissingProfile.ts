import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { isBlank } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** Asks the service for somebody without a name: once, or every `interval` ms until there is one. */
export function useMissingProfile(id: string | null | undefined, interval?: number): void {
  const { getState } = useStore<RootState>();
  const getUserProfiles = useOperation('getUserProfiles');
  useEffect(() => {
    if (!id) return undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const check = () => {
      const contact = selectContacts(getState())?.get(id);
      // people who block one another stay nameless
      if (!isBlank(contact?.name) || contact?.blocking || contact?.blocked) return;
      getUserProfiles({ ids: [id] });
      if (interval) timer = setTimeout(check, interval);
    };
    check();
    return () => clearTimeout(timer);
  }, [id, interval, getState, getUserProfiles]);
}
