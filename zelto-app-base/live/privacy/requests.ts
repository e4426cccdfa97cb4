import * as streams from 'zelto-app-base/service-client/streams';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Resolves to whether the message has reached the service. */
type Message = ThunkAction<Promise<boolean>>;

function send(call: (token: string) => Promise<unknown>): Message {
  const run = inSession(async ({ token }) => {
    await call(token);
    return true;
  });
  return async (dispatch) => Boolean(await dispatch(run));
}

/** Asks a streamer for access. */
export function requestChatcam({ streamerId }: { streamerId: string }): Message {
  return send((token) => streams.requestChatcam(token, { streamerId }));
}

/** Lets people watch who have asked to. The caller must remove their requests from the list. */
export function acceptChatcamRequest(approvedList: string[]): Message {
  return send((token) => streams.respondChatcamRequest(token, { approvedList }));
}

export function ignoreChatcamRequest(ignoreList: string[]): Message {
  return send((token) => streams.respondChatcamRequest(token, { ignoreList }));
}
