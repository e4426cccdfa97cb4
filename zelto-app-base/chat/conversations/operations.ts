import { touchChatTopic as touch } from 'zelto-app-base/service-client/chat';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';

export function touchChatTopic({ ids }: { ids: string[] }): ThunkAction<Promise<void>> {
  return inSession(({ token }) => touch(token, { ids }));
}
