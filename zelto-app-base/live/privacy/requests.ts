import * as streams from 'zelto-app-base/service-client/streams';
import { ApiError } from 'zelto-app-base/service-client/request';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Resolves to whether the message has reached the service. */
type Message = ThunkAction<Promise<boolean>>;

function send(call: (token: string) => Promise<unknown>): Message {
  return async (_, getState) => {
    const token = selectToken(getState());
    if (!token) return false;
    try {
      await call(token);
      return true;
    } catch (failure) {
      if (failure instanceof ApiError) return false;
      throw failure;
    }
  };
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
