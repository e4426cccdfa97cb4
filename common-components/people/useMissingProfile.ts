import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { isBlank } from 'zelto-app-base/model/text';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** Blocked people stay nameless, so their profile doesn't count as missing. */
export function isProfileMissing(state: RootState, id: string | null | undefined): boolean {
  const contact = id ? selectContacts(state)?.get(id) : undefined;
  return Boolean(id && isBlank(contact?.name) && !contact?.blocking && !contact?.blocked && selectToken(state));
}

/**
 * Loads the profile of a person without a name: once, or every `interval` ms until there is one. Old profiles are
 * removed from the phone after a while, even if they are on screen.
 */
export function useMissingProfile(id: string | null | undefined, interval?: number): void {
  useProfileRequest(
    id,
    useSelector((state: RootState) => isProfileMissing(state, id)),
    interval,
  );
}

/** Like `useMissingProfile`, for callers that already know whether the profile is missing. */
export function useProfileRequest(id: string | null | undefined, isMissing: boolean, interval?: number): void {
  const getUserProfiles = useOperation('getUserProfiles');
  useEffect(() => {
    if (!id || !isMissing) return undefined;
    const ask = () => void getUserProfiles({ ids: [id] });
    ask();
    const timer = interval ? setInterval(ask, interval) : undefined;
    return () => clearInterval(timer);
  }, [id, isMissing, interval, getUserProfiles]);
}
