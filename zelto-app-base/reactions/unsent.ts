/*
 * Sends kept reactions again each time the phone reports a connection. They come from the form in
 * the store, are put in order of time and go to the operation for their kind.
 */
import { sortBy } from 'es-toolkit';
import { onConnection } from 'platform/network';
import { sendMessageReaction } from 'zelto-app-base/chat/sending/changes';
import { sendCommentReaction } from 'zelto-app-base/comments/operations';
import { FORM_UNSENT_REACTIONS, getForm } from 'zelto-app-base/forms/selectors';
import { sendFeedReaction } from 'zelto-app-base/posts/operations';
import { store } from 'zelto-app-base/store/store';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import type { Reaction, UnsentReaction } from './sending';

const SENDERS: Record<UnsentReaction['kind'], (reaction: Reaction) => Operation<unknown>> = {
  post: sendFeedReaction,
  comment: sendCommentReaction,
  message: sendMessageReaction,
};

/** Sends the reactions again that the service may not have received, in their order. */
export function sendUnsentReactions(): ThunkAction<void> {
  return (dispatch, getState) => {
    // An entry can be undefined. It is dropped below, as is one without a kind, for which
    // `SENDERS` has no operation.
    const kept = Object.values(getForm(FORM_UNSENT_REACTIONS, getState)) as (UnsentReaction | undefined)[];
    const unsent = kept.flatMap((reaction) => (reaction?.kind ? [reaction] : []));
    // The rest keeps `cid`, by which the service detects a repeat. No dispatch waits for the one
    // before.
    for (const { kind, ...reaction } of sortBy(unsent, ['time'])) void dispatch(SENDERS[kind](reaction));
  };
}

onConnection(({ connected }) => {
  if (connected) store.dispatch(sendUnsentReactions());
});
