import { type Profile, updateContacts } from 'zelto-app-base/people/state';
import { searchContent, type SearchRequest, type SearchResults } from 'zelto-app-base/service-client/posts';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';

/**
 * Loads one page of results. `onDone` receives null if the service returns no results, and undefined after a failure.
 */
export function search(request: SearchRequest, onDone: (page?: SearchResults | null) => void): ThunkAction<Promise<void>> {
  return inSession(async ({ token, dispatch, receive }) => {
    const reply = await receive(searchContent(token, request)).catch(() => undefined);
    const page = reply && (reply.payload?.results?.[0] ?? null);
    if (page?.objects && request.filters.includes('user')) dispatch(updateContacts(page.objects as Profile[]));
    onDone(page);
  });
}
