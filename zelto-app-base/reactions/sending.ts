import { currentTime } from 'platform/clock';
import { randomText } from 'platform/randomText';
import { FORM_UNSENT_REACTIONS } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import type { ReactionType } from 'zelto-app-base/model/domain';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import { type AccessToken, type ApiError, ApiErrorCode, isRefusal } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation } from 'zelto-app-base/store/types';

export interface Reaction {
  /** What the user reacts to. */
  id: string;
  type: ReactionType;
  /** By this id, the service detects that it already has the reaction. */
  cid?: string;
  time?: number;
}

export interface UnsentReaction extends Reaction {
  kind: 'post' | 'comment' | 'message';
}

/** The reactions that this page is sending, by their `cid`. */
const sending = new Set<string>();

/**
 * Sends a reaction and returns the answer. Until the service has answered, the reaction is kept on the phone, and
 * `sendUnsentReactions` sends it again after a restart. Nothing is counted twice.
 */
export function sendReaction<Reply>(
  { kind, id, type, cid = randomText(), time = currentTime() }: UnsentReaction,
  send: (token: AccessToken, reaction: Reaction) => Promise<Reply>,
): Operation<Reply> {
  return inSession(async ({ token, dispatch, receive }) => {
    if (sending.has(cid)) return undefined;
    sending.add(cid);
    const keep = (reaction?: UnsentReaction) => dispatch(changeValue(FORM_UNSENT_REACTIONS, cid, reaction));
    keep({ kind, id, type, cid, time });
    try {
      const reply = await receive(inTurn(`${kind} ${id}`, () => send(token, { id, type, cid })));
      keep();
      return reply;
    } catch (failure) {
      // after the end of the session, the reaction waits for the user to sign in again
      if (isRefusal(failure as ApiError) && (failure as ApiError).status !== ApiErrorCode.ERROR_UNAUTH) keep();
      throw failure;
    } finally {
      sending.delete(cid);
    }
  });
}
